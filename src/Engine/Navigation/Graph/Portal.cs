using System.Numerics;

namespace Engine;

/// <summary>A directed connection between two polygons: a shared stretch of edge, or an off-mesh link.</summary>
/// <param name="From">The index of the polygon that it leaves.</param>
/// <param name="To">The index of the polygon that it enters.</param>
/// <param name="Left">The left end as seen when passing through; of a link, its start.</param>
/// <param name="Right">The right end; of a link, its end.</param>
/// <param name="AreaBits">The areas that a mask must include to pass.</param>
/// <param name="IsLink">Whether it is an off-mesh link.</param>
internal readonly record struct Portal(int From, int To, Vector2 Left, Vector2 Right, int AreaBits, bool IsLink = false);
