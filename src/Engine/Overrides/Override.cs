namespace Engine;

/// <summary>One owner's hold on an <see cref="Overridable"/> property.</summary>
public abstract class Override
{
    private protected Override()
    {
    }

    /// <summary>False again once it was cleared, its target was destroyed, the game has restarted or a write has cancelled it.</summary>
    public bool IsSet { get; internal set; }

    /// <summary>Takes the value off again. May be called at any time and any number of times.</summary>
    public abstract void Clear();

    /// <summary>Keeps the value, but under those of all other owners.</summary>
    public abstract void Yield();
}

/// <summary>One owner's hold on an <see cref="Overridable{TTarget,TValue}"/> property. Kept in a field, it allocates nothing after its first use.</summary>
public class Override<TTarget, TValue>(Overridable<TTarget, TValue> state) : Override where TTarget : notnull
{
    private TTarget target = default!;

    internal Overridable<TTarget, TValue> State => state;

    internal TValue Value { get; private set; } = default!;

    /// <summary>Whether it stands in for the target's own value, and so ends when another one is written.</summary>
    internal bool IsSubstitute { get; private set; }

    /// <summary>Puts a value over those of the earlier owners, or changes the one that this owner has put there. A hold on another target ends.</summary>
    public void Set(TTarget target, TValue value) => Set(target, value, isSubstitute: false);

    /// <summary>
    /// Like <see cref="Set(TTarget,TValue)"/>, but the value only stands in for the target's own, as a reduced mesh does for the full one.
    /// When somebody writes another own value, that shows at once.
    /// </summary>
    public void Substitute(TTarget target, TValue value) => Set(target, value, isSubstitute: true);

    private void Set(TTarget target, TValue value, bool isSubstitute)
    {
        if (target is null or EngineObject { IsDestroyed: true })
        {
            Clear();
            return;
        }
        if (!IsOn(target))
            Clear();
        // What the first target did at its end may have led to a newer use of this override.
        if (IsSet && !IsOn(target))
            return;
        this.target = target;
        Value = value;
        IsSubstitute = isSubstitute;
        state.Set(this, target);
    }

    public sealed override void Clear()
    {
        if (IsSet)
            state.Remove(this, target);
    }

    public sealed override void Yield()
    {
        if (IsSet)
            state.MoveDown(this, target);
    }

    internal bool IsOn(TTarget other) => IsSet && EqualityComparer<TTarget>.Default.Equals(target, other);
}

/// <summary>One owner's hold on an <see cref="Overridable{TValue}"/> property.</summary>
public sealed class Override<TValue>(Overridable<TValue> state) : Override<Everywhere, TValue>(state)
{
    public void Set(TValue value) => Set(default, value);
}
