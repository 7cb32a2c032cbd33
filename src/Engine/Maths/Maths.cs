using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Number and vector helpers with the rules that hold everywhere in the engine.</summary>
public static class Maths
{
    public const float DegreesToRadians = MathF.PI / 180f;
    public const float RadiansToDegrees = 180f / MathF.PI;

    private const float MinNormalisableLength = 1e-5f;
    private const float EqualSquaredDistance = 9.9999994e-11f;
    private const float EqualRotationDot = 0.999999f;

    /// <summary>The value, but at least 0 and at most 1. NaN is 0: a bar with 0 of 0 is empty.</summary>
    public static float Clamp01(float value) => value > 1f ? 1f : value > 0f ? value : 0f;

    public static float Lerp(float from, float to, float fraction) => from + (to - from) * Clamp01(fraction);

    /// <summary>The fraction of the way from <paramref name="from"/> to <paramref name="to"/> at which the value lies, 0 to 1.</summary>
    public static float InverseLerp(float from, float to, float value) => from == to ? 0f : Clamp01((value - from) / (to - from));

    /// <summary>Truncates like the x86 conversion: values out of range become <see cref="int.MinValue"/>.</summary>
    public static int ToInt(float value) =>
        value is >= -2147483648f and < 2147483648f ? (int)value : int.MinValue;

    public static int ToInt(double value) =>
        value is > -2147483649d and < 2147483648d ? (int)value : int.MinValue;

    /// <summary>Rounds half to even.</summary>
    public static int RoundToInt(float value) => ToInt(MathF.Round(value, MidpointRounding.ToEven));

    /// <summary>Whether two floats are equal within a relative epsilon.</summary>
    public static bool IsNear(float a, float b) =>
        MathF.Abs(b - a) < MathF.Max(0.000001f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), float.Epsilon * 8f);

    public static bool IsNear(this Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < EqualSquaredDistance;

    public static bool IsNear(this Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < EqualSquaredDistance;

    public static bool IsNear(this Vector4 a, Vector4 b) => Vector4.DistanceSquared(a, b) < EqualSquaredDistance;

    public static bool IsNear(this Quaternion a, Quaternion b) => Quaternion.Dot(a, b) > EqualRotationDot;

    /// <summary>The vector with length 1; zero if it is too short to have a direction.</summary>
    public static Vector2 Normalized(this Vector2 v)
    {
        var length = v.Length();
        return length > MinNormalisableLength ? v / length : Vector2.Zero;
    }

    /// <inheritdoc cref="Normalized(Vector2)"/>
    public static Vector3 Normalized(this Vector3 v)
    {
        var length = v.Length();
        return length > MinNormalisableLength ? v / length : Vector3.Zero;
    }

    /// <inheritdoc cref="Normalized(Vector2)"/>
    public static Vector4 Normalized(this Vector4 v)
    {
        var length = v.Length();
        return length > MinNormalisableLength ? v / length : Vector4.Zero;
    }

    /// <summary>The vector with 0 in place of infinity and NaN. A script that divides by zero then hides something, and the next value shows it again.</summary>
    public static Vector2 FiniteOrZero(this Vector2 v) =>
        float.IsFinite(v.X + v.Y) ? v : new Vector2(float.IsFinite(v.X) ? v.X : 0f, float.IsFinite(v.Y) ? v.Y : 0f);

    /// <inheritdoc cref="FiniteOrZero(Vector2)"/>
    public static Vector3 FiniteOrZero(this Vector3 v) => float.IsFinite(v.X + v.Y + v.Z) ? v
        : new Vector3(float.IsFinite(v.X) ? v.X : 0f, float.IsFinite(v.Y) ? v.Y : 0f, float.IsFinite(v.Z) ? v.Z : 0f);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static Vector3 Xyz(this Vector4 v) => new(v.X, v.Y, v.Z);

    /// <summary>The part of a vector that lies in the plane with this normal.</summary>
    public static Vector3 ProjectOnPlane(this Vector3 v, Vector3 normal)
    {
        var square = normal.LengthSquared();
        return square < float.Epsilon ? v : v - normal * (Vector3.Dot(v, normal) / square);
    }

    public static Vector3 Lerp(Vector3 from, Vector3 to, float fraction) => from + (to - from) * Clamp01(fraction);
}
