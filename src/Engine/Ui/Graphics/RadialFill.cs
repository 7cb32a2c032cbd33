using System.Numerics;

namespace Engine;

/// <summary>Builds the triangle fan of a radial fill over the unit square.</summary>
internal static class RadialFill
{
    private static readonly Vector2[] Fan = new Vector2[8];

    /// <returns>The fan's centre, then its outline in sweep order, in unit-square coordinates; valid until the next call.</returns>
    public static ReadOnlySpan<Vector2> Of(FillMethod method, int origin, bool isClockwise, float amount)
    {
        // Degrees, clockwise from straight up.
        var (center, start, range) = method switch
        {
            FillMethod.Radial90 => (new Vector2(origin >> 1, origin is 1 or 2 ? 1f : 0f), origin * 90f, 90f),
            FillMethod.Radial180 => (EdgeMidpoint(origin), origin * 90f - 90f, 180f),
            _ => (new Vector2(0.5f), origin * 90f + 180f, 360f),
        };
        if (!isClockwise)
            start += range % 360f;
        var sweep = range * amount;
        Fan[0] = center;
        Fan[1] = ExitPoint(center, Direction(start));
        var count = 2;
        // Add the square's corners that lie inside the swept angle.
        for (var next = 0; next < 4; next++)
        {
            var nearest = float.PositiveInfinity;
            var corner = Vector2.Zero;
            foreach (var candidate in (ReadOnlySpan<Vector2>)[Vector2.Zero, Vector2.UnitY, Vector2.One, Vector2.UnitX])
            {
                var swept = SweepAngleTo(center, candidate, start, isClockwise);
                if (swept > SweepAngleTo(center, Fan[count - 1], start, isClockwise) + 0.01f && swept < nearest && swept < sweep - 0.01f)
                    (nearest, corner) = (swept, candidate);
            }
            if (float.IsInfinity(nearest))
                break;
            Fan[count++] = corner;
        }
        Fan[count++] = ExitPoint(center, Direction(isClockwise ? start + sweep : start - sweep));
        return Fan.AsSpan(0, count);
    }

    private static Vector2 EdgeMidpoint(int origin) => origin switch
    {
        0 => new Vector2(0.5f, 0f),
        1 => new Vector2(0f, 0.5f),
        2 => new Vector2(0.5f, 1f),
        _ => new Vector2(1f, 0.5f),
    };

    private static Vector2 Direction(float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * Maths.DegreesToRadians);
        return new Vector2(sin, cos);
    }

    /// <summary>The angle in degrees from the start direction to a point, in the sweep direction.</summary>
    private static float SweepAngleTo(Vector2 center, Vector2 point, float start, bool isClockwise)
    {
        var away = point - center;
        if (away.LengthSquared() < 1e-8f)
            return float.PositiveInfinity;
        var angle = MathF.Atan2(away.X, away.Y) * Maths.RadiansToDegrees;
        var swept = (isClockwise ? angle - start : start - angle) % 360f;
        return swept < -0.005f ? swept + 360f : MathF.Max(swept, 0f);
    }

    /// <summary>Where a ray from a point inside or on the edge leaves the square.</summary>
    private static Vector2 ExitPoint(Vector2 from, Vector2 direction)
    {
        var length = float.PositiveInfinity;
        for (var axis = 0; axis < 2; axis++)
        {
            if (MathF.Abs(direction[axis]) > 1e-6f)
                length = MathF.Min(length, ((direction[axis] > 0f ? 1f : 0f) - from[axis]) / direction[axis]);
        }
        return Vector2.Clamp(from + direction * length, Vector2.Zero, Vector2.One);
    }
}
