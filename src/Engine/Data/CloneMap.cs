namespace Engine;

/// <summary>Maps the objects of a hierarchy to their clones; unmapped references stay shared. Main thread only.</summary>
internal sealed class CloneMap : IDisposable
{
    private static readonly Stack<CloneMap> Free = new();

    private readonly Dictionary<EngineObject, EngineObject> copies = [];
    private readonly List<(Component Original, Component Copy)> components = [];

    /// <summary>Takes an empty map from the pool; disposing returns it.</summary>
    public static CloneMap Take() => Free.TryPop(out var map) ? map : new CloneMap();

    public void Add(GameObject original, GameObject copy) => copies.Add(original, copy);

    public Component Add(Component original, Component copy)
    {
        copies.Add(original, copy);
        components.Add((original, copy));
        return copy;
    }

    public EngineObject Find(EngineObject original) => copies.GetValueOrDefault(original, original);

    /// <summary>Copies the saved members of all components, once the whole cloned hierarchy exists for references to be remapped.</summary>
    public void FillComponents()
    {
        foreach (var (original, copy) in components)
            SavedType.Of(original.GetType()).Copy(original, copy, this);
        foreach (var (original, copy) in copies)
        {
            if (original.IsOverridden)
                Overridable.CopyOwnValues(original, copy);
        }
        foreach (var (original, copy) in components)
            copy.OnCloned(original);
    }

    public void Dispose()
    {
        copies.Clear();
        components.Clear();
        Free.Push(this);
    }
}
