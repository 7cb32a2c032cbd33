namespace SrpEngine.DynLOD;

/// <summary>The child indices from a root to an object, for authoring tools.</summary>
[Saved]
public struct ChildIndex()
{
    public List<int> indexs = [];

    public readonly int Count => indexs.Count;

    public readonly int this[int index]
    {
        get => indexs[index];
        set => indexs[index] = value;
    }

    public readonly void Add(int value) => indexs.Add(value);
}
