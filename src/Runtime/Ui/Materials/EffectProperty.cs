using System.Numerics;

namespace Brennik;

/// <summary>Change detection for the properties of UI effects. Colours and vectors are compared with a tolerance.</summary>
public static class EffectProperty
{
    /// <summary>Stores the value if it differs, and returns whether it did.</summary>
    public static bool Set<T>(ref T field, T value) => Store(ref field, value, EqualityComparer<T>.Default.Equals(field, value));

    /// <inheritdoc cref="Set{T}"/>
    public static bool Set(ref Color field, Color value) => Store(ref field, value, AreEqual(field, value));

    /// <inheritdoc cref="Set{T}"/>
    public static bool Set(ref Vector2 field, Vector2 value) => Store(ref field, value, AreEqual(field, value));

    // The exact test keeps a NaN equal to itself, which dictionary keys need.
    internal static bool AreEqual(Color a, Color b) => a.Equals(b) || a.ToVector().IsNear(b.ToVector());

    internal static bool AreEqual(Vector2 a, Vector2 b) => a.Equals(b) || a.IsNear(b);

    private static bool Store<T>(ref T field, T value, bool isEqual)
    {
        if (!isEqual)
            field = value;
        return !isEqual;
    }
}
