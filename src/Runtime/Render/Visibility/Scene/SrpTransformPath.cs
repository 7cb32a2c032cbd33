namespace SrpEngine;

/// <summary>The child indices that lead from a root to an object.</summary>
[Saved]
public struct SrpTransformPath()
{
    public List<int> paths = [];

    public SrpTransformPath(SrpTransformPath other) : this() => paths.AddRange(other.paths);

    public readonly int Count => paths.Count;

    public readonly int this[int index]
    {
        get => paths[index];
        set => paths[index] = value;
    }

    public readonly void Add(int childIndex) => paths.Add(childIndex);
}
