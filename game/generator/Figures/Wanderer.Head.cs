using static Generator.SkinnedPart;

namespace Generator;

// The face and two kinds of hair.
public static partial class Wanderer
{
    private const float ChinHeight = 1.385f, CrownHeight = 1.685f;

    /// <summary>The face's joints in the order of its skin, each with the radii within which it moves the skin fully and at all.</summary>
    private static readonly (string Name, float Core, float Reach)[] FaceJoints =
    [
        ("Face L Eye", 0.026f, 0.044f), ("Face R Eye", 0.026f, 0.044f), ("Face L Cheek", 0f, 0.06f), ("Face R Cheek", 0f, 0.06f),
        ("Face Nose", 0.006f, 0.026f), ("Face Chin", 0.01f, 0.05f),
    ];

    /// <summary>Weights fall off more slowly sideways, so that a blink takes the corners of the eyes along.</summary>
    private static readonly Vector3 FaceFalloff = new(0.7f, 1f, 0.5f);

    public static SkinnedPart Face()
    {
        // The rings are evenly spaced, so the texture's v is the height.
        float[] radii =
        [
            0.012f, 0.046f, 0.068f, 0.084f, 0.096f, 0.106f, 0.113f, 0.118f, 0.122f, 0.125f, 0.126f,
            0.126f, 0.124f, 0.12f, 0.115f, 0.108f, 0.098f, 0.085f, 0.068f, 0.045f, 0f,
        ];
        var face = new SkinnedPart("Face", "wanderer-face") { OwnJoints = [Skeleton[Head], .. FaceJoints.Select(joint => Skeleton[joint.Name])] };
        face.Loft(Band.Whole, 32, FaceSkin, [.. radii.Select((radius, row) => RingAt(row / (radii.Length - 1f), radius))], WithNose);
        face.RemoveHidden(static position => position is { Z: < -0.02f, Y: > 1.45f });
        return face;

        static Ring RingAt(float fraction, float radius) =>
            new(0, float.Lerp(ChinHeight, CrownHeight, fraction), 0.06f * MathF.Pow(1f - fraction, 5f), radius * 0.95f, radius);

        static Vector3 WithNose(Vector3 point) => point + Vector3.UnitZ * 0.013f * Paint.Ramp(0.03f, 0.005f, Vector3.Distance(point, Skeleton["Face Nose"].Position));
    }

    /// <summary>Hair with a ponytail on a chain of spring bones.</summary>
    public static SkinnedPart Ponytail()
    {
        var hair = Scalp();
        hair.Loft(Strands, 8, ByHeight((1.1f, "Bone074"), (1.31f, "Bone073"), (1.45f, "Bone072"), (1.6f, "Bone071"), (1.68f, Head)),
            [new(0, 1.08f, -0.2f), new(0, 1.17f, -0.205f, 0.024f, 0.018f), new(0, 1.28f, -0.212f, 0.04f, 0.028f), new(0, 1.4f, -0.215f, 0.05f, 0.036f),
                new(0, 1.52f, -0.21f, 0.053f, 0.04f), new(0, 1.62f, -0.192f, 0.046f, 0.04f), new(0, 1.69f, -0.16f, 0.034f, 0.036f), new(0, 1.705f, -0.125f, 0.015f, 0.02f)]);
        hair.Loft(Ribbon, 8, Rigid(Head), [new(0, 1.655f, -0.085f, 0.04f, 0.04f), new(0, 1.68f, -0.115f, 0.036f, 0.036f), new(0, 1.697f, -0.14f, 0.038f, 0.038f)]);
        hair.Loft(Ribbon, 8, Rigid(Head), [new(0, 1.697f, -0.14f, 0.038f, 0.038f), new(0, 1.7f, -0.145f)]);
        return hair;
    }

    public static SkinnedPart StrawHat()
    {
        var hair = Scalp();
        hair.Loft(Straw, 16, Rigid(Head), [new(0, 1.66f, 0, 0.08f, 0.08f), new(0, 1.615f, 0, 0.3f, 0.3f), new(0, 1.627f, 0, 0.303f, 0.303f),
            new(0, 1.69f, 0, 0.16f, 0.16f), new(0, 1.78f, 0)]);
        return hair;
    }

    private static SkinnedPart Scalp()
    {
        var hair = new SkinnedPart("Hair", "wanderer-hair");
        hair.Loft(Strands, 20, Rigid(Head), [new(0, 1.43f, -0.012f, 0.105f, 0.108f), new(0, 1.48f, -0.008f, 0.128f, 0.134f), new(0, 1.54f, -0.005f, 0.137f, 0.144f),
            new(0, 1.6f, -0.004f, 0.131f, 0.139f), new(0, 1.655f, -0.004f, 0.102f, 0.11f), new(0, 1.69f, -0.004f, 0.06f, 0.066f), new(0, 1.705f, -0.004f)], WithHairline);
        foreach (var (_, sign) in Sides)
        {
            hair.Loft(Strands, 5, Rigid(Head), [new(sign * 0.1f, 1.36f, 0.06f), new(sign * 0.112f, 1.45f, 0.06f, 0.011f, 0.017f),
                new(sign * 0.113f, 1.54f, 0.066f, 0.016f, 0.028f), new(sign * 0.085f, 1.62f, 0.07f, 0.018f, 0.03f)]);
        }
        return hair;
    }

    /// <summary>Lifts the front of the scalp to a hairline that is parted in the middle.</summary>
    private static Vector3 WithHairline(Vector3 point)
    {
        var around = MathF.Abs(MathF.Atan2(point.X, point.Z));
        var hairline = float.Lerp(1.615f - 0.075f * around, 1.4f, Paint.Ramp(1.05f, 1.75f, around));
        if (point.Y >= hairline)
            return point;
        var radius = 0.138f - 0.3f * (hairline - point.Y) * Paint.Ramp(0.03f, 0.2f, hairline - point.Y);
        var outward = (point with { Y = 0f }).Normalized();
        return new Vector3(outward.X * radius * 0.95f, hairline, outward.Z * radius - 0.004f);
    }

    private static Influence[] FaceSkin(Vector3 position)
    {
        var near = FaceJoints
            .Select(joint => new Influence(joint.Name, Paint.Ramp(joint.Reach, joint.Core, ((position - Skeleton[joint.Name].Position) * FaceFalloff).Length()))).ToArray();
        return [.. near, new(Head, MathF.Max(1f - near.Sum(influence => influence.Weight), 0f))];
    }
}
