namespace Engine;

/// <summary>The scene manager: loads scenes and tracks the loaded ones.</summary>
[ScriptType("Engine.SceneManagement.Scenes")]
public static class Scenes
{
    private static readonly List<Scene> Loaded = [new Scene("")];
    private static readonly Queue<SceneLoad> Pending = new();
    private static readonly List<SceneAsset> Program = [];

    private static int lastTurn;

    /// <summary>Raised after the active scene has become another one: the old and the new.</summary>
    [ScriptMember] public static event Action<Scene, Scene>? ActiveChanged;

    /// <summary>Raised with the roots of a loaded scene before any of its objects is active.</summary>
    public static event Action<IReadOnlyList<GameObject>>? Built;

    /// <summary>Resolves the names of scenes that are not registered with the program; by default it searches the open bundles.</summary>
    internal static Func<string, SceneAsset?> Source { get; set; } = Bundle.FindByName<SceneAsset>;

    /// <summary>The scene that receives new root objects.</summary>
    [ScriptMember] public static Scene Active { get; private set; } = Loaded[0];

    /// <summary>Holds the objects that survive the loading of scenes.</summary>
    public static Scene Kept { get; } = new("Kept");

    /// <summary>Holds those that end when the game starts again.</summary>
    public static Scene KeptInGame { get; } = new("Kept");

    /// <summary>All loaded scenes; the kept objects are in none of them.</summary>
    internal static List<Scene> All => Loaded;

    /// <summary>
    /// Takes a place among the requests for scenes. A scene that replaces the others ends all that were asked for before it, also those that
    /// are still on their way, and spares what was asked for after it. Whoever must fetch a scene first takes its turn before that.
    /// </summary>
    public static int TakeTurn() => ++lastTurn;

    /// <summary>The turn for what a scene adds to itself, whenever that is: it goes with the scene, even if the next one was asked for before.</summary>
    /// <param name="scene">The scene. What objects outside of any scene add belongs to the active one.</param>
    public static int TurnWith(Scene? scene) => Math.Max(scene?.Turn ?? 0, Active.Turn);

    /// <summary>Whether a scene asked for in this turn has already been replaced.</summary>
    public static bool IsReplaced(int turn) => turn < Active.Turn;

    /// <summary>Adds a scene to the program's own list.</summary>
    public static void Register(SceneAsset scene) => Program.Add(scene);

    /// <summary>The components of a type on the objects of all scenes, or only on the active ones. It walks every hierarchy.</summary>
    public static T[] FindAll<T>(bool includeInactive = false) where T : Component =>
        [.. Loaded.Append(KeptInGame).Append(Kept).SelectMany(static scene => scene.RootList).Where(root => includeInactive || root.ActiveSelf)
            .SelectMany(root => root.GetComponentsInChildren<T>(includeInactive))];

    /// <summary>The loaded scene with this name, or null.</summary>
    [ScriptMember] public static Scene? Find(string name) => Loaded.Find(scene => scene.Name == name);

    [ScriptMember]
    public static SceneLoad Load(int index, SceneLoadMode mode = SceneLoadMode.Single) =>
        Begin(index >= 0 && index < Program.Count ? Program[index] : null, $"#{index}", mode);

    /// <summary>
    /// Loads a scene by its name without folder and extension; AssetManager.LoadLevel tells those of the same name apart by their folder. An
    /// additive one is complete when this returns; one that replaces the others takes their place at the end of the frame, but is found by name at once.
    /// </summary>
    [ScriptMember]
    public static SceneLoad Load(string name, SceneLoadMode mode = SceneLoadMode.Single) => Begin(FindAsset(name), name, mode);

    /// <summary>Like <see cref="Load(string, SceneLoadMode)"/>, for a scene that may share its name with others.</summary>
    public static SceneLoad Load(SceneAsset scene, SceneLoadMode mode = SceneLoadMode.Single) => Load(scene, mode, TakeTurn());

    /// <param name="scene">The scene.</param>
    /// <param name="mode">Whether it replaces the others.</param>
    /// <param name="turn">When it was asked for, from <see cref="TakeTurn"/>.</param>
    public static SceneLoad Load(SceneAsset scene, SceneLoadMode mode, int turn)
    {
        if (mode == SceneLoadMode.Single)
            return Enqueue(scene, mode, turn);
        var load = new SceneLoad(scene, mode, turn);
        Loaded.Add(load.Scene!);
        Perform(load);
        return load;
    }

