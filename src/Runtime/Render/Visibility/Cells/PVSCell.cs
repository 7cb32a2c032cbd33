using System.Numerics;

namespace SrpEngine.PVS;

/// <summary>A box of space in which the camera sees one visibility set.</summary>
[Saved]
public struct PVSCell
{
    /// <summary>The minimum corner, in world space.</summary>
    public Vector3 point;

    /// <summary>The full size. Only the height is read; the grid gives the rest.</summary>
    public Vector3 extents;
    public int pvsInfoIndex;
    public bool usePlanarHighQuality;
}
