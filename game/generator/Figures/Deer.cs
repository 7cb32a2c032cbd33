/*
 * Makes the stag's skinned mesh, skeleton, coat texture and two looping clips. The joint names tie
 * them together: MakeSkeleton adds the joints, Body binds the mesh to them, and Stand and Run turn
 * them. The mesh and the texture share five bands. The table Legs feeds the mesh, the skeleton and
 * both clips, so a change to a leg reaches all of them. The hooves are at y = 0, and the head
 * points along positive z.
 */
using static Generator.Paint;
using static Generator.SkinnedPart;

namespace Generator;

/// <summary>The mount: a white stag with a saddle cloth. Its joint "Seat" carries the rider.</summary>
public static class Deer
{
    /// <summary>
    /// At speed 6 a cycle of 0.5 s covers 3 units. The clip "Run" takes its length from here, so
    /// the two can't drift apart.
    /// </summary>
    public static readonly Gait Trot = new(Speed: 6f, Seconds: 0.5f, Stance: 0.24f, Lift: 0.26f);

    /// <summary>
    /// The index is the place of the band's painter in PaintCoat, and the count has to equal the
    /// number of painters. Shank, for example, is 2 of 5: the third painter fills it, from 0.4 to
    /// 0.6 of the texture's height.
    /// </summary>
    private static readonly Band Flank = new(0, 5), Fur = new(1, 5), Shank = new(2, 5), Muzzle = new(3, 5), Antler = new(4, 5);

    /// <summary>Diagonal legs move together.</summary>
    private static readonly (string Name, float X, float Z, float Phase)[] Legs =
        [("Front L", -0.12f, 0.42f, 0f), ("Front R", 0.12f, 0.42f, 0.5f), ("Hind L", -0.13f, -0.45f, 0.5f), ("Hind R", 0.13f, -0.45f, 0f)];

    /// <summary>
    /// Static initialisers run in the order of the text, so this has to stay below Legs, which
    /// MakeSkeleton reads.
    /// </summary>
    public static Skeleton Skeleton { get; } = MakeSkeleton();

    public static Clip[] Clips() => [new("Stand", 3f, Stand), new("Run", Trot.Seconds, Run)];

    public static SkinnedPart Body()
    {
        var body = new SkinnedPart("Body", "deer");
        body.Loft(Flank, 12, Rigid("Trunk"), [new(0, 1.04f, -0.7f), new(0, 1.02f, -0.64f, 0.14f, 0.15f), new(0, 1f, -0.46f, 0.215f, 0.225f),
            new(0, 0.99f, -0.24f, 0.205f, 0.205f), new(0, 0.97f, 0f, 0.21f, 0.22f), new(0, 0.97f, 0.24f, 0.21f, 0.24f), new(0, 0.99f, 0.44f, 0.195f, 0.245f),
            new(0, 1.01f, 0.6f, 0.13f, 0.18f), new(0, 1.02f, 0.66f)]);
        // The neck begins inside the trunk and ends inside the head, so that no gap shows where
        // the separate lofts meet.
        body.Loft(Fur, 8, ByHeight((1.05f, "Trunk"), (1.25f, "Neck"), (1.58f, "Head")),
            [new(0, 1f, 0.44f, 0.15f, 0.19f), new(0, 1.2f, 0.59f, 0.115f, 0.145f), new(0, 1.4f, 0.69f, 0.082f, 0.1f), new(0, 1.6f, 0.75f, 0.068f, 0.08f)]);
        body.Loft(Muzzle, 10, Rigid("Head"), [new(0, 1.62f, 0.66f), new(0, 1.62f, 0.7f, 0.07f, 0.07f), new(0, 1.615f, 0.79f, 0.088f, 0.092f),
            new(0, 1.585f, 0.89f, 0.06f, 0.066f), new(0, 1.555f, 0.99f, 0.04f, 0.043f), new(0, 1.548f, 1.03f)]);
        body.Loft(Fur, 5, Rigid("Tail"), [new(0, 1.1f, -0.62f, 0.03f, 0.03f), new(0, 1.17f, -0.73f, 0.05f, 0.035f), new(0, 1.21f, -0.84f)]);
        foreach (var (name, x, z, _) in Legs)
        {
            // The shank and the upper leg are each named at two heights, which leaves the stretch
            // between to that joint alone. The skin therefore bends only near the joints, such as
            // the knee at 0.5.
            body.Loft(Shank, 7, ByHeight((0.07f, name + " Hoof"), (0.14f, name + " Shank"), (0.45f, name + " Shank"), (0.56f, name), (0.85f, name), (1.1f, "Trunk")),
                [new(x, 0f, z + 0.015f, 0.036f, 0.048f), new(x, 0.07f, z, 0.028f, 0.032f), new(x, 0.3f, z, 0.023f, 0.027f), new(x, 0.5f, z, 0.036f, 0.042f),
                    new(x, 0.68f, z, 0.05f, 0.07f), new(x, 0.88f, z, 0.08f, 0.135f), new(x * 0.8f, 1.08f, z, 0.06f, 0.12f)]);
        }
        // Once for each side, with x mirrored by the sign: an ear, the antler's main beam, and two
        // tines that start about halfway along the beam's first two sections.
        foreach (var sign in new[] { -1f, 1f })
        {
            Spike(body, Fur, 0.036f, sign, new(0.06f, 1.66f, 0.72f), new(0.13f, 1.72f, 0.7f), new(0.2f, 1.76f, 0.69f));
            Spike(body, Antler, 0.017f, sign, new(0.04f, 1.68f, 0.77f), new(0.1f, 1.84f, 0.73f), new(0.2f, 1.97f, 0.66f), new(0.22f, 2.14f, 0.66f));
            Spike(body, Antler, 0.012f, sign, new(0.07f, 1.77f, 0.75f), new(0.09f, 1.83f, 0.83f), new(0.1f, 1.92f, 0.87f));
            Spike(body, Antler, 0.012f, sign, new(0.15f, 1.9f, 0.7f), new(0.14f, 1.99f, 0.76f), new(0.13f, 2.08f, 0.78f));
        }
        return body;
    }

