using System.Runtime.InteropServices;

namespace Engine;

/// <summary>State that several owners may drive at once, each through an override of its own.</summary>
public abstract class Overridable
{
    private static readonly List<Overridable> All = [];

    private protected Overridable() => All.Add(this);

    /// <summary>How many overrides are in force; 0 once every owner has cleared its own.</summary>
    public static int Count { get; private protected set; }

    /// <summary>Takes all overrides off, as for a restart. That their owners clear them later does nothing.</summary>
    public static void ClearAll()
    {
        foreach (var state in All)
            state.Clear();
    }

    /// <summary>Forgets the overrides of an object that is being destroyed.</summary>
    internal static void Forget(EngineObject target)
    {
        foreach (var state in All)
            state.Drop(target);
    }

    /// <summary>Gives a clone the values that its original has under the overrides.</summary>
    internal static void CopyOwnValues(EngineObject original, EngineObject copy)
    {
        foreach (var state in All)
            state.CopyOwnValue(original, copy);
    }

    /// <summary>The overridden targets with the kind of their overridden value, to find an owner that has left its override behind.</summary>
    internal static IEnumerable<string> Overridden => All.SelectMany(static state => state.Describe());

    private protected abstract IEnumerable<string> Describe();

    private protected abstract void Clear();

    private protected abstract void Drop(EngineObject target);

    private protected abstract void CopyOwnValue(EngineObject original, EngineObject copy);
}

/// <summary>
/// A property that several owners may drive at once. The newest <see cref="Override{TTarget,TValue}"/> shows; when one ends, the newest
/// of the others does, and after the last one the target's own value. What is written to the property meanwhile becomes that own value.
/// </summary>
/// <param name="get">Reads what the target shows.</param>
/// <param name="apply">Makes the target show a value. The property's setter calls <see cref="Write"/>, which leads here.</param>
public class Overridable<TTarget, TValue>(Func<TTarget, TValue> get, Action<TTarget, TValue> apply) : Overridable where TTarget : notnull
{
    private readonly Dictionary<TTarget, Layers> overridden = [];
    private readonly Stack<Layers> free = [];

    /// <summary>Sets the target's own value. It shows at once unless the target is overridden. Substitutes for another value end.</summary>
    public void Write(TTarget target, TValue value)
    {
        if (Find(target) is not { } layers)
        {
            apply(target, value);
            return;
        }
        var isAnother = !EqualityComparer<TValue>.Default.Equals(layers.OwnValue, value);
        layers.OwnValue = value;
        for (var i = layers.Overrides.Count - 1; isAnother && i >= 0; i--)
        {
            if (i < layers.Overrides.Count && layers.Overrides[i].IsSubstitute)
                Remove(layers.Overrides[i], target);
        }
    }

    /// <summary>The value that the target shows.</summary>
    public TValue ShownValue(TTarget target) => get(target);

    /// <summary>The value that the target has under its overrides.</summary>
    public TValue OwnValue(TTarget target) => Find(target) is { } layers ? layers.OwnValue : get(target);

    /// <summary>Takes all overrides off one target, whoever has set them.</summary>
    public void Clear(TTarget target)
    {
        if (Find(target) is { } layers)
            End(target, layers);
    }

    /// <summary>Shows a target again, after something else that <see cref="Combine"/> reads has changed.</summary>
    internal void Refresh(TTarget target)
    {
        if (Find(target) is { } layers)
            Show(target, layers);
        else
            apply(target, get(target));
    }

    /// <summary>What an overridden target shows; here the newest of its overrides.</summary>
    /// <param name="target">The object whose property it is.</param>
    /// <param name="ownValue">Its own value.</param>
    /// <param name="overrides">The overrides in force, the oldest first.</param>
    private protected virtual TValue Combine(TTarget target, TValue ownValue, ReadOnlySpan<Override<TTarget, TValue>> overrides) =>
        overrides[^1].Value;

