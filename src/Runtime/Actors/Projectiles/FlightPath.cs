using System.Numerics;

namespace Brennik;

/// <summary>The progress of something that homes in on a moving goal along a straight line.</summary>
internal struct FlightPath(Vector3 start)
{
    private readonly Vector3 startPosition = start;

    /// <summary>The position on the line, without curve offsets.</summary>
    private Vector3 normalPosition = start;

    private Vector3 direction;

    /// <summary>0 at the start, 1 at the goal.</summary>
    public readonly float Fraction(Vector3 goal)
    {
        var total = Vector3.Distance(goal, startPosition);
        return total > 0f ? 1f - Vector3.Distance(goal, normalPosition) / total : 1f;
    }

    /// <returns>False if the step reaches the goal.</returns>
    public bool Advance(Vector3 goal, float distance)
    {
        var remaining = goal - normalPosition;
        direction = remaining.Normalized();
        if (distance * distance >= remaining.LengthSquared() || direction.IsNear(Vector3.Zero))
            return false;
        normalPosition += direction * distance;
        return true;
    }

    /// <summary>Puts a transform beside and above the line, facing the goal.</summary>
    public readonly void Place(Transform transform, Vector3 goal, float sideways, float upward)
    {
        transform.Position = normalPosition + Vector3.Cross(direction, Vector3.UnitY) * sideways + Vector3.UnitY * upward;
        transform.LookAt(goal);
    }

    public static AnimationCurve ConstantCurve() => AnimationCurve.Linear(0f, 1f, 1f, 1f);

    /// <summary>A missing curve counts as constant 1.</summary>
    public static float Scaled(AnimationCurve? curve, float multiplier, float time) =>
        multiplier == 0f || curve is not { Length: > 0 } ? multiplier : multiplier * curve.Evaluate(time);
}
