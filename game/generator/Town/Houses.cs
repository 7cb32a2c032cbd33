/*
 * Builds houses and walled yards from boxes, sheets and tubes added to a Model, in metres with the
 * ground at y = 0. House stacks a plinth and a plaster block, then calls Facade for each storey of
 * each side and Roof on top; Facade places the posts, door and windows. Each side is built as if
 * it were the front and turned into place by model.At. Finish and Tint are settings of the model
 * that the next pieces pick up, so they have to be set before a piece is added.
 */
namespace Generator;

/// <summary>The town's buildings: timber frames with plaster walls, lit lattice windows and swept gable roofs. Their fronts face −z.</summary>
public static class Houses
{
    private const float PlinthHeight = 0.4f, StoreyHeight = 2.8f, BayWidth = 2f, Overhang = 0.9f;

    private static readonly Color Timber = new(0.62f, 0.3f, 0.22f);

    public static Model House(string name, int baysAcross, int baysDeep, int storeys)
    {
        var model = new Model(name);
        // Three bays by two with two storeys give a width of 6, a depth of 4 and a top at 0.4 + 2
        // × 2.8 = 6 metres.
        var (width, depth, top) = (baysAcross * BayWidth, baysDeep * BayWidth, PlinthHeight + storeys * StoreyHeight);
        model.Box(new Vector3(0f, PlinthHeight / 2f, 0f), new Vector3(width + 0.6f, PlinthHeight, depth + 0.6f), 0.04f);
        model.Finish = Finish.Plaster;
        model.Box(new Vector3(0f, (PlinthHeight + top) / 2f, 0f), new Vector3(width, top - PlinthHeight, depth));
        for (var side = 0; side < 4; side++)
        {
            // Front and back are baysAcross wide and lie half the depth from the middle; for the
            // other two sides it is the reverse.
            var (bays, distance) = side % 2 == 0 ? (baysAcross, depth / 2f) : (baysDeep, width / 2f);
            for (var storey = 0; storey < storeys; storey++)
            {
                var (floor, hasDoor) = (new Vector3(0f, PlinthHeight + storey * StoreyHeight, -distance), side == 0 && storey == 0);
                // The outer call turns the side and the inner one moves it out along the turned
                // −z, so one Facade serves all four sides.
                model.At(Vector3.Zero, side * 90f, () => model.At(floor, 0f, () => Facade(model, bays, hasDoor)));
            }
        }
        model.At(new Vector3(0f, top, 0f), 0f, () => Roof(model, width, depth, rise: depth * 0.4f));
        return model;
    }

    /// <summary>Four walls around a square, with a closed gate in the front one.</summary>
    public static Model Yard(float size, float height)
    {
        const float thickness = 0.5f;
        var model = new Model("yard-walls");
        for (var side = 0; side < 4; side++)
        {
            model.At(Vector3.Zero, side * 90f, () =>
            {
                model.Finish = Finish.Plaster;
                model.Box(new Vector3(0f, height / 2f, -size / 2f), new Vector3(size, height, thickness));
                model.Finish = Finish.Granite;
                model.Box(new Vector3(0f, 0.3f, -size / 2f), new Vector3(size, 0.6f, thickness + 0.2f), 0.04f);
                // One pillar at the right end of each wall gives all four corners after the turns.
                // It stands on the ground and rises 0.6 above the wall.
                model.Box(new Vector3(size / 2f, height / 2f + 0.3f, -size / 2f), new Vector3(1.2f, height + 0.6f, 1.2f), 0.06f);
                model.Finish = Finish.RoofTiles;
                model.Box(new Vector3(0f, height + 0.1f, -size / 2f), new Vector3(size, 0.3f, thickness + 0.5f), 0.12f);
            });
        }
        (model.Finish, model.Tint) = (Finish.Wood, Timber);
        // Added once, outside the loop, so only the front wall has it. It is thicker than the wall
        // and its granite foot, so it stands out from both.
        model.Box(new Vector3(0f, 1.5f, -size / 2f), new Vector3(2.6f, 3f, thickness + 0.3f), 0.04f);
        return model;
    }

    private static void Facade(Model model, int bays, bool hasDoor)
    {
        (model.Finish, model.Tint) = (Finish.Wood, Timber);
        model.Box(new Vector3(0f, StoreyHeight - 0.15f, 0f), new Vector3(bays * BayWidth, 0.3f, 0.2f));
        for (var bay = 0; bay < bays; bay++)
        {
            // Three bays start at -3, -1 and 1. Each gets a post at its left edge only; the post
            // at the right end is the first one of the neighbouring side.
            var left = (bay - bays / 2f) * BayWidth;
            model.At(new Vector3(left, 0f, 0f), 0f, () => model.Turned(6, (0.17f, 0f), (0.14f, StoreyHeight)));
            // Whole-number division picks the door's bay: bay 1 of 3, or bay 2 of 4. Sides of one
            // or two bays get at most one window, in bay 0.
            if (hasDoor && bay == bays / 2)
                model.Box(new Vector3(left + BayWidth / 2f, 1.1f, 0f), new Vector3(1.3f, 2.2f, 0.2f));
            else if (bays > 2 || bay == 0)
                model.At(new Vector3(left + BayWidth / 2f, 1.5f, -0.03f), 0f, () => Window(model));
        }
    }

