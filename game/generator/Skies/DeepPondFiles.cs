/*
 * Builds the meshes of a pond and the land around it, smooths and saves them, and paints a looping
 * set of caustics images. Basin and surface take their outline from Grounds.PondOutline and are
 * modelled around the origin. WithHole works on a floor in the court's coordinates instead: Reach
 * measures how far a corner lies from the pond's middle, and OutOfHole pushes the inner ones
 * outwards. The caller smooths and saves that floor itself.
 */
namespace Generator;

/// <summary>The weather stop's pond, which is deep enough to dive into: its basin, its surface, a bubble and the frames of its caustics.</summary>
public static class DeepPondFiles
{
    private const float Depth = 2f;
    private const float BankTop = 0.17f;
    private const int CausticsFrames = 16;
    private const int CausticsSize = 96;

    // The hole's edge, relative to the water's, lies under the bank.
    private const float HoleScale = 1.12f;

    // Where the court's scene has its pond.
    private static readonly Vector3 Center = new(5.6f, 0f, 3.2f);
    /// <summary>
    /// Basin and surface know nothing of this turn or the centre, so both must agree with where the
    /// scene places the pond, or the hole misses it.
    /// </summary>
    private static readonly Quaternion Turn = Rotations.Euler(0f, 20f, 0f);

    public static void Write(string folder)
    {
        var bank = new Model("pond-bank");
        Grounds.PondBank(bank);
        var surface = new Model("pond-surface") { Finish = Finish.Water };
        surface.Sheet(28, 2, (u, v) => Flat(Grounds.PondOutline(u) * (1f - v), 0f));
        var bubble = new Model("bubble") { Finish = Finish.Hills, Crease = 80f };
        // Half a circle of radius 0.5 from the bottom pole to the top, in steps of 30 degrees:
        // ring 0 is at height -0.5, ring 3 has the full radius at height 0.
        bubble.Turned(10, [.. Enumerable.Range(0, 7).Select(ring => (0.5f * MathF.Sin(ring * MathF.PI / 6f), -0.5f * MathF.Cos(ring * MathF.PI / 6f)))]);
        foreach (var model in new[] { bank, surface, bubble, Basin(), OpenLand() })
        {
            model.Smooth();
            model.Save(folder);
        }
        for (var frame = 0; frame < CausticsFrames; frame++)
        {
            // The last frame stops one step short of a full turn, so the loop runs on into the
            // first without showing a picture twice.
            var phase = frame * MathF.Tau / CausticsFrames;
            ImageFiles.Save(Path.Combine(folder, $"caustics-{frame + 1}.jpg"), CausticsSize, CausticsSize, (x, y) => Caustics(new Vector2(x, y) / CausticsSize, phase));
        }
    }

    /// <summary>A floor whose corners over the pond are moved out under its bank, without the faces that lay wholly inside.</summary>
    public static Model WithHole(string name, Model floor)
    {
        var cut = new Model(name);
        foreach (var shape in floor.Facets.GroupBy(facet => facet.Shape))
        {
            cut.Begin();
            // One corner on or beyond the edge is enough to keep a face; its inner corners are
            // then pulled out to the edge.
            foreach (var facet in shape.Where(facet => facet.Corners.Any(corner => Reach(corner.Position) >= HoleScale)))
            {
                cut.Finish = facet.Finish;
                cut.Face([.. facet.Corners.Select(OutOfHole)]);
            }
        }
        return cut;
    }

    private static Corner OutOfHole(Corner corner)
    {
        var reach = Reach(corner.Position);
        if (reach >= HoleScale)
            return corner;
        // The outline depends only on the direction, so scaling along the line from the centre
        // lands exactly on the edge: a reach of 0.56 doubles the distance. The height stays, and
        // Flat lays the texture anew at the new place.
        var moved = Center + (corner.Position - Center) * (HoleScale / reach);
        return Flat(new Vector2(moved.X, moved.Z), corner.Position.Y);
    }

