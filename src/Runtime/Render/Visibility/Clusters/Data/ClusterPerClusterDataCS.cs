using System.Numerics;
using System.Runtime.InteropServices;

namespace SrpEngine.Cluster;

/// <summary>One cluster as the GPU reads it. Bounds and normal cone are in object space.</summary>
[Saved]
[StructLayout(LayoutKind.Sequential)]
public struct ClusterPerClusterDataCS
{
    public int id;
    public int objectIndex;
    public int batchIndex;

    /// <summary>Its position within the batch.</summary>
    public int batchSlot;
    public Vector3 center;
    public Vector3 extents;
    public Vector3 coneNormal;

    /// <summary>The sine of the cone's half angle; 1 if it is too wide to cull by, or <see cref="ClusterCore.TwoSidedCone"/>.</summary>
    public float sinConeAngle;
}
