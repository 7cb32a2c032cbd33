namespace Engine;

/// <summary>A stretch of text that looks the same throughout; or a tag, which isn't shown.</summary>
internal record struct TextRun(int Start, int End, int FontSize, FontStyle Style, Color? Color, bool IsTag);
