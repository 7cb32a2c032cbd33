using static Generator.SkinnedPart;

namespace Generator;

/// <summary>The player's figure: a wanderer in a robe, 1.7 m tall, who faces +z.</summary>
public static partial class Wanderer
{
    private const string Pelvis = "Bip001 Pelvis", Spine = "Bip001 Spine", Chest = "Bip001 Spine1", Neck = "Bip001 Neck", Head = "Bip001 Head", Train = "Train";
    private const int BodyBands = 7;

    private static readonly (string Letter, float Sign)[] Sides = [("L", -1f), ("R", 1f)];

    private static readonly Band Torso = new(0, BodyBands), Skirt = new(1, BodyBands), Sleeve = new(2, BodyBands), Leg = new(3, BodyBands),
        Skin = new(4, BodyBands), Sash = new(5, BodyBands), Sword = new(6, BodyBands), Strands = new(0, 3), Ribbon = new(1, 3), Straw = new(2, 3);

    public static Skeleton Skeleton { get; } = MakeSkeleton();

    private static string Limb(string side, string name) => $"Bip001 {side} {name}";

    private static Skeleton MakeSkeleton()
    {
        var skeleton = new Skeleton();
        skeleton.Add("Bip001", null, new(0f, 0.88f, 0f));
        skeleton.AddChain("Bip001", (Pelvis, new(0f, 0.88f, 0f)), (Spine, new(0f, 0.92f, 0f)), (Chest, new(0f, 1.04f, 0f)), (Neck, new(0f, 1.33f, 0f)), (Head, new(0f, 1.41f, 0f)));
        skeleton.Add(Train, Spine, new(0f, 0.87f, 0f));
        foreach (var (side, sign) in Sides)
        {
            // The colliders of spring bones expect a thigh to run along its -x axis.
            skeleton.Add(Limb(side, "Thigh"), Spine, new(sign * 0.08f, 0.87f, 0f), Rotations.Euler(0f, 0f, 90f));
            skeleton.AddChain(Limb(side, "Thigh"), (Limb(side, "Calf"), new(sign * 0.08f, 0.47f, 0f)), (Limb(side, "Foot"), new(sign * 0.08f, 0.08f, 0f)));
            skeleton.AddChain(Chest, (Limb(side, "UpperArm"), new(sign * 0.17f, 1.28f, 0f)), (Limb(side, "Forearm"), new(sign * 0.215f, 1.05f, 0f)),
                (Limb(side, "Hand"), new(sign * 0.25f, 0.84f, 0f)));
            skeleton.Add($"Face {side} Cheek", Head, new(sign * 0.08f, 1.455f, 0.075f));
            skeleton.Add($"Face {side} Eye", Head, new(sign * 0.052f, 1.515f, 0.11f));
        }
        skeleton.Add("Face Chin", Head, new(0f, 1.395f, 0.08f));
        skeleton.Add("Face Nose", Head, new(0f, 1.475f, 0.125f));
        skeleton.AddChain(Head, ("Bone071", new(0f, 1.66f, -0.16f)), ("Bone072", new(0f, 1.52f, -0.21f)), ("Bone073", new(0f, 1.38f, -0.215f)),
            ("Bone074", new(0f, 1.24f, -0.21f)), ("Bone075", new(0f, 1.1f, -0.2f)));
        return skeleton;
    }

    /// <param name="hem">The height at which the robe ends.</param>
    /// <param name="cuff">The radius of the sleeves at the wrist.</param>
    public static SkinnedPart Body(string material, float hem, float cuff)
    {
        var body = new SkinnedPart("Body", material);
        var trunk = ByHeight((0.97f, Spine), (1.12f, Chest));
        body.Loft(Torso, 14, trunk, [new(0, 0.98f, 0, 0.115f, 0.088f), new(0, 1.08f, 0, 0.12f, 0.094f), new(0, 1.18f, 0.005f, 0.138f, 0.106f),
            new(0, 1.25f, 0, 0.146f, 0.098f), new(0, 1.3f, -0.003f, 0.128f, 0.08f), new(0, 1.335f, -0.005f, 0.088f, 0.064f), new(0, 1.37f, -0.005f, 0.048f, 0.048f)]);
        body.Loft(Sash, 12, trunk, [new(0, 0.955f, 0, 0.136f, 0.108f), new(0, 1.01f, 0, 0.127f, 0.102f), new(0, 1.07f, 0, 0.126f, 0.1f)]);
        var skirt = Enumerable.Range(0, 5).Select(row => float.Lerp(hem, 0.98f, row / 4f))
            .Select(y => new Ring(0, y, 0, 0.12f + 0.17f * MathF.Sqrt(0.98f - y), 0.094f + 0.14f * MathF.Sqrt(0.98f - y)));
        body.Loft(Skirt, 14, SkirtSkin, [.. skirt], linedRows: 2);
        foreach (var (side, sign) in Sides)
            AddLimbs(body, side, sign, cuff);
        body.Loft(Skin, 8, ByHeight((1.34f, Neck), (1.42f, Head)), [new(0, 1.34f, -0.003f, 0.04f, 0.04f), new(0, 1.44f, 0, 0.04f, 0.04f)]);
        (float At, float Radius)[] sword = [(0f, 0f), (0.04f, 0.021f), (0.72f, 0.024f), (0.725f, 0.05f), (0.75f, 0.05f), (0.755f, 0.014f), (0.93f, 0.014f), (0.96f, 0.024f), (0.98f, 0f)];
        body.Loft(Sword, 6, Rigid(Chest), [.. sword.Select(ring => new Ring(0.5f * ring.At - 0.25f, 0.8f + 0.74f * ring.At, 0.06f * ring.At - 0.175f, ring.Radius, ring.Radius * 0.6f))]);
        return body;
    }

