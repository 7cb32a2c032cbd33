using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>A named node of the scene hierarchy that holds components.</summary>
[ScriptType("Engine.GameObject")]
public sealed partial class GameObject : EngineObject
{
    public const string Untagged = "Untagged";

    public static readonly Overridable<GameObject, int> LayerState =
        new(static target => ref target.layer, static target => target.RaiseLayerChanged());

    /// <summary>Deactivates an object without touching <see cref="ActiveSelf"/>, which belongs to scripts.</summary>
    public static readonly Overridable<GameObject, bool> SuspendedState =
        new(static target => ref target.isSuspended, static target => target.SyncActiveState());

    private readonly List<Component> components = [];
    private int layer;
    private bool activeSelf = true;
    private bool isSuspended;

    [ScriptMember]
    public GameObject(string name = "GameObject", params ReadOnlySpan<Type> components)
        : this(name, inert: false)
    {
        MainThread.Check(nameof(GameObject));
        Scenes.Active.Add(this);
        SyncActiveState();
        foreach (var type in components)
            AddComponent(type);
    }

    /// <param name="name">The object's name.</param>
    /// <param name="inert">An inert hierarchy gets no callbacks: prefabs, and objects that are still being deserialized.</param>
    private GameObject(string name, bool inert)
    {
        Name = name;
        isInertRoot = inert;
        Transform = new Transform { GameObject = this };
        components.Add(Transform);
    }

    /// <summary>Creates an object outside any scene that gets no callbacks: the root of a prefab or of a hierarchy being loaded.</summary>
    internal static GameObject CreateInert(string name) => new(name, inert: true);

    [ScriptMember] public Transform Transform { get; private set; }

    /// <summary>The layer index, from 0 to 31.</summary>
    [ScriptMember, Overridable]
    public int Layer
    {
        get => layer;
        set => LayerState.Write(this, value & 31);
    }

    [ScriptMember, AllowNull] public string Tag { get; set => field = value ?? Untagged; } = Untagged;

    /// <summary>The object's own active flag; see <see cref="ActiveInHierarchy"/>.</summary>
    [ScriptMember] public bool ActiveSelf => activeSelf;

    private bool IsSelfActive => activeSelf && !isSuspended;

    /// <summary>True if this object and all its ancestors are active.</summary>
    [ScriptMember] public bool ActiveInHierarchy { get; private set; }

    /// <summary>The scene that a root object belongs to; null for prefabs.</summary>
    [ScriptMember] public Scene? Scene => Transform.Root.GameObject.rootScene;

    internal Scene? rootScene;

    /// <summary>The slot of a root object in its scene's <see cref="RootList"/>.</summary>
    internal int rootIndex;

    private bool isInertRoot;

    /// <summary>True for prefabs and all below them.</summary>
    internal bool IsInert => Transform.Root.GameObject.isInertRoot;

    internal IReadOnlyList<Component> Components => components;

    [ScriptMember]
    public void SetActive(bool active)
    {
        MainThread.Check();
        if (activeSelf == active)
            return;
        activeSelf = active;
        SyncActiveState();
    }

    /// <summary>Makes a root object survive the loading of other scenes, with all below it and what leaves it without a new parent.</summary>
    public void KeepAcrossScenes() => KeepIn(Scenes.Kept);

    /// <summary>Makes a root object survive the loading of other scenes until the game starts again, with all below it and what leaves it without a new parent.</summary>
    [ScriptMember("KeepAcrossScenes")]
    public void KeepInGame() => KeepIn(Scenes.KeptInGame);

    private void KeepIn(Scene kept)
    {
        if (Transform.Parent != null)
            Log.Warning("Only a root object can be kept across scenes.", this);
        else if (!IsInert)
            kept.Add(this);
    }

    /// <summary>Finds an active object by name, or by a path "root/child/child", in all loaded scenes.</summary>
    [ScriptMember]
    public static GameObject? Find(string path)
    {
        foreach (var scene in Scenes.All)
        {
            if (FindIn(scene, path) is { } found)
                return found;
        }
        return FindIn(Scenes.KeptInGame, path).OrNull() ?? FindIn(Scenes.Kept, path);
    }

    private static GameObject? FindIn(Scene scene, string path)
    {
        var isName = !path.Contains('/');
        foreach (var root in scene.RootList)
        {
            if ((isName ? root.FindActive(path) : root.FindActiveByPath(path)) is { } found)
                return found;
        }
        return null;
    }

