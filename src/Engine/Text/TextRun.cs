namespace Engine;

/// <summary>A range of characters with uniform style, or a markup tag, which isn't shown.</summary>
internal record struct TextRun(int Start, int End, int FontSize, FontStyle Style, Color? Color, bool IsTag);
