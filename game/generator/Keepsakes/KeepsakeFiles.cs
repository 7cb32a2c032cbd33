/*
 * Draws or builds each asset in turn and saves it into one folder, from still images through the
 * film to two models. The film needs ffmpeg, and a failure there stops the method before the
 * models are saved.
 */
namespace Generator;

/// <summary>The artwork and the film on the showcase pages of the tour's UI stop.</summary>
public static class KeepsakeFiles
{
    public static void Write(string folder)
    {
        ImageFiles.Save(Path.Combine(folder, "foil.png"), Gilding.Foil(400, 200));
        ImageFiles.Save(Path.Combine(folder, "repair.png"), Gilding.RepairMedal(160));
        ImageFiles.Save(Path.Combine(folder, "rosette.png"), Gilding.RosetteQuarter(96));
        ImageFiles.Save(Path.Combine(folder, "glow.png"), 64, 64, (x, y) => Fade(1f - new Vector2(x - 31.5f, y - 31.5f).Length() / 32f));
        // The band moves half a pixel per row, from x = 24 at the top to 39.5 at the bottom, and
        // fades out 12 pixels to either side.
        ImageFiles.Save(Path.Combine(folder, "sheen.png"), 64, 32, (x, y) => Fade(1f - MathF.Abs(x - 24f - y / 2f) / 12f));
        ImageFiles.Save(Path.Combine(folder, "lake.jpg"), LanternFilm.Draw(0f));
        LanternFilm.Save(Path.Combine(folder, "lanterns.mp4"));
        Dais.Build().Save(folder);
        UnitSquare().Save(folder);
    }

    /// <summary>From the origin to (1, 1), facing −z.</summary>
    private static Model UnitSquare()
    {
        var model = new Model("square");
        // Positions double as texture coordinates, so an image covers the square exactly once. The
        // order of the corners decides which way the face points.
        Vector2[] corners = [Vector2.Zero, Vector2.UnitY, Vector2.One, Vector2.UnitX];
        model.Face([.. corners.Select(corner => new Corner(new Vector3(corner, 0f), corner))]);
        model.Smooth();
        return model;
    }

    private static Color Fade(float strength) => new(1f, 1f, 1f, Paint.Ramp(0f, 1f, strength));
}