    /// <summary>0 in the pond's middle, 1 at the water's edge.</summary>
    private static float Reach(Vector3 position)
    {
        var local = Vector3.Transform(position - Center, Quaternion.Inverse(Turn));
        var at = new Vector2(local.X, local.Z);
        // Dividing by the pond's size before taking the angle matches the outline's own fraction,
        // which has to start towards negative z and grow towards positive x. Atan2 yields
        // fractions from -0.5 to 0.5, so PondOutline must take negative ones.
        return at.Length() / Grounds.PondOutline(MathF.Atan2(at.X / Grounds.PondSize.X, -at.Y / Grounds.PondSize.Y) / MathF.Tau).Length();
    }

    /// <summary>The land without the part that runs under the court and through the pond.</summary>
    private static Model OpenLand()
    {
        var land = new Model("open-land") { Crease = 80f };
        foreach (var facet in Countryside.Land().Facets)
        {
            land.Finish = facet.Finish;
            // Faces that reach even one corner out of the square stay whole, so the land has no
            // gap at its border.
            if (!facet.Corners.All(corner => corner.Position is { X: > -13f and < 13f, Z: > -13f and < 13f }))
                land.Face(facet.Corners);
        }
        return land;
    }

    private static Model Basin()
    {
        var basin = new Model("pond-basin") { Finish = Finish.Granite, Crease = 120f, Tint = Paint.Hex(0xB4BCA4) };
        // The wall narrows from 0.98 of the outline to 0.78 and sinks from 0.17 to -1.83, just
        // where the floor below begins. The bulge fades to nothing at both ends, so the rim and
        // that seam stay closed.
        basin.Sheet(42, 6, (u, v) =>
        {
            var bulge = 0.2f * (Noise.Fractal(new Vector2(u, v * 0.2f), 14, 2, 5) - 0.5f) * MathF.Sin(v * MathF.PI);
            var at = Grounds.PondOutline(u) * (0.98f - 0.2f * v * v + bulge);
            var height = BankTop - v * Depth;
            return new Corner(new Vector3(at.X, height, at.Y), new Vector2(u * 18f, height));
        });
        (basin.Finish, basin.Tint) = (Finish.Pebbles, Color.White);
        basin.Sheet(42, 3, (u, v) => Flat(Grounds.PondOutline(u) * 0.78f * (1f - v), BankTop - Depth - 0.2f * v));

        // The fixed seed gives the same stones on every run; one more or one fewer draw in the
        // loop changes all that follow.
        var random = new Random(5);
        for (var i = 0; i < 9; i++)
        {
            // Each stone keeps to its own ninth of the way round, at 0.4 to 0.7 of the outline and
            // so within the floor's 0.78. Its foot at -1.95 lies a little below the floor there.
            var at = Grounds.PondOutline((i + random.NextSingle()) / 9f) * (0.4f + 0.3f * random.NextSingle());
            var foot = new Vector3(at.X, BankTop - Depth - 0.12f, at.Y);
            (basin.Finish, basin.Tint) = (Finish.Granite, Paint.Hex(0xC8CCB8));
            Stones.Add(basin, foot, new Vector3(1f, 0.5f + 0.9f * random.NextSingle(), 0.8f) * (0.5f + 0.6f * random.NextSingle()), 60 + i, 9, 3);
        }
        return basin;
    }

    private static Corner Flat(Vector2 at, float height) => new(new Vector3(at.X, height, at.Y), at);

    /// <summary>The borders of Voronoi cells, warped by waves that repeat with the phase.</summary>
    private static Color Caustics(Vector2 at, float phase)
    {
        // Whole numbers of waves across the picture make its opposite edges meet.
        var angle = at * MathF.Tau;
        var warp = new Vector2(MathF.Sin(2f * angle.Y + phase) + 0.5f * MathF.Sin(5f * angle.Y - phase), MathF.Cos(3f * angle.X + phase) + 0.5f * MathF.Sin(4f * angle.X - phase));
        // Brightness is 1 on a border and falls off fast, to about 0.41 at a Border of 0.1.
        var light = MathF.Exp(-9f * Noise.Cell(at + 0.025f * warp, 5, 3).Border);
        return new Color(light, light, light);
    }
}
