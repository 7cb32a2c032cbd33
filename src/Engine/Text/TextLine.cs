namespace Engine;

/// <summary>One line of a text that was laid out.</summary>
/// <param name="Start">The index of its first character in the text.</param>
/// <param name="Top">Its upper edge, in font pixels from the pivot (y up).</param>
/// <param name="Height">In font pixels.</param>
public readonly record struct TextLine(int Start, float Top, float Height);
