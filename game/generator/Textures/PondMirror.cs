/*
 * Gathers the court's models into one, builds a search tree over its facets and loads the texture
 * of each finish. Save then sends nine rays per pixel from Eye through a cylinder around it; Light
 * finds and shades what a ray hits, and Texel reads the colour there. Light is summed in linear
 * values and turned to sRGB at the end. The textures are read from the folder that the image goes
 * to, so they have to be written first.
 */
using SkiaSharp;

namespace Generator;

/// <summary>
/// Ray-traces what the court's pond mirrors: the court as seen from the middle of the water, on an upright cylinder around it. Where the
/// image is transparent there is sky.
/// </summary>
public static class PondMirror
{
    // The water's material has the same cylinder.
    private const float Radius = 7f, Height = 6.4f;
    private const int Width = 768, Rows = 160, RaysPerSide = 3;

    private static readonly Vector3 Eye = new(5.6f, 0.13f, 3.2f);
    private static readonly Vector3 TowardsSun = Vector3.Transform(-Vector3.UnitZ, Rotations.Euler(21f, 114f, 0f));
    private static readonly Vector3 SunLight = new(3.6f, 1.4f, 0.45f), SkyLight = new(0.16f, 0.15f, 0.32f), WindowLight = new(1.2f, 0.6f, 0.22f);

    public static void Save(string textureFolder)
    {
        var court = Grounds.Surroundings();
        court.Add(Grounds.Garden(), Vector3.Zero);
        court.Add(Gate.Build(), new Vector3(0f, 0f, Grounds.Front));
        court.Add(Distance.Pagoda(), new Vector3(-40f, 0f, 46f));
        var tree = new OcclusionBvh(court.Facets);
        // Holds the finishes present at this point, so models have to be added above; a finish
        // missing here would fail the lookup in Texel.
        var textures = court.Facets.Select(facet => facet.Finish).Distinct().ToDictionary(finish => finish, finish => Load(textureFolder, finish));

        ImageFiles.Save(Path.Combine(textureFolder, "pond-mirror.png"), Width, Rows, (x, y) =>
        {
            var (sum, hits) = (Vector3.Zero, 0);
            for (var ray = 0; ray < RaysPerSide * RaysPerSide; ray++)
            {
                // Rays pass through the middles of a 3 by 3 grid in each pixel. Column 0 looks
                // along +z, and a quarter of the width further on looks along +x.
                var (sin, cos) = MathF.SinCos((x + (ray % RaysPerSide + 0.5f) / RaysPerSide) / Width * MathF.Tau);
                var up = (y + (ray / RaysPerSide + 0.5f) / RaysPerSide) / Rows * Height;
                if (Light(new Vector3(sin * Radius, up, cos * Radius).Normalized()) is not { } light) continue;
                // Capped for each ray, so that one very bright hit does not outweigh its
                // neighbours.
                sum += Vector3.Min(light, Vector3.One);
                hits++;
            }
            // Averages over hits alone, so sky does not darken outlines: 3 hits of 9 keep their
            // full colour at an alpha of 0.33. Without hits the sum is zero, and Max avoids
            // dividing by zero.
            var color = sum / Math.Max(hits, 1);
            return new Color(color.X, color.Y, color.Z).ToSrgb() with { A = (float)hits / (RaysPerSide * RaysPerSide) };
        });

        Vector3? Light(Vector3 direction)
        {
            // Points with an alpha of 0.4 or less do not count as hits, so rays pass through the
            // gaps in cut-out textures.
            if (tree.Nearest(Eye, direction, (facet, point) => Texel(facet, point).A > 0.4f) is not { } hit) return null;
            var point = Eye + direction * hit.Distance;
            var color = Texel(hit.Facet, point).ToLinear();
            if (hit.Facet.Finish == Finish.Glow) return WindowLight;
            var normal = hit.Facet.Area.Normalized();
            // Foliage takes half the sun whichever way its facets face.
            var sun = hit.Facet.Finish == Finish.Foliage ? 0.5f : MathF.Max(Vector3.Dot(normal, TowardsSun), 0f);
            // Starts 2 cm off the surface, so that the facet does not shade itself.
            if (sun > 0f) sun *= tree.Light(point + normal * 0.02f, TowardsSun, 100f);
            return new Vector3(color.R, color.G, color.B) * (SkyLight * (1f + 0.5f * normal.Y) + SunLight * sun);
        }

        Color Texel(in Facet facet, Vector3 point)
        {
            // Barycentric weights, as areas.
            var (a, b, c) = (facet.A, facet.B, facet.C);
            var weights = new Vector3(
                Vector3.Dot(Vector3.Cross(b.Position - point, c.Position - point), facet.Area), Vector3.Dot(Vector3.Cross(c.Position - point, a.Position - point), facet.Area),
                Vector3.Dot(Vector3.Cross(a.Position - point, b.Position - point), facet.Area)) / facet.Area.LengthSquared();
            var uv = (a.Uv * weights.X + b.Uv * weights.Y + c.Uv * weights.Z) / facet.Finish.Metres;
            var texture = textures[facet.Finish];
            // Keeps the fraction of each coordinate, so textures repeat, and flips the vertical
            // one because image rows run down.
            var pixel = texture.GetPixel((int)((uv.X - MathF.Floor(uv.X)) * (texture.Width - 1)), (int)((1f - uv.Y + MathF.Floor(uv.Y)) * (texture.Height - 1)));
            return new Color(pixel.Red / 255f, pixel.Green / 255f, pixel.Blue / 255f, pixel.Alpha / 255f) * a.Tint;
        }
    }

    private static SKBitmap Load(string folder, Finish finish)
    {
        var name = finish == Finish.Glow ? "lantern-paper" : finish.Name;
        // Single throws unless exactly one file has this name, whatever its extension. The dot
        // keeps "wood" from matching "wood-normal.jpg".
        return SKBitmap.Decode(Directory.GetFiles(folder, name + ".*").Single());
    }
}
