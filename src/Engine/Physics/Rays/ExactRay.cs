using System.Numerics;

namespace Engine;

/// <summary>A ray in double precision. Its parameter t counts lengths of the direction, so it is the same in every space.</summary>
internal readonly record struct ExactRay(Double3 Origin, Double3 Direction)
{
    public Double3 At(double t) => Origin + Direction * t;

    /// <summary>The interval of t inside a box, rounded outwards; the ray may start inside.</summary>
    public bool Intersects(Vector3 min, Vector3 max, double limit, out double start, out double end)
    {
        start = 0.0;
        end = limit;
        return Clip(Origin.X, Direction.X, min.X, max.X, ref start, ref end) &&
            Clip(Origin.Y, Direction.Y, min.Y, max.Y, ref start, ref end) &&
            Clip(Origin.Z, Direction.Z, min.Z, max.Z, ref start, ref end);
    }

    private static bool Clip(double origin, double direction, double min, double max, ref double start, ref double end)
    {
        const double slack = 1e-9; // more than rounding can cost
        if (direction == 0.0)
            return origin >= min - slack && origin <= max + slack;
        var enter = (min - slack - origin) / direction;
        var leave = (max + slack - origin) / direction;
        if (direction < 0.0)
            (enter, leave) = (leave, enter);
        start = Math.Max(start, enter);
        end = Math.Min(end, leave);
        return start <= end;
    }
}
