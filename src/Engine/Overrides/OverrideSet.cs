namespace Engine;

/// <summary>The overrides of an owner that drives many properties or targets. They end together.</summary>
/// <param name="rank">Overrides of a higher rank lie over those of a lower one, whoever began first.</param>
public sealed partial class OverrideSet(int rank = 0)
{
    private readonly List<Override> overrides = [];

    /// <inheritdoc cref="Override{TTarget,TValue}.Set"/>
    public void Set<TTarget, TValue>(Overridable<TTarget, TValue> state, TTarget target, TValue value, bool isEarly = false) where TTarget : notnull
    {
        Override<TTarget, TValue>? unused = null;
        foreach (var item in overrides)
        {
            if (item is not Override<TTarget, TValue> candidate || candidate.State != state)
                continue;
            if (candidate.IsOn(target))
            {
                candidate.Set(target, value, isEarly);
                return;
            }
            if (!candidate.IsSet)
                unused = candidate;
        }
        if (unused is null)
            overrides.Add(unused = new Override<TTarget, TValue>(state, rank));
        unused.Set(target, value, isEarly);
    }

    public void Set<TValue>(Overridable<TValue> state, TValue value) => Set(state, default, value);

    /// <summary>Takes all of them off. May be called at any time and any number of times.</summary>
    public void Clear()
    {
        foreach (var item in overrides)
            item.Clear();
    }

    /// <inheritdoc cref="Override.Restore"/>
    public void Restore()
    {
        foreach (var item in overrides)
            item.Restore();
    }

    /// <inheritdoc cref="Override.Leave"/>
    public void Leave()
    {
        foreach (var item in overrides)
            item.Leave();
    }

    /// <inheritdoc cref="Override.Renew"/>
    public void Renew()
    {
        foreach (var item in overrides)
            item.Renew();
    }
}
