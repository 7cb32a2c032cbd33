/*
 * Paints the sky's pictures texel by texel from functions of position. Write pairs each file with
 * its function, mostly through the local Save, which passes texel centres from 0 to 1; the volume
 * and the panorama take raw texel numbers. Billows is the shared building block of the clouds: it
 * wraps its cells, so patterns made from it repeat without a seam. Random values come from cell or
 * texel numbers with a fixed last argument per use, so no state is kept between texels.
 */
namespace Generator;

/// <summary>The tiling textures of clouds, stars and rain, a painted sky, the Milky Way, a moon and a cartoon cloud.</summary>
public static class SkyTextures
{
    private const int VolumeSize = 32;
    private const int PanoramaWidth = 1536;

    public static void Write(string folder)
    {
        SaveWithSlopes("cloud-shape", 512, CloudShape, relief: 0.07f, spread: 3f / 512f);
        SaveWithSlopes("cloud-detail", 256, CloudDetail, relief: 0.035f, spread: 1.5f / 256f);
        Save("stars.png", 512, Star);
        Save("rain.png", 256, at => Grey(Rain(at)));
        Save("moon.jpg", 128, at => Grey(0.85f + 0.18f * Noise.Fractal(at, 4, 4, 31)));
        Save("painted-sky.jpg", 768, PaintedSky);
        ImageFiles.Save(Path.Combine(folder, "milky-way.jpg"), PanoramaWidth, PanoramaWidth / 2, MilkyWay);
        Save("toon-cloud.png", 256, ToonCloud);
        ImageFiles.Save(Path.Combine(folder, "cloud-volume.png"), VolumeSize, VolumeSize * VolumeSize, (x, y) =>
        {
            // The volume's slices are stacked downwards in one tall picture: row 70 is row 6 of
            // slice 2.
            var at = new Vector3(x, y % VolumeSize, y / VolumeSize) / VolumeSize;
            return Grey(0.05f + 0.7f * Billows(at, 3) + 0.3f * Billows(at, 7));
        });

        void Save(string name, int size, Func<Vector2, Color> color) =>
            ImageFiles.Save(Path.Combine(folder, name), size, size, (x, y) => color(new Vector2(x + 0.5f, y + 0.5f) / size));

        void SaveWithSlopes(string name, int size, Func<Vector2, float> density, float relief, float spread)
        {
            Save(name + ".jpg", size, at => Grey(density(at)));
            Save(name + "-normal.jpg", size, at => new Color(Slope(at, Vector2.UnitX), Slope(at, Vector2.UnitY), 1f));

            // Compares the density on both sides of the point, so 0.5 is level and a rise along
            // the axis gives less. Near an edge it samples beyond 0 to 1, which is why the density
            // has to tile.
            float Slope(Vector2 at, Vector2 axis) => 0.5f + relief * (density(at - axis * spread) - density(at + axis * spread)) / (2f * spread);
        }
    }

    private static Color Grey(float value) => new(value, value, value);

    private static float CloudShape(Vector2 at) =>
        0.26f + 0.36f * Noise.Fractal(at, 4, 3, 11) + 0.3f * Billows(new Vector3(at, 0f), 9) + 0.16f * Billows(new Vector3(at, 0f), 21) + 0.04f * Noise.Fractal(at, 40, 2, 12);

    private static float CloudDetail(Vector2 at) => 0.25f + 0.5f * Billows(new Vector3(at, 0f), 10) + 0.25f * Noise.Fractal(at, 12, 4, 13);

    /// <summary>Inverted, tiling Worley noise: round bumps from 0 to 1.</summary>
    private static float Billows(Vector3 at, int cells)
    {
        at *= cells;
        var cell = Vector3.Round(at, MidpointRounding.ToNegativeInfinity);
        // Starting at 1 keeps the result from going below 0. Points in cells further off than the
        // direct neighbours are at least that far away, so 27 cells are enough.
        var nearest = 1f;
        for (var i = 0; i < 27; i++)
        {
            var neighbour = cell + new Vector3(i % 3 - 1, i / 3 % 3 - 1, i / 9 - 1);
            // Y and z are packed into one number, as Random takes two coordinates and a third one
            // that picks the value. Only the lookup is wrapped; the point itself stays beside the
            // unwrapped cell, so distances hold across the edge.
            var (x, y) = (Wrap(neighbour.X), Wrap(neighbour.Y) + cells * Wrap(neighbour.Z));
            var point = neighbour + new Vector3(Noise.Random(x, y, 1), Noise.Random(x, y, 2), Noise.Random(x, y, 3));
            nearest = MathF.Min(nearest, Vector3.Distance(point, at));
        }

        return 1f - nearest;

        // The remainder of a negative number is negative in C#, hence the second step: with 3
        // cells, -1 becomes 2.
        int Wrap(float index) => ((int)index % cells + cells) % cells;
    }

    private static Color Star(Vector2 at)
    {
        const int cells = 32;
        at *= cells;
        var (x, y) = ((int)at.X, (int)at.Y);
        // A star keeps 0.15 away from its cell's sides, where its glow has dropped to about a
        // hundred-thousandth, so looking at one cell per texel leaves no cut edges.
        var center = new Vector2(x + 0.15f + 0.7f * Noise.Random(x, y, 21), y + 0.15f + 0.7f * Noise.Random(x, y, 22));
        // The sixth power makes bright stars rare: a draw of 0.5 gives a peak of 0.025, a draw of
        // 1 gives 1.6.
        var brightness = MathF.Pow(Noise.Random(x, y, 23), 6f) * 1.6f * MathF.Exp(-Vector2.DistanceSquared(at, center) * 500f);
        return (Color.Lerp(new Color(0.7f, 0.8f, 1f), new Color(1f, 0.9f, 0.75f), Noise.Random(x, y, 24)) * brightness).ToSrgb() with { A = 1f };
    }

