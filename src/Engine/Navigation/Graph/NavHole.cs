namespace Engine;

/// <summary>The footprint of an obstacle, which is cut out of all polygons between two heights.</summary>
internal sealed record NavHole(NavPolygon Footprint, float Bottom, float Top);
