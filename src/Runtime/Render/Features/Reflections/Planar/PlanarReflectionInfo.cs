using System.Numerics;

namespace SrpEngine.Feature;

/// <summary>A reflective plane's bounds and the result of its last culling.</summary>
internal sealed class PlanarReflectionInfo(Transform transform, Bounds bounds, bool isCull, int sceneIndex)
{
    public readonly Transform transform = transform;
    public readonly Vector3 center = bounds.Center;
    public readonly Vector3 extents = bounds.Extents;
    public readonly bool isCull = isCull;

    /// <summary>The plane's index in the baked visibility data, or −1.</summary>
    public readonly int sceneIndex = sceneIndex;

    public bool active;
    public float distance;
    public float screenSize;
}
