namespace Packer;

/// <summary>A part of a navigation plane that belongs to one area.</summary>
/// <param name="Outline">Where an agent's centre may be.</param>
/// <param name="Height">The height of the plane.</param>
/// <param name="Area">The index in <see cref="NavAreas"/>.</param>
public sealed record NavRegion(Outline Outline, float Height, int Area);
