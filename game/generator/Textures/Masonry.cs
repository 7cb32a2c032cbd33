/*
 * Paints three tiling surfaces by giving Surface a function from a point of the unit square to a
 * colour and a height in metres. Paving and Pebbles find the piece under the point and shade by
 * the distance to its border, while RoofTiles shades by the place within a row. Each piece also
 * gets a number from 0 to 1 that varies its look. Noise and pieces wrap at the edges of the
 * square, so the textures repeat only while the counts of cells and pieces stay whole.
 */
namespace Generator;

/// <summary>Surfaces laid from pieces: paving, roof tiles, pebbles.</summary>
public static class Masonry
{
    /// <summary>Worn slabs in courses, with moss in the joints; 4 metres.</summary>
    public static Surface Paving()
    {
        const float metres = 4f;
        const int courses = 7, slabs = 5;
        return new Surface(1024, metres, at =>
        {
            var warp = new Vector2(Noise.Fractal(at, 12, 3, 1), Noise.Fractal(at, 12, 3, 2)) * 0.0022f;
            var (id, border) = Slab(at + warp, courses, slabs, metres);
            // Widens the joints unevenly: where this noise is 0, a point 5 mm inside its slab is
            // left with 1 mm, below the 2 mm at which stone begins to show.
            border -= 0.004f * (1f + Noise.Fractal(at, 48, 2, 3));

            var grain = Noise.Fractal(at, 90, 3, 4);
            var stain = Noise.Fractal(at, 5, 4, 5);
            // Only slabs numbered above 0.85 crack, along the borders of coarse cells. Nine cells
            // span 4 metres, so 0.026 of a cell is about 12 mm.
            var crack = id > 0.85f ? Paint.Ramp(0.026f, 0.006f, Noise.Cell(at + warp * 6f, 9, 6).Border) : 0f;
            var stone = Paint.Ramp(0.002f, 0.014f, border) * (1f - 0.8f * crack);
            var edge = Paint.Ramp(0.06f, 0.012f, border);

            // Hashing the slab's number again gives a tint that does not follow its brightness,
            // which comes from id itself.
            var color = Paint.Hex(0x7E7F82).Blend(Paint.Hex(0x93897B), Noise.Random((int)(id * 4096f), 1, 7))
                .Lit(0.86f + 0.3f * id + 0.10f * grain + 0.14f * stain)
                .Blend(Paint.Hex(0x5F6650), 0.35f * Paint.Ramp(0.1f, 0.9f, stain + edge * 0.5f));
            var joint = Paint.Hex(0x3B382F).Blend(Paint.Hex(0x4E5B2F), Paint.Ramp(-0.1f, 0.4f, Noise.Fractal(at, 10, 3, 8)))
                .Lit(1f + 0.35f * grain);
            var height = stone * (0.010f + 0.004f * id - 0.003f * edge) + 0.0014f * grain + 0.0025f * stain * stone;
            return new Texel(joint.Blend(color, stone), height);
        }).Weather(0.012f, 0.05f);
    }

    /// <summary>Grey clay, in rows of overlapping pieces 0.3 metres wide and long; 1.2 metres. Up is up the roof.</summary>
    public static Surface RoofTiles()
    {
        const int pieces = 4;
        return new Surface(512, 1.2f, at =>
        {
            var row = (int)(at.Y * pieces);
            var along = at.Y * pieces - row;
            var id = Noise.Random((int)(at.X * pieces), row, 11);
            var grain = Noise.Fractal(at, 40, 3, 12);
            var lichen = Paint.Ramp(0.35f, 0.7f, Noise.Fractal(at, 9, 4, 13)) * 0.7f;
            var lip = Paint.Ramp(0.1f, 0.02f, along);
            var color = Paint.Hex(0x555D62).Blend(Paint.Hex(0x6B625A), id * 0.7f)
                .Lit(0.85f + 0.3f * id + 0.12f * grain + 0.15f * lip)
                .Blend(Paint.Hex(0x7C8467), lichen)
                .Lit(1f - 0.55f * Paint.Ramp(0.93f, 1f, along));
            // Height falls from 18 mm at a tile's lower end to 0 at its upper end, so each row
            // starts with a step over the one below.
            return new Texel(color, (1f - along) * 0.018f + 0.001f * grain + lichen * 0.001f);
        });
    }

    /// <summary>Rounded river pebbles; 1 metre.</summary>
    public static Surface Pebbles() => new Surface(512, 1f, at =>
    {
        var warp = new Vector2(Noise.Smooth(at, 14, 21), Noise.Smooth(at, 14, 22)) * 0.012f;
        var (id, border) = Noise.Cell(at + warp, 17, 23);
        // The root makes a dome, steep at the rim and flat on top: a border of 0.1 gives 0.51, and
        // from 0.385 on it is 1.
        var round = MathF.Sqrt(Math.Clamp(border * 2.6f, 0f, 1f));
        var grain = Noise.Fractal(at, 60, 2, 24);
        var color = Paint.Hex(0x8D8B86).Blend(Paint.Hex(0x6B6F77), Noise.Random((int)(id * 4096f), 1, 25))
            .Blend(Paint.Hex(0xA3937C), 0.6f * Paint.Ramp(0.7f, 0.9f, id))
            .Lit((0.75f + 0.4f * id + 0.08f * grain) * (0.3f + 0.7f * round));
        return new Texel(color, round * 0.016f + id * 0.004f + grain * 0.0004f);
    });

    /// <summary>The slab under a point, in courses of equal height whose joints are staggered; its border is in metres.</summary>
    private static (float Id, float Border) Slab(Vector2 at, int courses, int slabs, float metres)
    {
        // The warp can push a point just outside the square; adding 1 before the remainder brings
        // -0.01 back to 0.99.
        var y = (at.Y + 1f) % 1f * courses;
        var course = (int)y;
        var x = (at.X + 1f) % 1f * slabs - Noise.Random(course, 0, 31);
        var slab = (int)MathF.Floor(x);
        // Joints stray up to 0.225 from whole numbers, so rounding down can miss by one: with
        // Joint(2) at 2.2, x = 2.1 belongs to slab 1.
        if (x < Joint(slab)) slab--;
        else if (x >= Joint(slab + 1)) slab++;
        var across = MathF.Min(x - Joint(slab), Joint(slab + 1) - x) / slabs;
        var up = MathF.Min(y - course, course + 1 - y) / courses;
        // The stagger can make slab negative; wrapping it gives both halves of a slab cut by the
        // texture's edge the same number.
        return (Noise.Random((slab + slabs) % slabs, course, 33), MathF.Min(across, up) * metres);

        float Joint(int number) => number + 0.45f * (Noise.Random((number + slabs) % slabs, course, 32) - 0.5f);
    }
}
