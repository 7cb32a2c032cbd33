namespace Engine;

/// <summary>Which object of a copied tree stands for which original; all others are shared. Main thread only.</summary>
internal sealed class CopyMap : IDisposable
{
    private static readonly Stack<CopyMap> Free = new();

    private readonly Dictionary<EngineObject, EngineObject> copies = [];
    private readonly List<(Component Original, Component Copy)> components = [];

    /// <summary>Lends an empty map until it is disposed.</summary>
    public static CopyMap Take() => Free.TryPop(out var map) ? map : new CopyMap();

    public void Add(GameObject original, GameObject copy) => copies.Add(original, copy);

    public Component Add(Component original, Component copy)
    {
        copies.Add(original, copy);
        components.Add((original, copy));
        return copy;
    }

    public EngineObject Find(EngineObject original) => copies.GetValueOrDefault(original, original);

    /// <summary>Copies the saved members of all components, now that the whole tree is there for them to refer to.</summary>
    public void FillComponents()
    {
        foreach (var (original, copy) in components)
            SavedType.Of(original.GetType()).Copy(original, copy, this);
    }

    public void Dispose()
    {
        copies.Clear();
        components.Clear();
        Free.Push(this);
    }
}
