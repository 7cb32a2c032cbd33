using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>
/// The base of scene objects, components and assets. Once destroyed it equals null, but keeps its id and stays valid as a
/// dictionary key. <c>??</c>, <c>?.</c> and <c>is null</c> ignore destruction: use <c>==</c> or <c>OrNull()</c>.
/// </summary>
[ScriptType("Engine.EngineObject")]
public abstract class EngineObject
{
    private static int lastId;

    protected EngineObject() : this(NewId())
    {
    }

    /// <summary>For what a worker makes: ids that the main thread has taken are the same in each run.</summary>
    private protected EngineObject(int instanceId) => InstanceId = instanceId;

    [ScriptMember, AllowNull]
    public virtual string Name { get; set => field = value ?? ""; } = "";

    /// <summary>Never 0 and never used twice in a process.</summary>
    [ScriptMember] public int InstanceId { get; }

    public HideFlags HideFlags { get; set; }

    public bool IsDestroyed { get; private set; }

    /// <summary>True once destruction has been requested; the object is destroyed at the end of the frame.</summary>
    [ScriptMember] public bool IsDying { get; private set; }

    /// <summary>True while somebody overrides any of its <see cref="Overridable"/> properties.</summary>
    internal bool IsOverridden { get; set; }

    private protected static int NewId() => Interlocked.Increment(ref lastId);

    /// <summary>Destroys the object at the end of the frame. Until then it works, but searches skip it.</summary>
    [ScriptMember]
    public static void Destroy(EngineObject? target)
    {
        MainThread.Check();
        if (target == null || target.IsDying || !target.CanDestroy())
            return;
        target.IsDying = true;
        Destruction.Queue(target);
    }

    /// <summary>Destroys the object immediately.</summary>
    [ScriptMember]
    public static void DestroyNow(EngineObject? target)
    {
        MainThread.Check();
        if (target == null || !target.CanDestroy())
            return;
        target.IsDying = true;
        target.DestroyCore();
    }

    /// <summary>Returns false and logs an error for objects that can only be destroyed with their owner.</summary>
    private protected virtual bool CanDestroy() => true;

    /// <summary>Performs the destruction; overrides must call <see cref="MarkDestroyed"/>.</summary>
    private protected virtual void DestroyCore()
    {
        if (IsDestroyed)
            return;
        MarkDestroyed();
        try
        {
            OnRelease();
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
        }
    }

    private protected void MarkDestroyed()
    {
        IsDestroyed = true;
        if (IsOverridden)
            Overridable.Forget(this);
    }

    /// <summary>Frees what the object holds outside managed memory. For a component it runs even if the object was never active.</summary>
    protected virtual void OnRelease()
    {
    }

    public static implicit operator bool([NotNullWhen(true)] EngineObject? o) => !ReferenceEquals(o, null) && !o.IsDestroyed;

    public static bool operator ==(EngineObject? a, EngineObject? b)
    {
        var hasA = !ReferenceEquals(a, null) && !a.IsDestroyed;
        var hasB = !ReferenceEquals(b, null) && !b.IsDestroyed;
        return hasA && hasB ? ReferenceEquals(a, b) : hasA == hasB;
    }

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    /// <summary>
    /// Clones a prefab, scene object, component (with its whole object) or data asset. References within the hierarchy are remapped
    /// to the clone; all others are shared. If the clone is active, its creation callbacks have run when this returns.
    /// </summary>
    /// <param name="original">The object to clone; it is left unchanged.</param>
    /// <param name="parent">The parent of a cloned scene object; null makes it a root of the active scene.</param>
    /// <param name="keepWorldTransform">Whether the clone keeps the original's world transform instead of its local one.</param>
    public static T Instantiate<T>(T original, Transform? parent = null, bool keepWorldTransform = false) where T : EngineObject
    {
        if (original == null)
            throw new ArgumentNullException(nameof(original), "The object to instantiate is null or destroyed.");
        return (T)original.Duplicate(parent, keepWorldTransform);
    }

    public sealed override bool Equals(object? obj) => ReferenceEquals(this, obj);

    public sealed override int GetHashCode() => InstanceId;

    public override string ToString() => $"{Name} ({GetType().Name})";

    /// <summary>Creates the clone for <see cref="Instantiate{T}"/>.</summary>
    private protected virtual EngineObject Duplicate(Transform? parent, bool keepWorldTransform) =>
        throw new NotSupportedException($"A {GetType().Name} can't be copied.");
}
