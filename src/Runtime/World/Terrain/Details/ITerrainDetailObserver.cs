using System.Numerics;

namespace SrpEngine.Terrain;

/// <summary>Receives the culling results of the instances that it registered with a <see cref="TerrainDetailCullings"/>.</summary>
public interface ITerrainDetailObserver
{
    /// <param name="visibleLists">
    /// The results of all observers. x is 1 if visible, 0 if culled and −1 before the first test; y is mesh LOD × 3 + shader LOD;
    /// z is 1 if either has changed.
    /// </param>
    /// <param name="offset">This observer's first result.</param>
    /// <param name="length">The number of its results.</param>
    /// <returns>The cost of its work, which is charged against the frame's budget.</returns>
    int OnCullingInvoke(ReadOnlySpan<Vector3> visibleLists, int offset, int length);
}