    /// <summary>The newest value that isn't that of one override.</summary>
    internal TValue ValueWithout(Override<TTarget, TValue>? layer, TTarget target)
    {
        if (Find(target) is not { } layers)
            return get(target);
        for (var i = layers.Overrides.Count - 1; i >= 0; i--)
        {
            if (layers.Overrides[i] != layer)
                return layers.Overrides[i].Value;
        }
        return layers.OwnValue;
    }

    internal void Set(Override<TTarget, TValue> layer, TTarget target)
    {
        var layers = Find(target) ?? Begin(target);
        if (!layer.IsSet)
        {
            layer.IsSet = true;
            layers.Overrides.Add(layer);
            Count++;
        }
        Show(target, layers);
    }

    internal void MoveDown(Override<TTarget, TValue> layer, TTarget target)
    {
        var layers = overridden[target];
        layers.Overrides.Remove(layer);
        layers.Overrides.Insert(0, layer);
        Show(target, layers);
    }

    internal void Remove(Override<TTarget, TValue> layer, TTarget target)
    {
        var layers = overridden[target];
        layers.Overrides.Remove(layer);
        layer.IsSet = false;
        Count--;
        if (layers.Overrides.Count == 0)
            End(target, layers);
        else
            Show(target, layers);
    }

    private protected override IEnumerable<string> Describe() => overridden.Keys.Select(static target => $"{target} ({typeof(TValue).Name})");

    private protected override void Clear()
    {
        // Showing a value may run callbacks that set and clear overrides.
        foreach (var target in overridden.Keys.ToArray())
            Clear(target);
    }

    private protected override void Drop(EngineObject target)
    {
        if (target is TTarget own && Find(own) is { } layers)
            Forget(own, layers);
    }

    private protected override void CopyOwnValue(EngineObject original, EngineObject copy)
    {
        if (original is TTarget own && Find(own) is { } layers)
            apply((TTarget)(object)copy, layers.OwnValue);
    }

    private Layers? Find(TTarget target) =>
        overridden.Count > 0 && target is not EngineObject { IsOverridden: false } ? overridden.GetValueOrDefault(target) : null;

    private Layers Begin(TTarget target)
    {
        // Some to spare, as the number of overridden targets goes up and down from frame to frame.
        for (var missing = free.Count > 0 ? 0 : 1 + overridden.Count / 8; missing > 0; missing--)
            free.Push(new Layers());
        var layers = free.Pop();
        layers.OwnValue = get(target);
        overridden.Add(target, layers);
        if (target is EngineObject changed)
            changed.IsOverridden = true;
        return layers;
    }

    private void Show(TTarget target, Layers layers) =>
        apply(target, Combine(target, layers.OwnValue, CollectionsMarshal.AsSpan(layers.Overrides)));

    private void End(TTarget target, Layers layers)
    {
        var ownValue = layers.OwnValue;
        Forget(target, layers);
        apply(target, ownValue);
    }

    private void Forget(TTarget target, Layers layers)
    {
        overridden.Remove(target);
        foreach (var layer in layers.Overrides)
            layer.IsSet = false;
        Count -= layers.Overrides.Count;
        layers.Overrides.Clear();
        layers.OwnValue = default!;
        free.Push(layers);
    }

    /// <summary>What a target's state consists of while it is overridden.</summary>
    private sealed class Layers
    {
        public readonly List<Override<TTarget, TValue>> Overrides = new(capacity: 1);
        public TValue OwnValue = default!;
    }
}

/// <summary>An <see cref="Overridable{TTarget,TValue}"/> property that exists once, such as the time scale.</summary>
public sealed class Overridable<TValue>(Func<TValue> get, Action<TValue> apply)
    : Overridable<Everywhere, TValue>(_ => get(), (_, value) => apply(value))
{
    /// <summary>The value under all overrides.</summary>
    public TValue OwnValue() => OwnValue(default);

    public void Write(TValue value) => Write(default, value);

    /// <summary>Takes all overrides off, whoever has set them.</summary>
    public void Cancel() => Clear(default(Everywhere));
}
