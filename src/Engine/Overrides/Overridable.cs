namespace Engine;

/// <summary>State that scripts and several features may drive at once, each feature through an override of its own.</summary>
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
/// A property that scripts and several features may drive at once. What was set last shows: by a script through the property's setter, or
/// by a feature through an <see cref="Override{TTarget,TValue}"/>. When a feature ends, what was set last of the rest does.
/// </summary>
/// <param name="get">Reads what the target shows.</param>
/// <param name="apply">Makes the target show a value. The property's setter calls <see cref="Write"/>, which leads here.</param>
public class Overridable<TTarget, TValue>(Func<TTarget, TValue> get, Action<TTarget, TValue> apply) : Overridable where TTarget : notnull
{
    private readonly Dictionary<TTarget, Entry> entries = [];
    private readonly Stack<Entry> free = [];

    /// <param name="field">The field that holds what the target shows.</param>
    /// <param name="onChanged">Called when that has changed.</param>
    public Overridable(Field field, Action<TTarget>? onChanged = null)
        : this(target => field(target), (target, value) =>
        {
            ref var shown = ref field(target);
            if (AreEqual(shown, value))
                return;
            shown = value;
            if (onChanged is not null)
                onChanged(target);
        })
    {
    }

    public delegate ref TValue Field(TTarget target);

    /// <summary>
    /// Notes that a script reads the property. It may keep the value and write it back later: it then means what lay below (<see cref="Meant"/>).
    /// Features don't call this, or a script that happens to write what one of them has read would mean that too.
    /// </summary>
    public void NoteReading(TTarget target)
    {
        if (Find(target) is { } entry)
            NoteReading(target, entry);
    }

    private protected virtual void NoteReading(TTarget target, Entry entry)
    {
        if (entry.Shown() is { } source)
        {
            if (entry.Reading is not { IsReplaced: true })
                entry.Reading = new Reading(source, get(target), entry.Own);
        }
        else if (entry.Reading is { } reading && !entry.Overrides.Contains(reading.From))
        {
            // The feature has ended and the script reads its own value, so what it writes next is meant as it is.
            entry.Reading = null;
            ShowOrEnd(target, entry);
        }
    }

    /// <summary>Sets the property as a script does. It shows at once, and stays until a feature sets a new value.</summary>
    public void Write(TTarget target, TValue value)
    {
        value = Meant(target, value);
        if (Find(target) is not { } entry)
        {
            apply(target, value);
            return;
        }
        if (entry.Reading is { IsReplaced: true } reading && AreEqual(reading.Value, value))
            (entry.Own, entry.Reading) = (reading.Below, null);
        else
            (entry.Own, entry.Reading) = (new(value, NewOrder()), entry.Reading is { } kept ? kept with { IsReplaced = true } : null);
        ShowOrEnd(target, entry);
    }

    /// <summary>
    /// Sets the property as a feature does that drives it in each frame and leaves it as it is. It shows unless there is an override.
    /// </summary>
    public void Drive(TTarget target, TValue value)
    {
        if (Find(target) is not { } entry)
        {
            apply(target, value);
            return;
        }
        if (AreEqual(entry.Own.Value, value))
            return;
        entry.Own = new(value);
        ShowOrEnd(target, entry);
    }

    /// <summary>The value that the target shows.</summary>
    public TValue ShownValue(TTarget target) => get(target);

    /// <summary>The value that the target has under its overrides.</summary>
    public TValue OwnValue(TTarget target) => Find(target) is { } entry ? entry.Own.Value : get(target);

    /// <summary>Takes all overrides off one target, whoever has set them.</summary>
    public void Clear(TTarget target)
    {
        if (Find(target) is { } entry)
            End(target, entry);
    }

    /// <summary>Shows a target again, after something else that <see cref="Combine"/> reads has changed.</summary>
    internal void Refresh(TTarget target)
    {
        if (Find(target) is { } entry)
            Show(target, entry);
        else
            apply(target, get(target));
    }

