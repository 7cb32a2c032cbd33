namespace Engine;

/// <summary>The overrides of an owner that drives many properties or targets. They end together.</summary>
public sealed partial class OverrideSet
{
    private readonly List<Override> overrides = [];

    /// <summary>Puts a value over a target's, or changes the one that this owner has put there.</summary>
    public void Set<TTarget, TValue>(Overridable<TTarget, TValue> state, TTarget target, TValue value) where TTarget : notnull
    {
        Override<TTarget, TValue>? unused = null;
        foreach (var item in overrides)
        {
            if (item is not Override<TTarget, TValue> candidate || candidate.State != state)
                continue;
            if (candidate.IsOn(target))
            {
                candidate.Set(target, value);
                return;
            }
            if (!candidate.IsSet)
                unused = candidate;
        }
        if (unused is null)
            overrides.Add(unused = new Override<TTarget, TValue>(state));
        unused.Set(target, value);
    }

    /// <summary>What a target would show without this owner.</summary>
    public TValue ValueBelow<TTarget, TValue>(Overridable<TTarget, TValue> state, TTarget target) where TTarget : notnull
    {
        foreach (var item in overrides)
        {
            if (item is Override<TTarget, TValue> own && own.State == state && own.IsOn(target))
                return state.ValueWithout(own, target);
        }
        return state.ValueWithout(null, target);
    }

    /// <summary>Overrides a transform's rotation, given in the world's space.</summary>
    public void SetRotation(Transform target, System.Numerics.Quaternion rotation) =>
        Set(Transform.LocalRotationState, target, target.ToLocal(rotation));

    public void Set<TValue>(Overridable<TValue> state, TValue value) => Set(state, default, value);

    /// <summary>Keeps all values, but under those of all other owners.</summary>
    public void Yield()
    {
        foreach (var item in overrides)
            item.Yield();
    }

    /// <summary>Takes all of them off. May be called at any time and any number of times.</summary>
    public void Clear()
    {
        foreach (var item in overrides)
            item.Clear();
    }
}
