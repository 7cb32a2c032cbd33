/*
 * Defines the wanderer's animation clips as functions that pose the figure at a phase from 0 to 1.
 * Clips takes the list from Moves and appends DragSkirt to each, so the skirt follows whatever the
 * legs have just done. The moves share Trunk, Arm and BendLeg for joint angles, and use
 * Pose.PlaceFoot where a foot has to reach a given spot. Since Pose.Turn replaces a joint's
 * earlier rotation, a later call in a move overrides an earlier one.
 */
namespace Generator;

// The clips. Scripts move the figure at the speeds of these gaits.
public static partial class Wanderer
{
    /// <summary>
    /// A stance above half the cycle means that both feet are down for part of it, here 2 × 0.56 -
    /// 1 = 12 %. Run's 0.28 leaves the figure in the air for 44 %.
    /// </summary>
    private static readonly Gait Walk = new(Speed: 1.2f, Seconds: 0.9f, Stance: 0.56f, Lift: 0.09f);
    private static readonly Gait Run = new(Speed: 4f, Seconds: 0.6f, Stance: 0.28f, Lift: 0.3f);

    /// <summary>
    /// Combined delegates run in order on the same pose, so DragSkirt sees the finished legs. It
    /// reads the turns of both calves and their parents, and fails if a move leaves one unset.
    /// </summary>
    public static Clip[] Clips() => [.. Moves().Select(clip => clip with { Sample = clip.Sample + DragSkirt })];

    private static Clip[] Moves() =>
    [
        new("Stand", 3f, Stand),
        new("Walk", Walk.Seconds, (pose, phase) => Stride(pose, phase, Walk, crouch: 0.04f, bounce: -0.024f, lean: 3f, armSwing: 18f, elbow: 20f)),
        new("Run", Run.Seconds, (pose, phase) => Stride(pose, phase, Run, crouch: 0.065f, bounce: 0.03f, lean: 14f, armSwing: 42f, elbow: 75f)),
        new("Jump", 0.7f, Jump),
        new("Hover", 2.4f, Hover),
        new("Fly", 1.2f, Fly),
        new("Attack", 0.8f, Attack),
        new("Ride", Deer.Trot.Seconds, Ride),
        new("Bow", 2f, Bow),
    ];

    /// <summary>The back of the skirt lies on a calf that swings up behind it.</summary>
    private static void DragSkirt(Pose pose, float phase)
    {
        // The calf that swings furthest back decides. Up to 25 degrees the skirt stays put, and
        // from 75 on it is turned by the full 22.
        var calf = Sides.Max(side => pose.Swing(Limb(side.Letter, "Calf")));
        pose.Turn(Train, 22f * Paint.Ramp(25f, 75f, calf));
    }

    private static void Stand(Pose pose, float phase)
    {
        var breath = MathF.Sin(phase * MathF.Tau);
        // The hips stay 8 to 16 mm below their bind height, which keeps the knees slightly bent.
        // The sines run through whole turns, so the clip loops.
        pose.Offset = new Vector3(0f, 0.004f * breath - 0.012f, 0f);
        Trunk(pose, lean: 1f - breath, twist: 0f, look: 5f * MathF.Sin(phase * MathF.Tau + 1f));
        foreach (var (side, sign) in Sides)
        {
            pose.PlaceFoot(Limb(side, "Foot"), new Footstep(sign * 0.03f));
            Arm(pose, side, swing: 3f + breath, spread: sign * 5f, elbow: 16f + 2f * breath);
        }
    }

