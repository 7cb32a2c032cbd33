/*
 * Builds models of plastered walls on granite: a straight piece, one with a round opening and a
 * free post. Plain and Moon add their parts in the same order, base, faces, pier and coping, with
 * the stone ring and sill of the opening in between for Moon. Finish and Tint are state of the
 * model that the shapes added next take on, so each helper sets its finish before it draws. Equal
 * sides are drawn from one shape, turned about the upright axis by Model.At.
 */
namespace Generator;

/// <summary>Pieces of the wall around the court, 3.5 metres long and centred; a pier at the left end hides the joint.</summary>
public static class Walls
{
    /// <summary>
    /// Length has to stay 14 times the tile spacing in Coping, or the rows of tiles lose their
    /// rhythm where two pieces join.
    /// </summary>
    private const float Length = 3.5f, Height = 2.7f, HalfThickness = 0.2f, Foot = 0.35f;
    private const float MoonRadius = 1.12f, MoonHeight = 1.32f;

    /// <param name="shift">Shows the plaster's stains and holes at another place, in metres.</param>
    public static Model Plain(string name, float shift)
    {
        var model = new Model(name);
        Base(model, -Length / 2f, Length / 2f);
        Faces(model, (u, v) => new Vector2((u - 0.5f) * Length, Foot + v * (Height - Foot)), 4, 4, shift);
        Pier(model);
        Coping(model);
        return model;
    }

    /// <summary>The piece with a round doorway.</summary>
    public static Model Moon()
    {
        var model = new Model("moon-gate");
        const float opening = 0.72f;
        // At the height of Foot the stone ring covers 0.56 to 0.79 metres from the middle, so
        // blocks that stop at 0.72 end inside the ring and not in the doorway.
        Base(model, -Length / 2f, -opening);
        Base(model, opening, Length / 2f);

        // From the ring outwards to the edges of the wall.
        Faces(model, (u, v) =>
        {
            var (sin, cos) = MathF.SinCos(u * MathF.Tau);
            var ring = new Vector2(-sin * MoonRadius, MoonHeight - cos * MoonRadius);
            // The ray ends at the nearer of the wall's side and its top or bottom: straight down
            // after 1.22, at height 0.1, and straight up after 1.38, at height 2.7. The lower
            // limit of 1e-4 keeps rays along an axis from dividing by zero.
            var reach = MathF.Min(Length / 2f / MathF.Max(1e-4f, MathF.Abs(sin)), (cos > 0f ? MoonHeight - 0.1f : Height - MoonHeight) / MathF.Max(1e-4f, MathF.Abs(cos)));
            var edge = new Vector2(-sin * reach, MoonHeight - cos * reach);
            return Vector2.Lerp(ring, edge, v);
        }, 40, 2);

        model.Finish = Finish.Granite;
        // The outline of the ring's stone is left open at the back; its ends at 0.19 lie 0.01
        // behind the plaster at 0.2, so the gap is hidden. The copy to an array is needed because
        // a lambda cannot capture a span.
        ReadOnlySpan<(float Out, float Across)> profile = [(0.13f, 0.19f), (0.13f, 0.25f), (0f, 0.25f), (0f, -0.25f), (0.13f, -0.25f), (0.13f, -0.19f)];
        var points = profile.ToArray();
        model.Sheet(points.Length - 1, 40, (u, v) =>
        {
            var (away, across) = points[(int)MathF.Round(u * (points.Length - 1))];
            // The remainder sends row 40 back to angle 0, so the ring closes on exactly the same
            // positions, while the texture coordinate below keeps v and runs on without a jump.
            var (sin, cos) = MathF.SinCos(MathF.Round(v * 40f) % 40f * MathF.Tau / 40f);
            return new Corner(new Vector3(sin * (MoonRadius + away), MoonHeight - cos * (MoonRadius + away), across), new Vector2(away + across, v * MathF.Tau * MoonRadius));
        });
        // The sill's top at 0.22 just covers the lowest point of the ring's inside, at 0.2.
        model.Box(new Vector3(0f, 0.08f, 0f), new Vector3(opening * 2f + 0.1f, 0.28f, 0.6f), 0.02f);
        Pier(model);
        Coping(model);
        return model;
    }

    /// <summary>A post where two walls meet.</summary>
    public static Model Corner()
    {
        var model = new Model("wall-corner") { Finish = Finish.Granite };
        model.Box(new Vector3(0f, Foot / 2f, 0f), new Vector3(0.84f, Foot + 0.1f, 0.84f), 0.02f);
        model.Finish = Finish.Plaster;
        for (var side = 0; side < 4; side++)
            model.At(Vector3.Zero, side * 90f, () => model.Sheet(1, 4, (u, v) => Plastered(new Vector3((u - 0.5f) * 0.74f, Foot + v * (3.1f - Foot), -0.37f))));
        model.Finish = Finish.RoofTiles;
        // With four sides, 0.74 is the distance to a corner, so the eaves lie about 0.52 from the
        // middle and overhang the post's 0.37.
        model.At(new Vector3(0f, 3.06f, 0f), 45f, () => model.Turned(4, (0f, 0f), (0.74f, 0f), (0.78f, 0.09f), (0.42f, 0.22f), (0.14f, 0.44f)));
        model.Finish = Finish.Granite;
        model.At(Matrix4.Translation(new Vector3(0f, 3.46f, 0f)), () => model.Turned(8, (0.13f, 0f), (0.14f, 0.05f), (0.09f, 0.08f), (0.14f, 0.17f), (0.11f, 0.26f), (0f, 0.34f)));
        return model;
    }

