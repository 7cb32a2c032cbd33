namespace Engine;

/// <summary>A decoded picture: four bytes a pixel, red green blue alpha, rows from the bottom up.</summary>
public sealed record ImageData(int Width, int Height, byte[] Rgba);
