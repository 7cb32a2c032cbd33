/*
 * Produces the files for the figures in one folder: first the textures, then the models. Wanderer,
 * Deer and TrainingPost supply the shapes, and FigureFile.Save writes most of them. Only the
 * wanderer and the deer are saved with clips; the robe, tunic, ponytail and hat are saved against
 * the wanderer's skeleton without any.
 */
using static Generator.Paint;

namespace Generator;

/// <summary>Writes the wanderer, the parts that can be swapped in, and the mount.</summary>
public static class FigureFiles
{
    private const float LongHem = 0.4f, ShortHem = 0.6f, WideCuff = 0.1f, NarrowCuff = 0.05f;

    public static void Write(string folder)
    {
        Wanderer.PaintOutfit(folder + "/robe.jpg", cloth: Hex(0xe9f0ea), trim: Hex(0x2a7f86), sash: Hex(0xb8322c));
        Wanderer.PaintOutfit(folder + "/tunic.jpg", cloth: Hex(0xb3352e), trim: Hex(0x2c2430), sash: Hex(0x2c2430));
        Wanderer.PaintFace(folder + "/face.jpg");
        Wanderer.PaintLips(folder + "/lips.jpg");
        Wanderer.PaintHair(folder + "/hair.jpg");
        Deer.PaintCoat(folder + "/deer.jpg");
        PaintSole(folder + "/sole.png");

        // The same face goes into the model and the face animation, so the order of its joints,
        // and thus the bone indices, agrees in both. It must have joints of its own.
        var (robe, face) = (Wanderer.Body("wanderer-robe", LongHem, WideCuff), Wanderer.Face());
        FigureFile.Save(folder + "/wanderer.glb", Wanderer.Skeleton, [robe, face, Wanderer.Ponytail()], Wanderer.Clips());
        FaceAnimationFile.Save(folder + "/face-animation.asset", face.OwnJoints!);
        FigureFile.Save(folder + "/robe.glb", Wanderer.Skeleton, [robe]);
        FigureFile.Save(folder + "/ponytail.glb", Wanderer.Skeleton, [Wanderer.Ponytail()]);
        FigureFile.Save(folder + "/tunic.glb", Wanderer.Skeleton, [Wanderer.Body("wanderer-tunic", ShortHem, NarrowCuff)]);
        FigureFile.Save(folder + "/straw-hat.glb", Wanderer.Skeleton, [Wanderer.StrawHat()]);
        FigureFile.Save(folder + "/deer.glb", Deer.Skeleton, [Deer.Body()], Deer.Clips());
        TrainingPost.Save(folder + "/training-post.glb");
    }

    /// <summary>A footprint's mask: the ball of the foot at the bottom, the heel above it.</summary>
    private static void PaintSole(string path) => ImageFiles.Save(path, 32, 64, (x, y) =>
    {
        // Both distances are 1 on the edge of an ellipse, and the smaller one joins the two
        // shapes. The ball ends at y = 40 and the heel starts at y = 42, which leaves a gap. The
        // mask is solid up to 0.75 and fades out towards 1.
        var ball = float.Hypot((x - 15.5f) / 13f, (y - 21f) / 19f);
        var heel = float.Hypot((x - 15.5f) / 10f, (y - 52f) / 10f);
        return new Color(1f, 1f, 1f, Ramp(1f, 0.75f, MathF.Min(ball, heel)));
    });
}
