using System.Numerics;

/// <summary>Decides which way a rig swings to get behind its target, with hysteresis so that it doesn't waver between the sides.</summary>
internal struct AutoRotator
{
    private const float DeadZoneMetres = 1f;

    /// <summary>A change of sides takes effect at once if the target has turned so far that the rig's depth changed by more than this.</summary>
    private const float SharpTurnMetres = 5f;

    private const float ReversalDelaySeconds = 1.5f;

    /// <summary>The direction of the last turn; 0 if there was none.</summary>
    private float lastNor;

    /// <summary>How far the rig was behind the target at the last turn, in metres.</summary>
    private float lastAngle;

    /// <summary>The seconds that a change of sides has waited.</summary>
    private float lateCorrect;

    /// <returns>The sign of the yaw change, or 0 to hold still.</returns>
    public float Step(Vector3 toTarget, Vector3 targetForward, float seconds)
    {
        var side = toTarget.X * targetForward.Z - toTarget.Z * targetForward.X;
        var along = Vector3.Dot(toTarget, targetForward);
        if (MathF.Abs(side) <= DeadZoneMetres && along >= 0f)
            return 0f;
        var direction = side < 0f ? 1f : -1f;
        if (lastNor != 0f && lastNor != direction && MathF.Abs(lastAngle - along) <= SharpTurnMetres)
        {
            lateCorrect += seconds;
            if (lateCorrect < ReversalDelaySeconds)
                return 0f;
        }
        lastNor = direction;
        lastAngle = along;
        lateCorrect = 0f;
        return direction;
    }
}
