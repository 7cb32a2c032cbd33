namespace Engine;

/// <summary>A loaded scene: a list of root objects that go together.</summary>
[ScriptType("Engine.SceneManagement.Scene")]
public sealed class Scene(string name)
{
    private readonly List<GameObject> roots = [];

    [ScriptMember] public string Name { get; } = name;

    /// <summary>False once the scene was unloaded.</summary>
    [ScriptMember] public bool IsValid { get; internal set; } = true;

    /// <summary>True when all objects of the scene exist.</summary>
    [ScriptMember] public bool IsLoaded { get; internal set; } = true;

    [ScriptMember] public int RootCount => roots.Count;

    /// <summary>The root objects in order, as a copy.</summary>
    [ScriptMember] public GameObject[] Roots => [.. roots];

    internal List<GameObject> RootList => roots;

    internal void Add(GameObject root)
    {
        if (ReferenceEquals(root.rootScene, this))
            return;
        root.rootScene?.Remove(root);
        root.rootScene = this;
        roots.Add(root);
    }

    internal void Remove(GameObject root)
    {
        root.rootScene = null;
        roots.Remove(root);
    }

    internal void Reorder(GameObject root, int index)
    {
        roots.Remove(root);
        roots.Insert(Math.Clamp(index, 0, roots.Count), root);
    }

    /// <summary>Destroys everything in the scene at once.</summary>
    internal void Clear()
    {
        while (roots.Count > 0)
            EngineObject.DestroyNow(roots[^1]);
        IsLoaded = false;
        IsValid = false;
    }
}
