namespace Engine;

/// <summary>
/// A property whose overrides only stand in for the value that the target had when they were set, as a reduced mesh does for the full one.
/// They leave every other value alone, and show again when that one returns.
/// </summary>
public sealed class Substitutable<TTarget, TValue>(Overridable<TTarget, TValue>.Field field, Action<TTarget> onChanged)
    : Overridable<TTarget, TValue>(field, onChanged) where TTarget : notnull
{
    private protected override TValue Combine(TTarget target, Entry entry)
    {
        var shown = entry.Own.Value;
        foreach (var item in entry.Overrides)
            shown = AreEqual(item.Old.Value, entry.Own.Value) ? item.Value : shown;
        return shown;
    }

    private protected override void NoteReading(TTarget target, Entry entry) => entry.NoteSubstitute(ShownValue(target), entry.Own.Value);

    private protected override TValue Meant(TTarget target, TValue written) => Find(target) is { } entry ? entry.Meant(written) : written;
}
