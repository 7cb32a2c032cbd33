namespace Engine;

/// <summary>A loaded scene: a list of root objects that go together.</summary>
[ScriptType("Engine.SceneManagement.Scene")]
public sealed class Scene(string name)
{
    private readonly RootList roots = new();

    [ScriptMember] public string Name { get; } = name;

    /// <summary>False once the scene was unloaded.</summary>
    [ScriptMember] public bool IsValid { get; internal set; } = true;

    /// <summary>True when all objects of the scene exist.</summary>
    [ScriptMember] public bool IsLoaded { get; internal set; } = true;

    [ScriptMember] public int RootCount => roots.Count;

    /// <summary>The root objects in order, as a copy.</summary>
    [ScriptMember] public GameObject[] Roots => [.. roots.Items];

    /// <summary>The objects of a scene that replaces the others are just coming to life.</summary>
    internal bool IsStartingMap { get; set; }

    /// <summary>The place among all requests for scenes; see <see cref="Scenes.TakeTurn"/>.</summary>
    internal int Turn { get; init; }

    internal List<GameObject> RootList => roots.Items;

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

    internal void Reorder(GameObject root, int index) => roots.Move(root, index);

    /// <summary>Destroys the scene's objects and invalidates it.</summary>
    internal void Clear()
    {
        DestroyAll();
        IsLoaded = false;
        IsValid = false;
    }

    /// <summary>Destroys all objects immediately, including those created by destroy callbacks.</summary>
    internal void DestroyAll()
    {
        // Objects may respawn each other endlessly, so the rounds are limited.
        const int maxRounds = 10;
        for (var round = 0; round < maxRounds && roots.Count > 0; round++)
        {
            var snapshot = Roots;
            for (var i = snapshot.Length - 1; i >= 0; i--)
                EngineObject.DestroyNow(snapshot[i]);
        }
        foreach (var root in Roots)
        {
            Log.Error($"'{root.Name}' comes back whenever it is destroyed; it is deactivated instead.", root);
            root.SetActive(false);
        }
    }
}