    /// <summary>
    /// Like <see cref="Load(string, SceneLoadMode)"/>, but dependencies are first loaded on worker threads, and an
    /// additive scene also waits for the end of the frame.
    /// </summary>
    [ScriptMember]
    public static SceneLoad LoadAsync(string name, SceneLoadMode mode = SceneLoadMode.Single) =>
        FindAsset(name) is { } scene ? LoadAsync(scene, mode) : NotFound(name);

    /// <summary>Like <see cref="LoadAsync(string, SceneLoadMode)"/>, for a scene that may share its name with others.</summary>
    public static SceneLoad LoadAsync(SceneAsset scene, SceneLoadMode mode = SceneLoadMode.Single) => LoadAsync(scene, mode, TakeTurn());

    /// <inheritdoc cref="Load(SceneAsset, SceneLoadMode, int)"/>
    public static SceneLoad LoadAsync(SceneAsset scene, SceneLoadMode mode, int turn)
    {
        var preparation = scene.Prepare();
        if (preparation is null)
            return Enqueue(scene, mode, turn);
        var load = new SceneLoad(scene, mode, turn) { Preparation = preparation };
        Loaded.Add(load.Scene!);
        preparation.Completed += _ => Pending.Enqueue(load);
        return load;
    }

    /// <summary>Destroys an additive scene's objects at the end of the frame.</summary>
    [ScriptMember]
    public static void Unload(Scene scene)
    {
        if (scene == Active)
        {
            Log.Error($"The active scene '{scene.Name}' can't be unloaded; load another one in its place.");
            return;
        }
        scene.RootList.ForEach(EngineObject.Destroy);
        scene.IsValid = false;
        scene.IsLoaded = false;
        Loaded.Remove(scene);
    }

    /// <summary>Carries out the loads that wait for the end of the frame.</summary>
    internal static void RunPending()
    {
        // A loading screen must be visible while the load holds up the frames.
        if (Pending.Count > 0)
            Display.PresentPending();
        while (Pending.TryDequeue(out var load))
            Perform(load);
    }

    /// <summary>Destroys all objects, including those kept across scenes; used at shutdown and between tests.</summary>
    internal static void Reset()
    {
        Pending.Clear();
        // Destroy callbacks may load further scenes.
        for (var i = 0; i < Loaded.Count; i++)
            Loaded[i].Clear();
        KeptInGame.DestroyAll();
        Kept.DestroyAll();
        Loaded.Clear();
        Active = new Scene("");
        Loaded.Add(Active);
        Program.Clear();
    }

    private static SceneAsset? FindAsset(string name) => Program.Find(scene => scene.Name == name).OrNull() ?? Source(name).OrNull();

    private static SceneLoad Begin(SceneAsset? asset, string name, SceneLoadMode mode) =>
        asset == null ? NotFound(name) : Load(asset, mode);

    private static SceneLoad Enqueue(SceneAsset asset, SceneLoadMode mode, int turn)
    {
        var load = new SceneLoad(asset, mode, turn);
        Loaded.Add(load.Scene!);
        Pending.Enqueue(load);
        return load;
    }

    private static SceneLoad NotFound(string name)
    {
        var error = $"There is no scene '{name}' in the program or in an open bundle.";
        Log.Error(error);
        return new SceneLoad(error);
    }

    private static void Perform(SceneLoad load)
    {
        var scene = load.Scene!;
        if (load.Asset == null || !Loaded.Contains(scene) || IsReplaced(scene.Turn))
        {
            Loaded.Remove(scene);
            load.Finish($"The scene '{scene.Name}' was unloaded before it was there.");
            return;
        }
        if (load.Mode == SceneLoadMode.Single)
        {
            foreach (var old in Loaded.Where(other => other.Turn < scene.Turn).ToArray())
            {
                old.Clear();
                Loaded.Remove(old);
            }
            SceneEnvironment.Reset();
            var previous = Active;
            Active = scene;
            Time.SceneStarted();
            ActiveChanged.Raise(previous, scene);
        }
        try
        {
            var roots = load.Asset.Build();
            Built.Raise(roots);
            scene.IsLoaded = true;
            scene.IsStartingMap = load.Mode == SceneLoadMode.Single;
            GameObject.Awaken(roots, scene);
            scene.IsStartingMap = false;
            load.Finish();
        }
        catch (Exception e)
        {
            Log.Exception(e, load.Asset);
            (scene.IsLoaded, scene.IsStartingMap) = (true, false);
            load.Finish($"The scene '{scene.Name}' could not be made: {e.Message}");
        }
    }
}
