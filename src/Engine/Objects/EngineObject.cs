using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>
/// The base of scene objects, components and assets. Once destroyed it equals null, while its id, hash code and place as a
/// dictionary key stay. <c>??</c>, <c>?.</c> and <c>is null</c> don't see that: use <c>==</c> or the bool conversion.
/// </summary>
[ScriptType("Engine.EngineObject")]
public abstract partial class EngineObject
{
    private static int lastId;

    private string name = "";

    protected EngineObject() => InstanceId = Interlocked.Increment(ref lastId);

    [ScriptMember]
    public virtual string Name
    {
        get => name;
        set => name = value ?? "";
    }

    /// <summary>Never 0 and never used twice in a process.</summary>
    [ScriptMember] public int InstanceId { get; }

    public HideFlags HideFlags { get; set; }

    public bool IsDestroyed { get; private set; }

    /// <summary>Set from the call that asks for destruction on; the object itself goes at the end of the frame.</summary>
    [ScriptMember] public bool IsDying { get; private set; }

    /// <summary>Destroys the object at the end of the frame. Until then it works, but searches pass it over.</summary>
    [ScriptMember]
    public static void Destroy(EngineObject? target)
    {
        MainThread.Check();
        if (target == null || target.IsDying || !target.MayEnd())
            return;
        target.IsDying = true;
        Destruction.Queue(target);
    }

    /// <summary>Destroys the object inside this call.</summary>
    [ScriptMember]
    public static void DestroyNow(EngineObject? target)
    {
        MainThread.Check();
        if (target == null || !target.MayEnd())
            return;
        target.IsDying = true;
        target.Demolish();
    }

    /// <summary>False, with a line in the log, for what only ends along with something else.</summary>
    private protected virtual bool MayEnd() => true;

    /// <summary>Runs what the end of this kind of object asks for; must end in <see cref="MarkDestroyed"/>.</summary>
    private protected virtual void Demolish()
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

    private protected void MarkDestroyed() => IsDestroyed = true;

    /// <summary>Frees what an asset holds outside managed memory.</summary>
    protected virtual void OnRelease()
    {
    }

    public static implicit operator bool([NotNullWhen(true)] EngineObject? o) => o is not null && !o.IsDestroyed;

    public static bool operator ==(EngineObject? a, EngineObject? b)
    {
        var hasA = a is not null && !a.IsDestroyed;
        var hasB = b is not null && !b.IsDestroyed;
        return hasA && hasB ? ReferenceEquals(a, b) : hasA == hasB;
    }

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    public sealed override bool Equals(object? obj) => ReferenceEquals(this, obj);

    public sealed override int GetHashCode() => InstanceId;

    public override string ToString() => $"{Name} ({GetType().Name})";
}