    private static void Window(Model model)
    {
        // Flat slats, since reduced meshes would lose a part of each bar.
        const float half = 0.5f;
        for (var bar = -1; bar <= 1; bar++)
        {
            Slat(new Vector2(bar * half, 0f), new Vector2(0.07f, 2f * half), -0.05f);
            // Lies 1 cm in front of the upright slats, so that the two do not share a plane where
            // they cross.
            Slat(new Vector2(0f, bar * half), new Vector2(2f * half + 0.1f, 0.07f), -0.06f);
        }
        (model.Finish, model.Tint) = (TownFiles.Paper, Color.White);
        // The paper comes after the slats because they set no finish of their own and would take
        // this one.
        model.Sheet(1, 1, (u, v) => new Corner(new Vector3(u - half, v - half, 0f), new Vector2(u, v)));

        void Slat(Vector2 middle, Vector2 size, float z) => model.Sheet(1, 1, (u, v) =>
        {
            var at = middle + size * new Vector2(u - 0.5f, v - 0.5f);
            return new Corner(new Vector3(at, z), at);
        });
    }

    private static void Roof(Model model, float width, float depth, float rise)
    {
        const int rows = 5;
        const float ribSpacing = 0.4f, ribHeight = 0.06f;
        var (length, reach) = (width + 2f * Overhang, depth / 2f + Overhang);
        // Doubling makes the count even, so ribs alternate and both ends are low: a length of 7.8
        // gives 19 ribs and 38 columns.
        var columns = (int)(length / ribSpacing) * 2;
        for (var side = 0; side < 2; side++)
        {
            model.At(Vector3.Zero, side * 180f, () =>
            {
                (model.Finish, model.Crease) = (Finish.RoofTiles, 60f);
                // Rounding turns u back into a whole column despite float error; odd columns are
                // lifted by 6 cm.
                model.Sheet(columns, rows, (u, v) => Slope(u, v, MathF.Round(u * columns) % 2f * ribHeight));
                (model.Finish, model.Tint) = (Finish.Wood, Timber);
                // The underside, 20 cm lower. Running u backwards turns the sheet over so that it
                // faces down; the next two sheets close the gap at the ends.
                model.Sheet(4, rows, (u, v) => Slope(1f - u, v, -0.2f));
                model.Sheet(1, rows, (u, v) => Slope(1f, 1f - v, -0.2f * u));
                model.Sheet(1, rows, (u, v) => Slope(0f, v, -0.2f * u));

                // The gable, below the roof's curve.
                (model.Finish, model.Tint) = (Finish.Plaster, Color.White);
                model.Begin();
                // Each half adds one gable, and the half turn puts the second at the other end.
                // For a house 6 by 4 metres the peak is at 1.44, between the roof's underside at
                // 1.31 and its tiles at 1.51.
                model.Face(Gable(-depth / 2f, 0f), Gable(0f, rise * 0.72f), Gable(depth / 2f, 0f));
            });
        }
        (model.Finish, model.Tint) = (Finish.RoofTiles, new Color(0.75f, 0.75f, 0.75f));
        // Covers the seam where the two halves meet, following the sweep of the ridge through nine
        // points.
        model.Tube([.. Enumerable.Range(0, 9).Select(i => Slope(i / 8f, 1f, 0.05f).Position)], 6, _ => 0.2f);

        // A point of the front half, with v from 0 at the eaves to 1 at the ridge. The square term
        // steepens the roof towards the ridge, and sweep lifts both ends by 0.45 while leaving the
        // middle alone. Texture coordinates are in metres, with 1.2 allowing for the slope being
        // longer than its flat reach.
        Corner Slope(float u, float v, float lift)
        {
            var sweep = 0.45f * MathF.Pow(MathF.Abs(2f * u - 1f), 3f);
            var height = rise * (0.6f * v + 0.4f * v * v) - 0.3f + sweep + lift;
            return new Corner(new Vector3((u - 0.5f) * length, height, (v - 1f) * reach), new Vector2(u * length, v * reach * 1.2f));
        }

        Corner Gable(float z, float y) => new(new Vector3(width / 2f, y * 1.25f, z), new Vector2(z, y));
    }
}
