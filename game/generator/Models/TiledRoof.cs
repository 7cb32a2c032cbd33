namespace Generator;

/// <summary>
/// A hipped roof of clay tiles whose slopes sag and whose corners sweep up. Its middle is at the origin, the eaves at height 0.
/// </summary>
/// <param name="HalfWidth">Half the length of the front eaves.</param>
/// <param name="HalfDepth">Half the length of the side eaves.</param>
/// <param name="HalfRidge">Half the length of the ridge.</param>
/// <param name="Height">From the eaves to the ridge.</param>
/// <param name="Lift">How far the corners rise above the eaves.</param>
public sealed record TiledRoof(float HalfWidth, float HalfDepth, float HalfRidge, float Height, float Lift)
{
    private const float TileWidth = 0.3f, Thickness = 0.13f;

    /// <summary>The point of the roof above or below a point of the plan.</summary>
    public Vector3 Above(float x, float z)
    {
        var inwards = MathF.Min((HalfWidth - MathF.Abs(x)) / (HalfWidth - HalfRidge), (HalfDepth - MathF.Abs(z)) / HalfDepth);
        inwards = Math.Clamp(inwards, 0f, 1f);
        var corner = MathF.Pow(MathF.Abs(x) / HalfWidth, 5f) * MathF.Pow(MathF.Abs(z) / HalfDepth, 4f);
        var outwards = 1f + 0.045f * corner;
        return new Vector3(x * outwards, Height * (0.42f * inwards + 0.58f * inwards * inwards) + Lift * corner, z * outwards);
    }

    public void Build(Model model)
    {
        for (var turn = 0; turn < 4; turn++)
        {
            var front = turn % 2 == 0;
            model.At(Vector3.Zero, turn * 90f, () => Slope(model, front));
        }

        model.Finish = Finish.RoofTiles;
        model.Tint = Paint.Hex(0xD8D8DC);
        for (var corner = 0; corner < 4; corner++)
            Hip(model, (corner & 1) * 2 - 1, (corner & 2) - 1);
        Ridge(model);
    }

    /// <summary>One of the four sides, its eaves towards the front.</summary>
    private void Slope(Model model, bool front)
    {
        var half = front ? HalfWidth : HalfDepth;
        var depth = front ? HalfDepth : HalfWidth;
        var top = front ? HalfRidge : 0f;

        model.Finish = Finish.RoofTiles;
        model.Tint = Color.White;
        model.Sheet(front ? 16 : 10, 6, (u, v) => Shell(u, v, 0f));
        model.Finish = Finish.Wood;
        model.Tint = Woods.Dark;
        model.Sheet(front ? 16 : 10, 3, (u, v) => Shell(1f - u, v * 0.62f, -Thickness));
        model.Sheet(front ? 16 : 10, 1, (u, v) => Shell(u, 0f, Thickness * (v - 1f)));

        // Rafters, seen from below.
        model.Tint = Woods.Lacquer;
        for (var x = -half + 0.45f; x < half - 0.4f; x += 0.36f)
        {
            var inner = On(x, MathF.Min(Rise(x), 0.55f));
            var outer = On(x, 0.015f);
            var down = new Vector3(0f, -Thickness - 0.04f, 0f);
            model.Beam(outer + down, inner + down, 0.09f, 0.09f);
        }

        // Rounded tiles cover the joints; a disc closes each row.
        model.Finish = Finish.RoofTiles;
        model.Tint = Color.White;
        var rows = (int)(half * 2f / TileWidth);
        for (var row = 0; row < rows; row++)
        {
            var x = (row + 0.5f - rows / 2f) * TileWidth;
            var rise = Rise(x);
            var steps = rise > 0.6f ? 6 : 3;
            model.Sheet(4, steps, (u, v) =>
            {
                var (sin, cos) = MathF.SinCos((u - 0.5f) * MathF.PI);
                return new Corner(On(x, v * rise) + new Vector3(sin * 0.075f, cos * 0.085f - 0.01f, 0f), new Vector2(row * TileWidth + u * TileWidth, v * rise * depth * 1.15f));
            });
            var end = On(x, 0f) + new Vector3(0f, 0.02f, -0.004f);
            model.Begin();
            model.Face(Disc(end, 0), Disc(end, 1), Disc(end, 2), Disc(end, 3), Disc(end, 4), Disc(end, 5), Disc(end, 6), Disc(end, 7));
        }

        // Fraction of the way to the ridge at which a row meets the hip.
        float Rise(float x) => Math.Clamp((half - MathF.Abs(x)) / (half - top), 0.02f, 1f);

        Vector3 On(float x, float up)
        {
            var z = -depth + up * (front ? depth : depth - HalfRidge);
            var point = front ? Above(x, z) : Above(z, x);
            return front ? point : new Vector3(point.Z, point.Y, point.X);
        }

        Corner Shell(float u, float v, float lower)
        {
            var x = (u * 2f - 1f) * (half + (top - half) * v);
            return new Corner(On(x, v) + new Vector3(0f, lower, 0f), new Vector2(x, v * depth * 1.15f + lower));
        }

        static Corner Disc(Vector3 middle, int number)
        {
            var (sin, cos) = MathF.SinCos(number * MathF.Tau / 8f);
            return new Corner(middle + new Vector3(sin * 0.08f, cos * 0.08f, 0f), new Vector2(sin * 0.08f + 0.15f, cos * 0.08f + 0.15f));
        }
    }

