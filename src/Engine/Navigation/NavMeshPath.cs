using System.Numerics;

namespace Engine;

/// <summary>The reusable result of a path query.</summary>
public sealed class NavMeshPath
{
    /// <summary>From the start to the end, both included; empty if no path was found.</summary>
    public IReadOnlyList<Vector3> Corners => Points;

    internal List<Vector3> Points { get; } = [];

    public void Clear() => Points.Clear();
}
