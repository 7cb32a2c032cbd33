namespace Engine;

/// <summary>The weight and slant of a font.</summary>
[Flags]
[ScriptType("Engine.FontStyle")]
public enum FontStyle { Normal = 0, Bold = 1, Italic = 2, BoldAndItalic = 3 }
