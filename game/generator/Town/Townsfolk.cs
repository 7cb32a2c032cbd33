/*
 * Models a robed walker and paints the textures for it. Walker stacks turned profiles for robe,
 * head and hat, adds two sleeves, and assigns each part to one of four bands of a shared texture.
 * PaintOutfit fills these bands, so one model can wear any of the outfits.
 */
using static Generator.Paint;

namespace Generator;

/// <summary>The people of the town: figures in long robes and straw hats, with their hands in their sleeves.</summary>
public static class Townsfolk
{
    /// <summary>
    /// The numbers must match the order of the four painters that PaintOutfit passes to Band.Paint.
    /// </summary>
    private static readonly Band Robe = new(0, 4), Sleeve = new(1, 4), Head = new(2, 4), Straw = new(3, 4);

    public static Model Walker(string name, int sides)
    {
        var model = new Model(name) { Finish = new Finish("town-cloth"), Crease = 80f };
        // The band applies to the shapes added after it, so it is set before each part.
        model.Band = Robe;
        model.Turned(sides, (0.33f, 0.03f), (0.25f, 0.55f), (0.185f, 1.02f), (0.205f, 1.22f), (0.17f, 1.35f), (0.05f, 1.44f));
        model.Band = Sleeve;
        // The sign mirrors the sleeve. Both end 0.02 from the middle and in front of the body,
        // where the hands would meet.
        foreach (var side in (ReadOnlySpan<float>)[-1f, 1f])
            model.Tube([new(side * 0.08f, 1.36f, -0.02f), new(side * 0.21f, 1.26f, 0f), new(side * 0.25f, 1.08f, 0.08f), new(side * 0.02f, 1.06f, 0.27f)], sides / 2, along => 0.05f + 0.06f * along);
        model.Band = Head;
        // The neck starts at 1.42, below the robe's top at 1.44, so no gap shows.
        model.Turned(sides, (0.045f, 1.42f), (0.095f, 1.49f), (0.115f, 1.58f), (0.105f, 1.7f));
        model.Band = Straw;
        // The profile starts and ends at radius 0, which closes the hat from below as well.
        model.Turned(sides, (0f, 1.71f), (0.34f, 1.66f), (0f, 1.86f));
        return model;
    }

    public static void PaintOutfit(string path, Color cloth, Color trim, bool hasBeard) => Band.Paint(path, 256, 512,
        (u, v) => Wanderer.Hem(u, v, Wanderer.Folds(cloth, u, 11f, 0.1f), trim, 0.1f).Blend(trim, Ramp(0.035f, 0.02f, MathF.Abs(v - 0.6f)))
            .Blend(trim, Ramp(0.03f, 0.02f, MathF.Abs(u - 0.5f - 0.3f * (v - 0.75f))) * Ramp(0.6f, 0.62f, v)),
        (u, v) => Wanderer.Folds(cloth.Lit(0.92f), u, 4f, 0.08f).Blend(trim, Ramp(0.86f, 0.88f, v)),
        (u, v) =>
        {
            // The face takes up more of this small head than of the hero's.
            var face = Wanderer.FaceColor(0.5f + (u - 0.5f) * 0.85f, 0.06f + 0.8f * v);
            var (aside, hair) = (MathF.Abs(u - 0.5f), Hex(0x2a2230));
            // The product needs both ramps, so the beard stays low on the face and near its
            // middle.
            var beard = hasBeard ? Ramp(0.27f, 0.2f, v + 0.4f * aside) * Ramp(0.16f, 0.12f, aside) : 0f;
            return face.Blend(hair, MathF.Max(beard, Ramp(0.24f, 0.26f, aside + 0.05f * v)));
        },
        (u, v) => Wanderer.Folds(Hex(0xd8b878), u, 40f, 0.08f).Lit(v < 0.5f ? 0.7f : 0.95f + 0.1f * MathF.Sin(v * 90f)));
}