    /// <param name="bounce">How far the hips sink in the middle of a stance; a walker's rise instead.</param>
    private static void Stride(Pose pose, float phase, Gait gait, float crouch, float bounce, float lean, float armSwing, float elbow)
    {
        // The cosine runs twice per cycle, once for each foot's stance. Walk's hips are 0.016
        // below bind height in mid-stance and 0.064 in between; Run's are 0.095 and 0.035. This
        // has to be set before PlaceFoot, which reads it.
        pose.Offset = new Vector3(0f, -crouch - bounce * MathF.Cos(2f * MathF.Tau * phase), 0f);
        // At phase 0 the left foot is below the hips and moving back, hence the minus sign.
        var leftAhead = -MathF.Sin(MathF.Tau * phase);
        Trunk(pose, lean, twist: -0.2f * armSwing * leftAhead, look: 0.17f * armSwing * leftAhead);
        foreach (var (side, sign) in Sides)
        {
            // The right foot runs half a cycle behind; Gait.At wraps phases above 1.
            pose.PlaceFoot(Limb(side, "Foot"), gait.At(sign < 0f ? phase : phase + 0.5f));
            // Each arm swings against the leg on its side, and its elbow bends more as it comes
            // forward: Run's goes from 62.4 to 87.6 degrees.
            Arm(pose, side, swing: -sign * armSwing * leftAhead, spread: sign * 8f, elbow + sign * 0.3f * armSwing * leftAhead);
        }
    }

    private static void Jump(Pose pose, float phase)
    {
        // Rises to 1 by phase 0.35, then eases to 0.4 at the end, so the clip finishes half tucked
        // instead of returning to its start.
        var tuck = Paint.Ramp(0f, 0.35f, phase) * (1f - 0.6f * Paint.Ramp(0.55f, 1f, phase));
        Trunk(pose, lean: 12f * tuck);
        foreach (var (side, sign) in Sides)
        {
            pose.PlaceFoot(Limb(side, "Foot"), new Footstep(tuck * (sign * 0.17f - 0.08f), tuck * (0.24f + sign * 0.1f), 35f));
            Arm(pose, side, swing: tuck * (5f - sign * 40f), spread: sign * (10f + 25f * tuck), elbow: 25f + 35f * tuck);
        }
    }

    /// <summary>Treads air: upright, with one knee drawn up and the sleeves spread a little.</summary>
    private static void Hover(Pose pose, float phase)
    {
        var drift = MathF.Sin(phase * MathF.Tau);
        pose.Offset = new Vector3(0f, 0.04f * drift, 0f);
        pose.Turn("Bip001", 6f);
        Trunk(pose, lean: 4f - 2f * drift);
        // PlaceFoot expects a leg whose ancestors aren't rotated, so with Bip001 turned the legs
        // are given as angles.
        BendLeg(pose, "L", thigh: 10f + 3f * drift, knee: 22f, toes: 45f);
        BendLeg(pose, "R", thigh: -42f + 4f * drift, knee: 84f, toes: 35f);
        foreach (var (side, sign) in Sides)
            Arm(pose, side, swing: 12f - 4f * drift, spread: sign * (30f - 5f * drift), elbow: 28f, wrist: -20f);
    }

    /// <summary>Leans into the flight, with the arms swept back, one leg stretched and the other knee bent.</summary>
    private static void Fly(Pose pose, float phase)
    {
        var drift = MathF.Sin(phase * MathF.Tau);
        pose.Offset = new Vector3(0f, 0.02f * drift, 0f);
        pose.Turn("Bip001", 52f + 2f * drift);
        Trunk(pose, lean: 8f);
        // Replaces the head angle that Trunk has just set, so it must come after that call.
        pose.Turn(Head, -42f);
        BendLeg(pose, "L", thigh: 8f + 3f * drift, knee: 6f, toes: 60f);
        BendLeg(pose, "R", thigh: -38f - 3f * drift, knee: 88f, toes: 50f);
        foreach (var (side, sign) in Sides)
            Arm(pose, side, swing: 14f + 4f * drift, spread: sign * (20f + 3f * drift), elbow: 12f, wrist: -14f);
    }