    // A band of haze along the equator, with dust lanes. Stars thin out towards the poles, where a panorama's texels crowd.
    private static Color MilkyWay(int x, int y)
    {
        // The picture is half as high as wide, so doubling y makes both coordinates run from 0 to
        // 1; latitude then goes from -90 to 90 degrees.
        var at = new Vector2(x, y * 2f) / PanoramaWidth;
        var latitude = (at.Y - 0.5f) * MathF.PI;
        var band = MathF.Exp(-latitude * latitude * 45f) * Maths.Clamp01(0.55f + 0.7f * Noise.Fractal(at, 24, 12, 5, 61));
        var haze = Color.Lerp(new Color(0.03f, 0.04f, 0.1f), new Color(0.14f, 0.11f, 0.15f), band) * band;
        // The chance per texel is 0.05 in the densest haze on the equator and 0.01 outside it,
        // before the cosine lowers it.
        var isStar = Noise.Random(x, y, 62) < (0.01f + 0.04f * band) * MathF.Cos(latitude);
        var star = isStar ? 0.03f + MathF.Pow(Noise.Random(x, y, 63), 8f) : 0f;
        return (haze + new Color(0.85f, 0.9f, 1f) * star).ToSrgb() with { A = 1f };
    }

    // Every column of texels has at most one streak, which fades towards its top.
    private static float Rain(Vector2 at)
    {
        var column = (int)(at.X * 256f);
        // The remainder wraps a streak around the picture's edge, so it tiles upwards. Streaks
        // take 0.07 to 0.16 of the height, and along runs from 0 to 1 within one.
        var along = (at.Y + Noise.Random(column, 0, 41)) % 1f / (0.07f + 0.09f * Noise.Random(column, 0, 42));
        return along < 1f ? MathF.Min(along * 6f, 1f) * (1f - along) * (0.3f + 0.7f * Noise.Random(column, 0, 43)) : 0f;
    }

    private static Color PaintedSky(Vector2 at)
    {
        // The horizon is at 0; the deep blue is reached at about 0.38 of the height.
        var sky = Color.Lerp(Paint.Hex(0xDCE8EC), Paint.Hex(0x4A86C8), MathF.Min(MathF.Sqrt(at.Y * 2.6f), 1f));
        var wisps = Noise.Fractal(at + new Vector2(0f, 0.012f * Noise.Fractal(at, 6, 4, 52)), 6, 30, 5, 51);
        sky = Color.Lerp(sky, Color.White, Maths.Clamp01(wisps * 0.9f) * Maths.Clamp01(1.4f - at.Y * 2.5f));

        // A bank of cumulus on the horizon, lit from the upper left.
        var bank = CumulusBank(at);
        // Compares the bank here with a point slightly up and to the left. On an even stretch the
        // step up alone adds 0.168, slopes facing that way get more, and the depth inside the bank
        // darkens it.
        var light = Maths.Clamp01(0.6f + (bank - CumulusBank(at + new Vector2(-0.004f, 0.006f))) * 28f - bank * 1.6f);
        return Color.Lerp(sky, Color.Lerp(Paint.Hex(0xA4B8D8), Paint.Hex(0xFFFAF0), light), Maths.Clamp01(bank * 160f));
    }

    /// <summary>
    /// Positive inside the bank, negative in the open sky above it, and close to the height left to
    /// the top edge.
    /// </summary>
    private static float CumulusBank(Vector2 at)
    {
        var point = new Vector3(at, 0f);
        return 0.1f + 0.12f * Noise.Smooth(at with { Y = 0f }, 7, 53) + 0.085f * Billows(point, 16) + 0.035f * Billows(point, 41) + 0.012f * Billows(point, 97) - at.Y;
    }

    // Overlapping discs with a flat base; the texture is shown twice as wide as high.
    private static Color ToonCloud(Vector2 at)
    {
        // Each puff is a centre and a radius, in a space 2 wide and 1 high. Order matters: a later
        // puff covers the shade of an earlier one.
        ReadOnlySpan<Vector3> puffs = [new(0.9f, 0.52f, 0.4f), new(1.3f, 0.42f, 0.3f), new(0.52f, 0.34f, 0.26f), new(1.62f, 0.27f, 0.19f), new(0.25f, 0.22f, 0.14f), new(1.02f, 0.25f, 0.24f)];
        var point = at with { X = at.X * 2f };
        var (inside, shade) = (0f, 0f);
        foreach (var puff in puffs)
        {
            var center = new Vector2(puff.X, puff.Y);
            var depth = puff.Z - Vector2.Distance(point, center);
            inside = MathF.Max(inside, depth);
            if (depth > 0f) shade = 1.4f - Vector2.Distance(point, center + new Vector2(-0.2f, 0.35f) * puff.Z) / puff.Z;
        }

        // Red carries the shade and green the depth inside the cloud, cut to 0 or less below a
        // height of 0.12 for the flat base.
        return new Color(shade, MathF.Min(inside, (at.Y - 0.12f) * 2f) * 2.4f, 0f);
    }
}
