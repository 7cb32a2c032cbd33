/*
 * Describes a rectangle by corner and size, and derives its other corner and centre on each read.
 * Contains and Overlaps treat the upper edges as outside, so rectangles side by side share no
 * points. Sizes are taken as given: a negative one isn't turned round.
 */
using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>A rectangle given by its lower left corner and size.</summary>
[ScriptType("Engine.Rect")]
[method: ScriptMember]
public struct Rect(float x, float y, float width, float height) : IEquatable<Rect>
{
    [ScriptMember] public float X = x;
    [ScriptMember] public float Y = y;
    [ScriptMember] public float Width = width;
    [ScriptMember] public float Height = height;

    public static Rect FromMinMax(Vector2 min, Vector2 max) => new(min.X, min.Y, max.X - min.X, max.Y - min.Y);

    /// <summary>The common area of two rectangles; of zero width or height if they don't overlap.</summary>
    public static Rect Intersect(in Rect a, in Rect b)
    {
        // For spans 0 to 4 and 2 to 6 this gives 2 to 4. If the second begins at 6, the upper end
        // of 4 is raised to 6, so the width is 0 and not negative.
        var min = Vector2.Max(a.Min, b.Min);
        return FromMinMax(min, Vector2.Max(Vector2.Min(a.Max, b.Max), min));
    }

    [ScriptMember] public readonly Vector2 Min => new(X, Y);

    [ScriptMember] public readonly Vector2 Max => new(X + Width, Y + Height);

    [ScriptMember] public readonly Vector2 Center => new(X + Width * 0.5f, Y + Height * 0.5f);

    [ScriptMember] public readonly Vector2 Size => new(Width, Height);

    /// <summary>
    /// With X = 0 and Width = 10, 0 is inside and 10 is not; zero width or height contains nothing.
    /// </summary>
    [ScriptMember] public readonly bool Contains(Vector2 p) => p.X >= X && p.Y >= Y && p.X < X + Width && p.Y < Y + Height;

    /// <summary>
    /// The comparisons are strict, so spans 0 to 2 and 2 to 4 only touch and don't overlap.
    /// </summary>
    [ScriptMember]
    public readonly bool Overlaps(in Rect other) =>
        other.X < X + Width && X < other.X + other.Width && other.Y < Y + Height && Y < other.Y + other.Height;

    /// <summary>
    /// Compares exactly, without a tolerance; a rectangle with a NaN field isn't equal even to
    /// itself.
    /// </summary>
    public readonly bool Equals(Rect other) => X == other.X && Y == other.Y && Width == other.Width && Height == other.Height;

    public override readonly bool Equals(object? obj) => obj is Rect other && Equals(other);

    public override readonly int GetHashCode() => HashCode.Combine(X, Y, Width, Height);

    public static bool operator ==(in Rect a, in Rect b) => a.Equals(b);

    public static bool operator !=(in Rect a, in Rect b) => !a.Equals(b);

    public override readonly string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"(x:{X}, y:{Y}, width:{Width}, height:{Height})");
}