    private static void Base(Model model, float from, float to)
    {
        model.Finish = Finish.Granite;
        // The top comes out at exactly Foot, where the plaster of a plain piece starts, and the
        // bottom 0.1 below the ground.
        model.Box(new Vector3((from + to) / 2f, Foot / 2f - 0.05f, 0f), new Vector3(to - from, Foot + 0.1f, HalfThickness * 2f + 0.1f), 0.02f);
    }

    /// <summary>Both plastered sides; a point of a side is given by its distance to the right of the middle and its height.</summary>
    private static void Faces(Model model, Func<float, float, Vector2> at, int columns, int rows, float shift = 0f)
    {
        model.Finish = Finish.Plaster;
        // The second side is the first one turned by 180 degrees, so the outline must be the same
        // left and right of the middle. The lambda shares the loop's variable and relies on At
        // running it at once.
        for (var side = 0; side < 2; side++)
            model.At(Vector3.Zero, side * 180f, () => model.Sheet(columns, rows, (u, v) =>
            {
                var point = at(u, v);
                return Plastered(new Vector3(point.X, point.Y, -HalfThickness), shift + side * 1.3f);
            }));
    }

    /// <summary>The texture runs once along the wall and once up.</summary>
    private static Corner Plastered(Vector3 at, float shift = 0f) => new(at, new Vector2(at.X / Length * 3f + shift, at.Y / 2.9f * 3f));

    private static void Pier(Model model)
    {
        model.Finish = Finish.Granite;
        model.Box(new Vector3(-Length / 2f, Foot / 2f, 0f), new Vector3(0.46f, Foot + 0.06f, 0.66f), 0.02f);
        model.Finish = Finish.Plaster;
        for (var side = 0; side < 4; side++)
        {
            // Even sides face across the wall and odd ones along it; each distance is half the
            // other pair's width, so the four sheets meet in a post of 0.36 by 0.56.
            var (width, away) = side % 2 == 0 ? (0.36f, 0.28f) : (0.56f, 0.18f);
            model.At(new Vector3(-Length / 2f, 0f, 0f), side * 90f, () => model.Sheet(1, 3, (u, v) =>
                Plastered(new Vector3((u - 0.5f) * width, Foot + v * (Height - Foot), -away), 0.4f + side * 0.5f)));
        }
    }

    private static void Coping(Model model)
    {
        const float half = 0.5f, rise = 0.4f, spacing = 0.25f;
        model.Finish = Finish.Wood;
        model.Tint = Woods.Black;
        model.Box(new Vector3(0f, Height + 0.02f, 0f), new Vector3(Length, 0.1f, 0.62f));
        model.Finish = Finish.RoofTiles;
        // Without this the black of the beam would carry over to the tiles.
        model.Tint = Color.White;
        for (var side = 0; side < 2; side++)
            model.At(new Vector3(0f, Height + 0.08f, 0f), side * 180f, () =>
            {
                model.Sheet(1, 2, (u, v) => Slope((u - 0.5f) * Length, v, 0f));
                // Running x the other way turns the sheet over, so that it faces down as the
                // underside of the roof.
                model.Sheet(1, 1, (u, v) => Slope((0.5f - u) * Length, v, -0.05f));
                model.Sheet(1, 1, (u, v) => Slope((u - 0.5f) * Length, 0f, 0.05f * (v - 1f)));
                for (var row = 0; row < 14; row++)
                {
                    // The 14 rows run from -1.625 to 1.625, which leaves half a spacing at each
                    // end for the next piece to continue.
                    var x = (row - 6.5f) * spacing;
                    model.Sheet(3, 2, (u, v) =>
                    {
                        var (sin, cos) = MathF.SinCos((u - 0.5f) * MathF.PI);
                        // The half round sinks 0.005 into the slope at its edges, so no gap shows
                        // beneath it.
                        var corner = Slope(x + sin * 0.062f, v, cos * 0.075f - 0.005f);
                        corner.Uv = new Vector2(row * 0.3f + u * 0.3f, v * 0.6f);
                        return corner;
                    });
                    var end = Slope(x, 0f, 0.01f).Position - new Vector3(0f, 0f, 0.003f);
                    model.Begin();
                    model.Face(Disc(end, 0), Disc(end, 1), Disc(end, 2), Disc(end, 3), Disc(end, 4), Disc(end, 5));
                }
            });
        model.Sheet(1, 6, (u, v) =>
        {
            // The arc reaches 144 degrees to each side of the top, and its open ends dip just
            // under the slopes.
            var (sin, cos) = MathF.SinCos((v - 0.5f) * MathF.PI * 1.6f);
            return new Corner(new Vector3((u - 0.5f) * Length, Height + 0.08f + rise + 0.02f + cos * 0.12f, sin * 0.11f), new Vector2(v * 0.3f, u * Length));
        });

        // The roof sags a little: halfway up it is at 0.175, where a straight slope would be at
        // 0.2.
        static Corner Slope(float x, float up, float above) => new(
            new Vector3(x, rise * (0.75f * up + 0.25f * up * up) + above, -half * (1f - up)), new Vector2(x, up * 0.6f + above));

        static Corner Disc(Vector3 middle, int number)
        {
            var (sin, cos) = MathF.SinCos(number * MathF.Tau / 6f);
            return new Corner(middle + new Vector3(sin * 0.068f, cos * 0.068f, 0f), new Vector2(sin * 0.07f + 0.15f, cos * 0.07f + 0.15f));
        }
    }
}
