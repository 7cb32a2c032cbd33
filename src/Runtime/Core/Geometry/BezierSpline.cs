using System.Numerics;

namespace Brennik;

/// <summary>How the two handles beside a joint of a <see cref="BezierSpline"/> follow each other.</summary>
public enum BezierControlPointMode { Free = 0, Aligned = 1, Mirrored = 2 }

/// <summary>A path of cubic Bézier curves, each of which begins where the last one ends.</summary>
public sealed class BezierSpline : Spline
{
    private const int PointsPerCurve = 3;

    [Saved] private Vector3[] points = [Vector3.UnitX, Vector3.UnitX * 2f, Vector3.UnitX * 3f, Vector3.UnitX * 4f];
    [Saved] private BezierControlPointMode[] modes = new BezierControlPointMode[2];
    [Saved] private bool loop;

    public int ControlPointCount => points.Length;

    /// <summary>Whether the path ends where it begins.</summary>
    public bool Loop
    {
        get => loop;
        set
        {
            loop = value;
            if (value)
                SetControlPoint(0, points[0]);
        }
    }

    /// <summary>In local space, as are all control points.</summary>
    public Vector3 GetControlPoint(int index) => points[index];

    /// <summary>Moves a point; a joint takes its handles along, and a handle moves the one on the other side as the joint's mode asks.</summary>
    public void SetControlPoint(int index, Vector3 point)
    {
        if (index % PointsPerCurve == 0)
        {
            var move = point - points[index];
            if (Wrap(index - 1) is { } before)
                points[before] += move;
            if (Wrap(index + 1) is { } after)
                points[after] += move;
        }
        points[index] = point;
        if (loop && (index == 0 || index == points.Length - 1))
            points[0] = points[^1] = point;
        EnforceMode(index);
        RaiseChanged();
    }

    public void SetControlPointMode(int index, BezierControlPointMode mode)
    {
        var joint = (index + 1) / PointsPerCurve;
        modes[joint] = mode;
        if (loop && (joint == 0 || joint == modes.Length - 1))
            modes[0] = modes[^1] = mode;
        EnforceMode(index);
        RaiseChanged();
    }

    /// <summary>Lengthens the path by one curve.</summary>
    public void AddCurve()
    {
        var last = points[^1];
        points = [.. points, last + Vector3.UnitX, last + Vector3.UnitX * 2f, last + Vector3.UnitX * 3f];
        modes = [.. modes, modes[^1]];
        if (loop)
            SetControlPoint(0, points[0]);
        RaiseChanged();
    }

    public override Vector3 GetPoint(float t)
    {
        var (first, localT) = Locate(t);
        return Transform.PointToWorld(BezierTool.GetPoint(points[first], points[first + 1], points[first + 2], points[first + 3], localT));
    }

    public override Vector3 GetVelocity(float t)
    {
        var (first, localT) = Locate(t);
        return Transform.VectorToWorld(BezierTool.GetFirstDerivative(points[first], points[first + 1], points[first + 2], points[first + 3], localT));
    }

    public override Vector3 GetDirection(float t) => GetVelocity(t).Normalized();

    /// <summary>Maps a path parameter to the first control point of its curve and the parameter on that curve.</summary>
    private (int First, float LocalT) Locate(float t)
    {
        var curves = (points.Length - 1) / PointsPerCurve;
        var scaled = Maths.Clamp01(t) * curves;
        var curve = Math.Min((int)scaled, curves - 1);
        return (curve * PointsPerCurve, scaled - curve);
    }

    /// <summary>Wraps an out-of-range index around a closed path; returns null for an open one.</summary>
    private int? Wrap(int index)
    {
        if (index >= 0 && index < points.Length)
            return index;
        return loop ? index < 0 ? points.Length - 2 : 1 : null;
    }

    private void EnforceMode(int index)
    {
        var joint = (index + 1) / PointsPerCurve;
        var middle = joint * PointsPerCurve;
        var mode = modes[joint];
        // The handle that was touched leads; of two, the one before the joint does.
        var leading = index > middle ? middle + 1 : middle - 1;
        if (mode == BezierControlPointMode.Free || Wrap(leading) is not { } fixedHandle || Wrap(2 * middle - leading) is not { } moved)
            return;
        var away = points[middle] - points[fixedHandle];
        if (mode == BezierControlPointMode.Aligned)
            away = away.Normalized() * Vector3.Distance(points[middle], points[moved]);
        points[moved] = points[middle] + away;
    }
}
