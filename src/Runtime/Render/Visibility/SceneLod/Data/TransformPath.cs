namespace SrpEngine.LOD;

/// <summary>The child indices from a root to an object, for authoring tools. Paths compare by their entries.</summary>
[Saved]
public record struct TransformPath()
{
    public List<int> path = [];

    public readonly int Count => path.Count;

    public readonly int this[int index]
    {
        get => path[index];
        set => path[index] = value;
    }

    public readonly void Add(int value) => path.Add(value);

    public readonly bool Equals(TransformPath other) => path.SequenceEqual(other.path);

    public override readonly int GetHashCode() => path.Aggregate(0, HashCode.Combine);
}
