namespace Generator;

/// <summary>What a surface looks like at one point: its colour as painted (sRGB) and its height in metres.</summary>
public readonly record struct Texel(Color Color, float Height);