    /// <summary>A palm strike that is fully out at 45 % of the clip.</summary>
    private static void Attack(Pose pose, float phase)
    {
        // Each product is a window that opens and closes. The wind-up peaks around 0.28 to 0.3,
        // the strike holds from 0.45 to 0.68 and the stance from 0.25 to 0.75. All are 0 at both
        // ends, so the clip starts and ends in the same pose.
        var windUp = Paint.Ramp(0f, 0.28f, phase) * Paint.Ramp(0.44f, 0.3f, phase);
        var strike = Paint.Ramp(0.3f, 0.45f, phase) * Paint.Ramp(1f, 0.68f, phase);
        var stance = Paint.Ramp(0f, 0.25f, phase) * Paint.Ramp(1f, 0.75f, phase);
        pose.Offset = new Vector3(0f, -0.012f - 0.11f * stance, 0.12f * strike - 0.03f * windUp);
        Trunk(pose, lean: 12f * strike, twist: 40f * windUp - 35f * strike, look: 30f * strike - 34f * windUp);
        pose.PlaceFoot(Limb("L", "Foot"), new Footstep(-0.03f));
        // The lift is 0 when the stance is 0 or 1 and peaks at 0.075 halfway, so the foot is
        // raised only while it steps forward or back.
        pose.PlaceFoot(Limb("R", "Foot"), new Footstep(0.03f + 0.36f * stance, 0.3f * stance * (1f - stance)));
        Arm(pose, "R", swing: 45f * windUp - 100f * strike, spread: 5f + 22f * stance, elbow: 16f + 95f * windUp - 12f * strike, wrist: 60f * strike);
        Arm(pose, "L", swing: 45f * strike - 50f * windUp, spread: -5f - 25f * strike, elbow: 16f + 45f * windUp);
    }

    /// <summary>Sits astride with the hips at the figure's origin, which goes onto the mount's seat.</summary>
    private static void Ride(Pose pose, float phase)
    {
        pose.Offset = new Vector3(0f, -0.8f, 0f);
        // Two sways per cycle, in a clip that lasts as long as the deer's trot.
        Trunk(pose, lean: 7f + 1.5f * MathF.Sin(2f * phase * MathF.Tau));
        foreach (var (side, sign) in Sides)
        {
            pose.Turn(Limb(side, "Thigh"), -52f, sign * 14f, sign * 24f);
            pose.Turn(Limb(side, "Calf"), 68f);
            pose.Turn(Limb(side, "Foot"), -5f);
            Arm(pose, side, swing: -37f, spread: -sign * 17f, elbow: 10f);
        }
    }

    private static void Bow(Pose pose, float phase)
    {
        // Standing at a fixed phase keeps the breathing out and sets the legs and hands; the turns
        // below then replace chest, head and arms.
        Stand(pose, 0f);
        // The hands are up by 0.2, when the bow begins, and start to sink at 0.8, when the bow is
        // almost over.
        var hands = Paint.Ramp(0f, 0.2f, phase) * Paint.Ramp(1f, 0.8f, phase);
        var bow = Paint.Ramp(0.2f, 0.42f, phase) * Paint.Ramp(0.85f, 0.6f, phase);
        pose.Turn(Chest, 32f * bow);
        pose.Turn(Head, 10f * bow);
        foreach (var (side, sign) in Sides)
        {
            pose.Turn(Limb(side, "UpperArm"), 3f - 58f * hands, 0f, sign * 5f);
            // The forearm also turns about z, towards the other side, which Arm can't do.
            pose.Turn(Limb(side, "Forearm"), -16f - 22f * hands, 0f, -sign * 62f * hands);
        }
    }

    private static void BendLeg(Pose pose, string side, float thigh, float knee, float toes)
    {
        pose.Turn(Limb(side, "Thigh"), thigh);
        pose.Turn(Limb(side, "Calf"), knee);
        pose.Turn(Limb(side, "Foot"), toes);
    }

    private static void Trunk(Pose pose, float lean, float twist = 0f, float look = 0f)
    {
        pose.Turn(Chest, lean, twist);
        // The head turns back by 0.7 of the lean, so it stays more upright than the chest: a lean
        // of 10 gives -7.
        pose.Turn(Head, -0.7f * lean, look);
    }

    private static void Arm(Pose pose, string side, float swing, float spread, float elbow, float wrist = 0f)
    {
        pose.Turn(Limb(side, "UpperArm"), swing, 0f, spread);
        // A positive x swings a limb back, so elbow and wrist are negated to make positive angles
        // bend forward.
        pose.Turn(Limb(side, "Forearm"), -elbow);
        pose.Turn(Limb(side, "Hand"), -wrist);
    }
}
