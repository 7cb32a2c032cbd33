namespace EmojiTextSpace;

/// <summary>The kinds of span that a character of chat markup is in.</summary>
[Flags]
internal enum MarkupLayers { None = 0, Emoji = 1, Button = 2, Underline = 4, Flash = 8, Blank = 16 }