    private void Hip(Model model, int right, int back)
    {
        var path = new List<Vector3>();
        for (var i = 0; i <= 8; i++)
        {
            var fraction = i / 8f;
            path.Add(Above(right * (HalfRidge + (HalfWidth - HalfRidge) * fraction), back * HalfDepth * fraction) + new Vector3(0f, 0.10f, 0f));
        }

        var tip = (path[^1] - path[^2]).Normalized();
        path.Add(path[^1] + tip * 0.16f + new Vector3(0f, 0.07f, 0f));
        path.Add(path[^1] + tip * 0.12f + new Vector3(0f, 0.13f, 0f));
        model.Tube(path, 6, fraction => fraction < 0.9f ? 0.13f : 0.13f - (fraction - 0.9f) * 1.05f);
    }

    private void Ridge(Model model)
    {
        var length = HalfRidge + 0.15f;
        model.Sheet(12, 6, (u, v) =>
        {
            var x = (u * 2f - 1f) * length;
            var (z, y) = ((float, float))((int)MathF.Round(v * 6f) switch
            {
                0 => (-0.17, -0.1),
                1 => (-0.17, 0.12),
                2 => (-0.12, 0.14),
                3 => (-0.12, 0.34),
                4 => (0.12, 0.34),
                5 => (0.17, 0.12),
                _ => (0.17, -0.1),
            });
            // The ends sweep up, but the foot stays in the tiles.
            var sweep = y > 0f ? 0.16f * MathF.Pow(MathF.Abs(x) / length, 3f) : 0f;
            return new Corner(new Vector3(x, Height + y + sweep, z), new Vector2(y + z, x));
        });

        // A curling fin at each end.
        for (var side = -1; side <= 1; side += 2)
        {
            var foot = new Vector3(side * length, Height, 0f);
            var fin = Sheets.Curve(4, foot + new Vector3(-side * 0.18f, 0.1f, 0f), foot + new Vector3(side * 0.06f, 0.42f, 0f),
                foot + new Vector3(side * 0.02f, 0.78f, 0f), foot + new Vector3(-side * 0.22f, 0.98f, 0f), foot + new Vector3(-side * 0.34f, 0.86f, 0f));
            model.Tube(fin, 6, fraction => 0.2f * (1f - fraction) + 0.035f);
        }
    }
}
