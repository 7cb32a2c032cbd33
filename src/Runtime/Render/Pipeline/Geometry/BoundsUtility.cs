using System.Numerics;

namespace SrpEngine;

/// <summary>Computes the bounding box of a set of points.</summary>
public static class BoundsUtility
{
    /// <summary>The bounds of all positions; w is ignored.</summary>
    public static Bounds CalcBoundsInPositions(Vector4[] positions)
    {
        if (positions.Length == 0)
            return default;
        var (min, max) = (positions[0], positions[0]);
        foreach (var position in positions)
            (min, max) = (Vector4.Min(min, position), Vector4.Max(max, position));
        return Bounds.FromMinMax(min.Xyz(), max.Xyz());
    }
}
