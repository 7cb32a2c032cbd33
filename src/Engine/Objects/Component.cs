using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>
/// The base of everything attached to a game object. Its lifecycle is created → enabled → disabled → destroyed; an exception
/// in a callback is logged and aborts only that callback.
/// </summary>
[ScriptType("Engine.Component")]
public abstract class Component : EngineObject
{
    /// <summary>The owning object; still readable after both have been destroyed.</summary>
    [ScriptMember] public GameObject GameObject { get; internal set; } = null!;

    [ScriptMember] public Transform Transform => GameObject.Transform;

    [AllowNull]
    public override string Name
    {
        get => IsAttached ? GameObject.Name : GetType().Name;
        set => GameObject.Name = value;
    }

    /// <summary>True while the component is enabled on an active object; already false inside <see cref="OnDisable"/>.</summary>
    [ScriptMember] public bool IsActiveAndEnabled => !IsTearingDown && IsSelfEnabled && GameObject.ActiveInHierarchy;

    /// <summary>False while the constructor runs, before the component is added to its object.</summary>
    protected bool IsAttached => !ReferenceEquals(GameObject, null);

    internal bool IsCreated { get; private set; }

    /// <summary>True in the constructor, <see cref="OnCreate"/> and the start callback, which come only once.</summary>
    internal bool IsSettingUp { get => field || !IsAttached; private set; }

    /// <summary>True between <see cref="OnEnable"/> and <see cref="OnDisable"/>.</summary>
    internal bool IsRunning { get; private set; }

    /// <summary>True once destruction has begun; only the final callbacks are still to come.</summary>
    protected internal bool IsTearingDown { get; private set; }

    /// <summary>The component's own enabled flag, for classes that have one.</summary>
    internal virtual bool IsSelfEnabled => true;

    internal CallbackSet Callbacks => field ??= CallbackSet.Of(GetType());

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

    /// <summary>
    /// The use of the object has ended: a pool has taken it back, or it is being destroyed, as the component alone may be. Here is put back what the
    /// next use must find as it was; what the component has begun ends by itself, and its private references are null again. It is also called if the
    /// object was never active. Being hidden is no end: what is under way goes on later.
    /// </summary>
    protected virtual void OnFreed()
    {
    }

    /// <summary>Whether something that has been freed goes into its next use together with this component, so that a tie between them stays.</summary>
    protected bool IsFreedWith(Transform? other) => !IsTearingDown && other != null && other.GameObject.UseNumber == GameObject.UseNumber;

    /// <summary>Called on destruction, but only if <see cref="OnCreate"/> has run.</summary>
    protected virtual void OnDestroy()
    {
    }

    /// <summary>The object or one of its ancestors has a new parent.</summary>
    protected virtual void OnParentChanged()
    {
    }

    /// <summary>
    /// The object has moved in the world. Comes once; call <see cref="AwaitMove"/> when you have caught up. Only components that override
    /// this are registered.
    /// </summary>
    private protected virtual void OnMoved()
    {
    }

    /// <summary>Called on a clone once it has the saved values of its original.</summary>
    protected internal virtual void OnCloned(Component original)
    {
    }

    /// <summary>The object's layer has changed.</summary>
    private protected virtual void OnLayerChanged()
    {
    }

    /// <summary>Lets <see cref="OnMoved"/> come at the next move.</summary>
    internal void AwaitMove() => _ = Transform.LocalToWorld;

    internal void RaiseMoved() => OnMoved();

    internal void RaiseLayerChanged() => OnLayerChanged();

    internal void RaiseFreed()
    {
        if (Callbacks.ListensToFrees && !GameObject.IsInert)
            Call(static c => c.OnFreed());
    }

    /// <summary>Ends the component's part in a use of an object.</summary>
    internal virtual void EndUse(Transform used) => RaiseFreed();

    internal void RaiseParentChanged()
    {
        if (IsCreated && Callbacks.ListensToParentChanges)
            Call(static c => c.OnParentChanged());
    }

    public T? GetComponent<T>() where T : class => GameObject.GetComponent<T>();

    [ScriptMember] public Component? GetComponent(Type type) => GameObject.GetComponent(type);

    public T? GetComponentInParent<T>(bool includeInactive = false) where T : class => GameObject.GetComponentInParent<T>(includeInactive);

    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class => GameObject.GetComponentInChildren<T>(includeInactive);

    public T[] GetComponentsInChildren<T>(bool includeInactive = false) where T : class => GameObject.GetComponentsInChildren<T>(includeInactive);

    /// <summary>Raises the create, enable or disable callbacks that the current enabled and active flags call for.</summary>
    internal void SyncEnabledState()
    {
        if (IsTearingDown || IsDestroyed)
            return;
        if (!IsCreated && GameObject.ActiveInHierarchy && !IsDying)
        {
            IsCreated = true;
            SetUp(static c => c.OnCreate());
        }
        var wanted = IsCreated && IsActiveAndEnabled && (IsRunning || !(IsDying || GameObject.IsDying));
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

    /// <summary>Runs a callback that comes only once, so that what it begins and finds has to last for all uses of the object.</summary>
    internal virtual void SetUp(Action<Component> callback)
    {
        IsSettingUp = true;
        Call(callback);
        IsSettingUp = false;
    }

    /// <summary>Runs one callback and logs any exception with this component as context.</summary>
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

    /// <summary>Disables the component permanently, before anything on its object is destroyed.</summary>
    internal void DisableForDestroy()
    {
        if (IsTearingDown)
            return;
        IsTearingDown = true;
        Routines.StopAll(this);
        if (IsRunning)
        {
            IsRunning = false;
            Callbacks.Leave(this);
            Call(static c => c.OnDisable());
        }
        RaiseFreed();
    }

    private protected override EngineObject Duplicate(Transform? parent, bool keepWorldTransform) =>
        GameObject.Duplicate(this, parent, keepWorldTransform);

    private protected override void DestroyCore()
    {
        // The final callbacks may try to destroy the component again.
        if (isBeingDestroyed)
            return;
        isBeingDestroyed = true;
        DisableForDestroy();
        if (IsCreated)
            Call(static c => c.OnDestroy());
        base.DestroyCore();
        GameObject.RemoveComponent(this);
    }
}
