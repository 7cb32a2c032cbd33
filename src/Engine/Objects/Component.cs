namespace Engine;

/// <summary>
/// A part of a scene object. Its life runs created → enabled → … → disabled → destroyed; an exception in a callback is
/// logged and ends that callback only.
/// </summary>
[ScriptType("Engine.Component")]
public abstract class Component : EngineObject
{
    /// <summary>The object that this is a part of; readable after the end of both.</summary>
    [ScriptMember] public GameObject GameObject { get; internal set; } = null!;

    [ScriptMember] public Transform Transform => GameObject.Transform;

    public override string Name
    {
        get => GameObject is null ? GetType().Name : GameObject.Name;
        set => GameObject.Name = value;
    }

    /// <summary>True while the component takes part in the scene; false inside its disabled callback.</summary>
    [ScriptMember] public bool IsActiveAndEnabled => !IsEnding && SwitchedOn && GameObject.ActiveInHierarchy;

    internal bool IsCreated { get; private set; }

    /// <summary>Between the enabled and the disabled callback.</summary>
    internal bool IsRunning { get; private set; }

    /// <summary>Disabled for good: only its last callbacks are still to come.</summary>
    internal bool IsEnding { get; private set; }

    /// <summary>The component's own switch, for the kinds that have one.</summary>
    internal virtual bool SwitchedOn => true;

    internal CallbackSet Callbacks => callbacks ??= CallbackSet.Of(GetType());

    private CallbackSet? callbacks;
    private bool isBeingDestroyed;

    /// <summary>Runs once, when the object is first active in the hierarchy; all stored fields are filled.</summary>
    protected virtual void OnCreate()
    {
    }

    protected virtual void OnEnable()
    {
    }

    protected virtual void OnDisable()
    {
    }

    /// <summary>Runs only for components that were created.</summary>
    protected virtual void OnDestroy()
    {
    }

    /// <summary>The object or one of its ancestors has a new parent.</summary>
    protected virtual void OnParentChanged()
    {
    }

    /// <summary>The placement in the world has changed since it was last read. Only components that override this hear of it.</summary>
    private protected virtual void OnMoved()
    {
    }

    /// <summary>The object's layer has changed.</summary>
    private protected virtual void OnLayerChanged()
    {
    }

    internal void RaiseMoved() => OnMoved();

    internal void RaiseLayerChanged() => OnLayerChanged();

    internal void RaiseParentChanged()
    {
        if (IsCreated && Callbacks.HearsParents)
            Call(static c => c.OnParentChanged());
    }

    public T? GetComponent<T>() where T : class => GameObject.GetComponent<T>();

    [ScriptMember] public Component? GetComponent(Type type) => GameObject.GetComponent(type);

    public T? GetComponentInParent<T>(bool includeInactive = false) where T : class => GameObject.GetComponentInParent<T>(includeInactive);

    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class => GameObject.GetComponentInChildren<T>(includeInactive);

    public T[] GetComponentsInChildren<T>(bool includeInactive = false) where T : class => GameObject.GetComponentsInChildren<T>(includeInactive);

    /// <summary>Raises the callbacks that lead from the present state to the one that the switches ask for.</summary>
    internal void FollowSwitches()
    {
        if (IsEnding || IsDestroyed)
            return;
        if (!IsCreated && GameObject.ActiveInHierarchy && !IsDying)
        {
            IsCreated = true;
            Call(static c => c.OnCreate());
        }
        var wanted = IsCreated && IsActiveAndEnabled && (IsRunning || !IsDying);
        if (wanted == IsRunning || IsDestroyed)
            return;
        IsRunning = wanted;
        if (wanted)
        {
            Callbacks.Join(this);
            Call(static c => c.OnEnable());
        }
        else
        {
            Callbacks.Leave(this);
            Call(static c => c.OnDisable());
        }
    }

    /// <summary>Runs one callback; what it throws is logged with this object.</summary>
    internal void Call(Action<Component> callback)
    {
        try
        {
            callback(this);
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
        }
    }

    /// <summary>Disables the component for good, before anything on its object is destroyed.</summary>
    internal void EndRunning()
    {
        if (IsEnding)
            return;
        IsEnding = true;
        Routines.StopAll(this);
        if (!IsRunning)
            return;
        IsRunning = false;
        Callbacks.Leave(this);
        Call(static c => c.OnDisable());
    }

    private protected override EngineObject Duplicate(Transform? parent, bool keepWorldPlacement) =>
        GameObject.Duplicate(this, parent, keepWorldPlacement);

    private protected override void Demolish()
    {
        // Its last callbacks may ask for the same again.
        if (isBeingDestroyed)
            return;
        isBeingDestroyed = true;
        EndRunning();
        if (IsCreated)
            Call(static c => c.OnDestroy());
        MarkDestroyed();
        GameObject.Forget(this);
    }
}
