namespace Engine;

/// <summary>A decoded image: 8-bit RGBA, rows from the bottom up.</summary>
public sealed record ImageData(int Width, int Height, byte[] Rgba);
