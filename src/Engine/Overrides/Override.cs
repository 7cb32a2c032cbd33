namespace Engine;

/// <summary>One owner's hold on an <see cref="Overridable"/> property.</summary>
public abstract class Override
{
    private protected Override()
    {
    }

    /// <summary>False again once it was cleared, its target was destroyed or the game has restarted.</summary>
    public bool IsSet { get; private protected set; }

    /// <summary>Takes the value off again. May be called at any time and any number of times.</summary>
    public abstract void Clear();

    /// <summary>Like <see cref="Clear"/>, but what scripts have written to the property since it was set is taken back too.</summary>
    public abstract void Restore();

    /// <summary>Ends the hold, but leaves the value where it is, as if a script had set it.</summary>
    public abstract void Leave();

    /// <summary>The next value comes over what scripts have written, even if it is the same as before.</summary>
    public void Renew() => IsRenewed = true;

    private protected bool IsRenewed { get; set; }
}

/// <summary>One owner's hold on an <see cref="Overridable{TTarget,TValue}"/> property. Kept in a field, it allocates nothing after its first use.</summary>
/// <param name="state">The property.</param>
/// <param name="rank">Overrides of a higher rank lie over those of a lower one, whoever began first.</param>
public class Override<TTarget, TValue>(Overridable<TTarget, TValue> state, int rank = 0) : Override where TTarget : notnull
{
    internal Overridable<TTarget, TValue> State => state;

    internal TValue Value { get; private set; } = default!;

    private protected TTarget Target { get; private set; } = default!;

    internal int Rank => rank;

    /// <summary>Higher for overrides that began later.</summary>
    internal long Order { get; private set; }

    /// <summary>The target's own value from when it was set.</summary>
    internal OwnValue<TValue> Old { get; private set; }

    /// <summary>
    /// Puts a value over those of the earlier owners, or changes the one that this owner has put there. Over what a script has written since
    /// it comes only if it is a new one. A hold on another target ends.
    /// </summary>
    /// <param name="target">The object whose property it is.</param>
    /// <param name="value">What it shows.</param>
    /// <param name="isEarly">Set ahead of the owner's usual time in the frame, until which scripts have their way.</param>
    public void Set(TTarget target, TValue value, bool isEarly = false)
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
        Target = target;
        var isNewValue = IsRenewed || !EqualityComparer<TValue>.Default.Equals(Value, value);
        (Value, IsRenewed) = (value, isNewValue && isEarly);
        state.Set(this, target, isNewValue, isOverScripts: !isEarly);
    }

    public sealed override void Clear()
    {
        if (IsSet)
            state.Remove(this, Target, state.Own(Target));
    }

    public sealed override void Restore()
    {
        if (IsSet)
            state.Remove(this, Target, Old);
    }

    public sealed override void Leave()
    {
        if (IsSet)
            state.Remove(this, Target, state.Own(Target) is var own && own.Order > Order ? own : own with { Value = Value });
    }

    /// <summary>What a target would show without this override.</summary>
    public TValue ValueBelow(TTarget other) => state.ValueWithout(this, other);

    internal bool IsOn(TTarget other) => IsSet && EqualityComparer<TTarget>.Default.Equals(Target, other);

    internal void Begin(long order, OwnValue<TValue> old)
    {
        IsSet = true;
        (Order, Old) = (order, old);
    }

    internal void End()
    {
        IsSet = false;
        OnEnded();
    }

    private protected virtual void OnEnded()
    {
    }
}

/// <summary>One owner's hold on an <see cref="Overridable{TValue}"/> property.</summary>
public sealed class Override<TValue>(Overridable<TValue> state, int rank = 0) : Override<GlobalTarget, TValue>(state, rank)
{
    public void Set(TValue value) => Set(default, value);

    public TValue ValueBelow() => ValueBelow(default);
}