    /// <summary>What an overridden target shows. Where overrides fold, each changes what lies below it, whoever has set that.</summary>
    private protected virtual TValue Combine(TTarget target, Entry entry) => entry.Shown() is { } shown ? shown.Value : entry.Own.Value;

    /// <summary>
    /// What a script means by a value that it writes. A plain value only stands for another one as long as <see cref="Entry.Reading"/> does,
    /// but a mesh or a material that a script has read in place of another always means that one, and so does an overridden layer in a mask.
    /// </summary>
    private protected virtual TValue Meant(TTarget target, TValue written) => written;

    /// <summary>What a target would show without one override.</summary>
    internal TValue ValueWithout(Override<TTarget, TValue> layer, TTarget target)
    {
        if (Find(target) is not { } entry)
            return get(target);
        return entry.Shown(without: layer) is { } shown ? shown.Value : entry.Own.Value;
    }

    internal void Set(Override<TTarget, TValue> layer, TTarget target, bool isNewValue, bool isOverScripts)
    {
        var entry = Find(target) ?? Begin(target);
        if (!layer.IsSet)
        {
            layer.Begin(NewOrder(), entry.Own);
            var index = entry.Overrides.Count;
            while (index > 0 && entry.Overrides[index - 1].Rank > layer.Rank)
                index--;
            entry.Overrides.Insert(index, layer);
            Count++;
        }
        else if (!isNewValue)
        {
            return;
        }
        if (isOverScripts)
            entry.Own = entry.Own with { Order = Math.Min(entry.Own.Order, layer.Order - 1) };
        Show(target, entry);
    }

    internal OwnValue<TValue> Own(TTarget target) => entries[target].Own;

    internal void Remove(Override<TTarget, TValue> layer, TTarget target, OwnValue<TValue> own)
    {
        var entry = entries[target];
        entry.Overrides.Remove(layer);
        entry.Own = own;
        Count--;
        layer.End();
        ShowOrEnd(target, entry);
    }

    private protected override IEnumerable<string> Describe() =>
        entries.Where(static item => item.Value.Overrides.Count > 0).Select(static item => $"{item.Key} ({typeof(TValue).Name})");

    private protected override void Clear()
    {
        // Showing a value may run callbacks that set and clear overrides.
        foreach (var target in entries.Keys.ToArray())
            Clear(target);
    }

    private protected override void Drop(EngineObject target)
    {
        if (target is TTarget own && Find(own) is { } entry)
            Forget(own, entry);
    }

    private protected override void CopyOwnValue(EngineObject original, EngineObject copy)
    {
        if (original is TTarget own && Find(own) is { } entry)
            apply((TTarget)(object)copy, entry.Own.Value);
    }

    private protected static bool AreEqual(TValue a, TValue b) => EqualityComparer<TValue>.Default.Equals(a, b);

    // Even numbers, so that a script's value fits below each override.
    private static long NewOrder() => newestOrder += 2;

    private static long newestOrder;

    private protected Entry? Find(TTarget target) =>
        entries.Count > 0 && target is not EngineObject { IsOverridden: false } ? entries.GetValueOrDefault(target) : null;

    private Entry Begin(TTarget target)
    {
        // Some to spare, as the number of overridden targets goes up and down from frame to frame.
        for (var missing = free.Count > 0 ? 0 : 1 + entries.Count / 8; missing > 0; missing--)
            free.Push(new Entry());
        var entry = free.Pop();
        entry.Own = new(get(target));
        entries.Add(target, entry);
        if (target is EngineObject changed)
            changed.IsOverridden = true;
        return entry;
    }

    private void Show(TTarget target, Entry entry) => apply(target, Combine(target, entry));

    /// <summary>The last override takes the entry along, unless a script still holds what it has read from one.</summary>
    private void ShowOrEnd(TTarget target, Entry entry)
    {
        if (entry.Overrides.Count > 0 || entry.Reading is { IsReplaced: true } || entry.Substitutes is { Count: > 0 })
            Show(target, entry);
        else
            End(target, entry);
    }