    private static void AddLimbs(SkinnedPart body, string side, float sign, float cuff)
    {
        var (x, hand, foot) = (sign * 0.08f, Limb(side, "Hand"), Limb(side, "Foot"));
        body.Loft(Sleeve, 10, ByHeight((1f, Limb(side, "Forearm")), (1.1f, Limb(side, "UpperArm")), (1.27f, Limb(side, "UpperArm")), (1.36f, Chest)),
            [new(sign * 0.225f, 1f, 0, 0.03f, 0.03f), new(sign * 0.248f, 0.862f, 0.035f - cuff * 0.6f, cuff * 0.7f, cuff),
                new(sign * 0.236f, 0.93f, 0.025f - cuff * 0.45f, cuff * 0.66f, cuff * 0.92f),
                new(sign * 0.215f, 1.05f, -0.005f, 0.054f, 0.062f), new(sign * 0.195f, 1.16f, 0, 0.052f, 0.057f), new(sign * 0.178f, 1.235f, 0, 0.053f, 0.06f),
                new(sign * 0.163f, 1.285f, 0, 0.048f, 0.056f), new(sign * 0.141f, 1.316f, -0.002f, 0.034f, 0.043f), new(sign * 0.112f, 1.332f, -0.004f)]);
        AddHand(body, sign, hand, Limb(side, "Forearm"));
        body.Loft(Leg, 8, ByHeight((0.06f, foot), (0.13f, Limb(side, "Calf")), (0.42f, Limb(side, "Calf")), (0.53f, Limb(side, "Thigh"))),
            [new(x, 0.05f, 0, 0.04f, 0.046f), new(x, 0.14f, 0, 0.038f, 0.042f), new(x, 0.33f, -0.004f, 0.052f, 0.056f), new(x, 0.37f, 0.006f, 0.054f, 0.056f),
                new(x * 1.2f, 0.47f, 0, 0.046f, 0.046f), new(x * 1.2f, 0.62f, 0, 0.042f, 0.042f), new(x * 0.8f, 0.84f, 0, 0.05f, 0.055f)]);
        body.Loft(Sword, 6, Rigid(foot), [new(x, 0.036f, -0.058f), new(x, 0.044f, -0.03f, 0.046f, 0.046f), new(x, 0.04f, 0.06f, 0.048f, 0.04f),
            new(x, 0.028f, 0.125f, 0.038f, 0.027f), new(x, 0.04f, 0.165f)]);
    }

    /// <summary>The palm faces the thigh, with the thumb in front and the fingers a little bent.</summary>
    private static void AddHand(SkinnedPart body, float sign, string hand, string forearm)
    {
        body.Loft(Skin, 6, ByHeight((0.84f, hand), (0.88f, forearm)), [new(sign * 0.256f, 0.77f, 0.004f), new(sign * 0.256f, 0.772f, 0.004f, 0.01f, 0.03f),
            new(sign * 0.256f, 0.8f, 0.004f, 0.015f, 0.035f), new(sign * 0.253f, 0.832f, 0.004f, 0.016f, 0.031f), new(sign * 0.25f, 0.856f, 0, 0.016f, 0.021f), new(sign * 0.225f, 1f, 0, 0.024f, 0.028f)]);
        for (var finger = 0; finger < 4; finger++)
        {
            var (z, length) = (0.0285f - 0.0165f * finger, 0.066f - 0.007f * MathF.Abs(finger - 1.2f));
            body.Loft(Skin, 4, Rigid(hand), [new(sign * 0.246f, 0.776f - length, z), new(sign * 0.252f, 0.776f - 0.55f * length, z, 0.0075f, 0.008f),
                new(sign * 0.256f, 0.785f, z * 0.9f, 0.0085f, 0.0085f)]);
        }
        body.Loft(Skin, 4, Rigid(hand), [new(sign * 0.243f, 0.762f, 0.05f), new(sign * 0.246f, 0.787f, 0.046f, 0.0085f, 0.009f), new(sign * 0.252f, 0.828f, 0.022f, 0.01f, 0.012f)]);
    }

    /// <summary>In front the skirt follows the nearer thigh, the more the lower it hangs. The back hangs by itself.</summary>
    private static Influence[] SkirtSkin(Vector3 position)
    {
        var follow = 0.92f * Paint.Ramp(0.98f, 0.66f, position.Y);
        var back = follow * Paint.Ramp(0.06f, -0.1f, position.Z);
        var right = Paint.Ramp(-0.06f, 0.06f, position.X);
        return [new(Spine, 1f - follow), new(Train, back), new(Limb("L", "Thigh"), (follow - back) * (1f - right)), new(Limb("R", "Thigh"), (follow - back) * right)];
    }
}