    private GameObject? FindActive(string name)
    {
        if (!ActiveInHierarchy || IsDying)
            return null;
        if (Name == name)
            return this;
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var found = Transform.GetChild(i).GameObject.FindActive(name);
            if (found != null)
                return found;
        }
        return null;
    }

    private GameObject? FindActiveByPath(string path)
    {
        var slash = path.IndexOf('/');
        if (!ActiveInHierarchy || IsDying || !path.AsSpan(0, slash).SequenceEqual(Name))
            return null;
        var found = Transform.Find(path[(slash + 1)..]);
        return found != null && found.GameObject.ActiveInHierarchy ? found.GameObject : null;
    }

    private void RaiseLayerChanged()
    {
        foreach (var component in components)
            component.RaiseLayerChanged();
    }

    /// <summary>Recomputes <see cref="ActiveInHierarchy"/> for this object and its descendants and raises the callbacks.</summary>
    internal void SyncActiveState()
    {
        var parent = Transform.Parent;
        var active = IsSelfActive && (ReferenceEquals(parent, null) ? !isInertRoot : parent.GameObject.ActiveInHierarchy);
        if (active == ActiveInHierarchy || IsDestroyed)
            return;
        var changed = ListPool<GameObject>.Take();
        PropagateActiveState(active, changed);
        foreach (var changedObject in changed)
            changedObject.RaiseActiveStateCallbacks(active);
        ListPool<GameObject>.Return(changed);
    }

    private void PropagateActiveState(bool active, List<GameObject> changed)
    {
        ActiveInHierarchy = active;
        changed.Add(this);
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            var child = Transform.GetChild(i).GameObject;
            if (child.IsSelfActive && child.ActiveInHierarchy != active)
                child.PropagateActiveState(active, changed);
        }
    }

    private void RaiseActiveStateCallbacks(bool active)
    {
        // A callback may add or remove components, or toggle the object again.
        for (var i = 0; i < components.Count && ActiveInHierarchy == active; i++)
        {
            var component = components[i];
            if (!active)
                Routines.StopAll(component);
            component.SyncEnabledState();
            if (i < components.Count && !ReferenceEquals(components[i], component))
                i--;
        }
    }

    /// <summary>Adds deserialized hierarchies to a scene and activates them together: the callbacks run inside this call, and the first finds them all.</summary>
    internal static void Awaken(IReadOnlyList<GameObject> roots, Scene scene)
    {
        foreach (var root in roots)
            scene.Add(root);
        var changed = ListPool<GameObject>.Take();
        foreach (var root in roots)
        {
            root.isInertRoot = false;
            if (root.IsSelfActive)
                root.PropagateActiveState(active: true, changed);
        }
        foreach (var changedObject in changed)
            changedObject.RaiseActiveStateCallbacks(active: true);
        ListPool<GameObject>.Return(changed);
    }

    /// <summary>A subtree detached from an inert hierarchy stays inert; one that is attached takes on the state of its new root.</summary>
    internal void MarkInertRoot(bool inert) => isInertRoot = inert;

    private protected override void DestroyCore()
    {
        if (IsDestroyed || IsTearingDown)
            return;
        var tree = ListPool<GameObject>.Take();
        CollectHierarchy(tree);
        foreach (var part in tree)
        {
            for (var i = part.components.Count - 1; i >= 0; i--)
            {
                if (i < part.components.Count)
                    part.components[i].DisableForDestroy();
            }
        }
        foreach (var part in tree)
            part.DestroyComponents();
        Transform.DetachFromParent();
        rootScene?.Remove(this);
        foreach (var part in tree)
        {
            part.ActiveInHierarchy = false;
            part.MarkDestroyed();
        }
        ListPool<GameObject>.Return(tree);
    }

    /// <summary>True while the object is being destroyed: nothing can be added to it any more.</summary>
    public bool IsTearingDown { get; private set; }

    private void CollectHierarchy(List<GameObject> tree)
    {
        IsTearingDown = true;
        tree.Add(this);
        for (var i = 0; i < Transform.ChildCount; i++)
            Transform.GetChild(i).GameObject.CollectHierarchy(tree);
    }

    private void DestroyComponents()
    {
        for (var i = components.Count - 1; i > 0; i--)
        {
            if (i < components.Count)
                DestroyNow(components[i]);
        }
        DestroyNow(Transform);
    }

    internal void RemoveComponent(Component component)
    {
        if (component.Callbacks.ListensToMoves)
            Transform.RemoveListener(component);
        if (ReferenceEquals(component, Transform))
            return;
        components.Remove(component);
        Transform.MarkHierarchyChanged();
    }
}