    private void End(TTarget target, Entry entry)
    {
        var ownValue = entry.Own.Value;
        Forget(target, entry);
        apply(target, ownValue);
    }

    private void Forget(TTarget target, Entry entry)
    {
        entries.Remove(target);
        foreach (var layer in entry.Overrides)
            layer.End();
        Count -= entry.Overrides.Count;
        entry.Reset();
        free.Push(entry);
    }

    /// <summary>A value that scripts have read from an override, and the own value of then.</summary>
    /// <param name="IsReplaced">A script has written another value since, and may put back the one that it has read.</param>
    private protected readonly record struct Reading(Override<TTarget, TValue> From, TValue Value, OwnValue<TValue> Below, bool IsReplaced = false);

    /// <summary>What the state of an overridden target consists of.</summary>
    private protected sealed class Entry
    {
        /// <summary>Those in force, the oldest first within each rank.</summary>
        public readonly List<Override<TTarget, TValue>> Overrides = new(capacity: 1);

        public OwnValue<TValue> Own;

        /// <summary>What scripts last read from an override.</summary>
        public Reading? Reading;

        /// <summary>
        /// The objects that scripts have read in place of others, with those and the order of the override that was the topmost then. They are kept
        /// apart from <see cref="Reading"/>, since a number that a script writes may equal the one that it has read by chance, but an object can't.
        /// </summary>
        public Dictionary<object, (object? Below, long Order)>? Substitutes;

        /// <summary>The topmost override, if any of them is newer than the own value; it needn't be itself, as it may have a higher rank.</summary>
        public Override<TTarget, TValue>? Shown(Override<TTarget, TValue>? without = null)
        {
            Override<TTarget, TValue>? top = null;
            var isNewer = false;
            foreach (var item in Overrides)
            {
                if (item == without)
                    continue;
                top = item;
                isNewer |= item.Order > Own.Order;
            }
            return isNewer ? top : null;
        }

        /// <summary>Notes that a script reads an object that shows in place of another one.</summary>
        public void NoteSubstitute(object? shown, object? below)
        {
            // What was read under the same override before still stands for the same, whatever scripts have written since.
            if (shown is not null && !ReferenceEquals(shown, below) && Overrides is [.., var top] && (Substitutes ??= []).GetValueOrDefault(shown).Order != top.Order)
                Substitutes[shown] = (below, top.Order);
        }

        /// <summary>What a script means by an object: the one in whose place it has read it, if there is one.</summary>
        public T Meant<T>(T written) => written is not null && Substitutes?.TryGetValue(written, out var found) == true ? (T)found.Below! : written;

        public void Reset()
        {
            Overrides.Clear();
            Own = default;
            Substitutes?.Clear();
            Reading = null;
        }
    }
}

/// <summary>An <see cref="Overridable{TTarget,TValue}"/> property that exists once, such as the time scale.</summary>
public sealed class Overridable<TValue> : Overridable<GlobalTarget, TValue>
{
    public Overridable(Func<TValue> get, Action<TValue> apply)
        : base(_ => get(), (_, value) => apply(value))
    {
    }

    /// <inheritdoc cref="Overridable{TTarget,TValue}(Overridable{TTarget,TValue}.Field, Action{TTarget})"/>
    public Overridable(Field field, Action? onChanged = null)
        : base(_ => ref field(), onChanged is null ? null : _ => onChanged())
    {
    }

    public new delegate ref TValue Field();

    public void NoteReading() => NoteReading(default);

    /// <summary>The value under all overrides.</summary>
    public TValue OwnValue() => OwnValue(default);

    public void Write(TValue value) => Write(default, value);

    /// <inheritdoc cref="Overridable{TTarget,TValue}.Drive"/>
    public void Drive(TValue value) => Drive(default, value);
}
