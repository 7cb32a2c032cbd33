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

    /// <summary>Ends the scene with everything in it.</summary>
    internal void Clear()
    {
        DestroyAll();
        IsLoaded = false;
        IsValid = false;
    }

    /// <summary>Destroys all objects at once, also those that the others make at their end.</summary>
    internal void DestroyAll()
    {
        // Some bring each other back for ever.
        const int mostRounds = 10;
        for (var round = 0; round < mostRounds && roots.Count > 0; round++)
        {
            var present = Roots;
            for (var i = present.Length - 1; i >= 0; i--)
                EngineObject.DestroyNow(present[i]);
        }
        foreach (var root in Roots)
        {
            Log.Error($"'{root.Name}' comes back whenever it is destroyed; it is only switched off.", root);
            root.SetActive(false);
        }
    }
}
