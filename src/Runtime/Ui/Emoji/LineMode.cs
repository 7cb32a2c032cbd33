namespace EmojiTextSpace;

/// <summary>Where the line of a line span runs: above, through or below the characters.</summary>
[ScriptType("EmojiTextSpace.LineMode")]
public enum LineMode { Top = 0, Middle = 1, Under = 2 }
