namespace Engine;

/// <summary>
/// A property whose overrides only stand in for the value that the target had when they were set, as a reduced mesh does for the full one.
/// They leave every other value alone, and show again when that one returns.
/// </summary>
public sealed class Substitutable<TTarget, TValue>(Overridable<TTarget, TValue>.Field field, Action<TTarget> onChanged)
    : Overridable<TTarget, TValue>(field, onChanged) where TTarget : notnull
{
    private protected override bool IsFolded => true;

    private protected override TValue Combine(TTarget target, TValue ownValue, ReadOnlySpan<Override<TTarget, TValue>> overrides)
    {
        for (var i = overrides.Length - 1; i >= 0; i--)
        {
            if (EqualityComparer<TValue>.Default.Equals(overrides[i].Old.Value, ownValue))
                return overrides[i].Value;
        }
        return ownValue;
    }

    private protected override void NoteReading(TTarget target, Entry entry) => entry.NoteSubstitute(ShownValue(target), entry.Own.Value);

    private protected override TValue Meant(TTarget target, TValue written) => Find(target) is { } entry ? entry.Meant(written) : written;
}