    /// <summary>On the trunk and the head, u is 0 on top and 0.5 underneath.</summary>
    public static void PaintCoat(string path)
    {
        var (white, shade, gold, dark) = (Hex(0xf2ece0), Hex(0xcdb99c), Hex(0xd9ad55), Hex(0x2b2226));
        // Each of the five bands gets 128 of the 640 rows.
        Band.Paint(path, 256, 640,
            (u, v) =>
            {
                // Folds u so that both flanks are painted alike and the colours meet where u wraps
                // around.
                var side = MathF.Min(u, 1f - u);
                var (_, border) = Noise.Cell(new Vector2(u, v), 13, 5);
                var coat = shade.Lit(0.92f).Blend(white, MathF.Max(Ramp(0.22f, 0.42f, border), Ramp(0.3f, 0.42f, side)));
                // How far a point lies outside the saddle cloth, negative within it. The cloth
                // reaches down to 0.3 on each side and 0.17 from the middle along the body. At u =
                // 0.1 and v = 0.5 this is max(-0.2, -0.136) = -0.136, deep in the red; the gold
                // border lies between about 0 and -0.02.
                var outside = MathF.Max(side - 0.3f, 0.8f * (MathF.Abs(v - 0.5f) - 0.17f));
                return coat.Blend(gold, Ramp(0.006f, -0.006f, outside)).Blend(Hex(0xa62c2a), Ramp(-0.018f, -0.028f, outside));
            },
            (_, v) => shade.Lit(0.92f).Blend(white, Ramp(0.05f, 0.9f, v)),
            (_, v) => dark.Blend(shade.Blend(white, Ramp(0.2f, 0.7f, v)), Ramp(0.13f, 0.17f, v)),
            (u, v) => white.Blend(dark, MathF.Max(Ramp(0.82f, 0.86f, v), Ramp(1.1f, 0.9f, float.Hypot((MathF.Min(u, 1f - u) - 0.19f) / 0.03f, (v - 0.5f) / 0.045f)))),
            (_, v) => gold.Lit(0.75f + 0.3f * v));
    }

    /// <summary>
    /// The last ring has no radius, so the spike ends in a point. The second radius is capped at
    /// 0.017, which makes the ears flat and leaves the thinner antlers round.
    /// </summary>
    private static void Spike(SkinnedPart body, Band band, float radius, float sign, params Vector3[] path) => body.Loft(band, 5, Rigid("Head"),
        [.. path.Select((point, i) => new Ring(sign * point.X, point.Y, point.Z, i == path.Length - 1 ? 0f : radius, i == path.Length - 1 ? 0f : MathF.Min(radius, 0.017f)))]);

    private static Skeleton MakeSkeleton()
    {
        // Positions are measured from the model's origin and not from the parent: Seat, at 1.19,
        // is 0.19 above Trunk.
        var skeleton = new Skeleton();
        skeleton.Add("Trunk", null, new(0f, 1f, 0f));
        skeleton.Add("Seat", "Trunk", new(0f, 1.19f, -0.12f));
        skeleton.Add("Tail", "Trunk", new(0f, 1.1f, -0.62f));
        skeleton.AddChain("Trunk", ("Neck", new(0f, 1.1f, 0.5f)), ("Head", new(0f, 1.58f, 0.75f)));
        foreach (var (name, x, z, _) in Legs)
            skeleton.AddChain("Trunk", (name, new(x, 0.98f, z)), (name + " Shank", new(x, 0.5f, z)), (name + " Hoof", new(x, 0.07f, z)));
        return skeleton;
    }

    private static void Stand(Pose pose, float phase)
    {
        // Whole numbers of waves in the phase make the end of the clip meet its start; the tail
        // swings three times in it.
        var sway = MathF.Sin(phase * MathF.Tau);
        // Keeps the trunk 0.016 to 0.024 below its rest height. The legs are straight at rest, so
        // this gives them room to bend.
        pose.Offset = new Vector3(0f, 0.004f * sway - 0.02f, 0f);
        pose.Turn("Neck", 2f * sway);
        pose.Turn("Head", 0f, 10f * MathF.Cos(phase * MathF.Tau));
        pose.Turn("Tail", 0f, 14f * MathF.Sin(3f * phase * MathF.Tau));
        foreach (var (name, x, z, _) in Legs)
            pose.PlaceFoot(name + " Hoof", new Footstep(0.3f * x), MathF.Sign(z));
    }

    private static void Run(Pose pose, float phase)
    {
        // Two waves in a cycle, one for each diagonal pair of legs. The trunk is lowest, at -0.1,
        // at phases 0 and 0.5, which are the offsets of the two pairs, and highest, at -0.05,
        // halfway between.
        var sink = MathF.Cos(2f * MathF.Tau * phase);
        pose.Offset = new Vector3(0f, -0.075f - 0.025f * sink, 0f);
        pose.Turn("Neck", 14f + 3f * sink);
        pose.Turn("Head", -12f);
        pose.Turn("Tail", 12f * sink);
        foreach (var (name, _, z, offset) in Legs)
            pose.PlaceFoot(name + " Hoof", Trot.At(phase + offset), MathF.Sign(z));
    }
}
