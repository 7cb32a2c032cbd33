namespace Generator;

/// <summary>A pose of a skeleton. Rotations are about the model's axes as they stand in the bind pose, whatever a joint's own axes are.</summary>
public sealed class Pose(Skeleton skeleton)
{
    private readonly Dictionary<Joint, Quaternion> turns = [];

    /// <summary>How far the root joint is moved.</summary>
    public Vector3 Offset { get; set; }

    /// <summary>The joints that this pose sets; the others, such as spring bones, are left alone.</summary>
    public IEnumerable<Joint> Posed => turns.Keys;

    /// <summary>Sets Euler angles in degrees. A positive x swings a hanging limb back, a positive z swings it to the right.</summary>
    public void Turn(string joint, float x, float y = 0f, float z = 0f) => turns[skeleton[joint]] = Rotations.Euler(x, y, z);

    /// <summary>The angle by which a posed limb hangs back from its grandparent, in degrees.</summary>
    public float Swing(string joint)
    {
        var turn = turns[skeleton[joint].Parent!] * turns[skeleton[joint]];
        var along = Vector3.Transform(-Vector3.UnitY, turn);
        return float.RadiansToDegrees(MathF.Atan2(-along.Z, -along.Y));
    }

    public Quaternion LocalRotation(Joint joint) =>
        Quaternion.Conjugate(joint.Parent?.Rotation ?? Quaternion.Identity) * turns.GetValueOrDefault(joint, Quaternion.Identity) * joint.Rotation;

    /// <summary>Two-bone IK in the side view, for a leg whose ancestors aren't rotated. Set <see cref="Offset"/> first.</summary>
    /// <param name="foot">The foot joint; its parent is the knee, and the knee's parent the hip.</param>
    /// <param name="step">Where the foot goes, from its bind position.</param>
    /// <param name="kneeSide">1 for a knee that points forward, -1 for a hock.</param>
    public void PlaceFoot(string foot, Footstep step, float kneeSide = 1f)
    {
        var ankle = skeleton[foot];
        var (knee, hip) = (ankle.Parent!, ankle.Parent!.Parent!);
        var (upper, lower) = (hip.Position.Y - knee.Position.Y, knee.Position.Y - ankle.Position.Y);
        var down = upper + lower + Offset.Y - step.Lift;
        var back = Offset.Z - step.Forward;
        var reach = MathF.Min(float.Hypot(down, back), (upper + lower) * 0.999f);
        var atHip = MathF.Acos((upper * upper + reach * reach - lower * lower) / (2f * upper * reach));
        var atKnee = MathF.Acos((upper * upper + lower * lower - reach * reach) / (2f * upper * lower));
        var swing = float.RadiansToDegrees(MathF.Atan2(back, down) - kneeSide * atHip);
        var bend = float.RadiansToDegrees(kneeSide * (MathF.PI - atKnee));
        Turn(hip.Name, swing);
        Turn(knee.Name, bend);
        Turn(foot, step.Pitch - swing - bend);
    }
}
