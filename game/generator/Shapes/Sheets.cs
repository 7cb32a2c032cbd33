namespace Generator;

/// <summary>Bent surfaces: sheets, turned pieces, tubes, and the cards that leaves are painted on.</summary>
public static class Sheets
{
    /// <summary>A grid of faces; seen from the front, the first fraction runs to the right and the second up.</summary>
    public static void Sheet(this Model model, int columns, int rows, Func<float, float, Corner> corner)
    {
        model.Begin();
        var corners = new Corner[columns + 1, rows + 1];
        for (var i = 0; i <= columns; i++)
            for (var j = 0; j <= rows; j++)
                corners[i, j] = corner((float)i / columns, (float)j / rows);
        for (var i = 0; i < columns; i++)
            for (var j = 0; j < rows; j++)
            {
                // The shorter diagonal keeps bent sheets smooth.
                if (Vector3.Distance(corners[i, j].Position, corners[i + 1, j + 1].Position) <= Vector3.Distance(corners[i + 1, j].Position, corners[i, j + 1].Position))
                    model.Face(corners[i, j], corners[i, j + 1], corners[i + 1, j + 1], corners[i + 1, j]);
                else
                    model.Face(corners[i + 1, j], corners[i, j], corners[i, j + 1], corners[i + 1, j + 1]);
            }
    }

    /// <summary>A surface of revolution around the y axis; the profile gives radius and height from below to above.</summary>
    public static void Turned(this Model model, int sides, params ReadOnlySpan<(float Radius, float Height)> profile)
    {
        var points = profile.ToArray();
        var lengths = new float[points.Length];
        for (var i = 1; i < points.Length; i++)
            lengths[i] = lengths[i - 1] + Vector2.Distance(new(points[i].Radius, points[i].Height), new(points[i - 1].Radius, points[i - 1].Height));
        var girth = MathF.Tau * points.Max(p => p.Radius);
        model.Sheet(sides, points.Length - 1, (u, v) =>
        {
            var i = (int)MathF.Round(v * (points.Length - 1));
            var (sin, cos) = MathF.SinCos((int)MathF.Round(u * sides) % sides * MathF.Tau / sides);
            return new Corner(new Vector3(points[i].Radius * sin, points[i].Height, -points[i].Radius * cos), model.Uv(u, lengths[i], girth, lengths[^1]));
        });
    }

    /// <summary>A tube along a path, open at its ends; the radius depends on the fraction of the way.</summary>
    public static void Tube(this Model model, IReadOnlyList<Vector3> path, int sides, Func<float, float> radius)
    {
        var frames = Frames(path);
        var lengths = new float[path.Count];
        for (var i = 1; i < path.Count; i++) lengths[i] = lengths[i - 1] + Vector3.Distance(path[i], path[i - 1]);
        var girth = MathF.Tau * radius(0.3f);
        model.Sheet(sides, path.Count - 1, (u, v) =>
        {
            var i = (int)MathF.Round(v * (path.Count - 1));
            var (sin, cos) = MathF.SinCos((int)MathF.Round(u * sides) % sides * MathF.Tau / sides);
            var (right, back) = frames[i];
            return new Corner(path[i] + (right * sin - back * cos) * radius(lengths[i] / lengths[^1]), model.Uv(u, lengths[i], girth, lengths[^1]));
        });
    }

    /// <summary>A smooth line through points, with some steps between each two.</summary>
    public static List<Vector3> Curve(int steps, params ReadOnlySpan<Vector3> through)
    {
        var line = new List<Vector3> { through[0] };
        for (var i = 0; i + 1 < through.Length; i++)
        {
            var (a, b, c, d) = (through[Math.Max(0, i - 1)], through[i], through[i + 1], through[Math.Min(through.Length - 1, i + 2)]);
            for (var step = 1; step <= steps; step++)
            {
                var t = (float)step / steps;
                line.Add(0.5f * (2f * b + (c - a) * t + (2f * a - 5f * b + 4f * c - d) * t * t + (3f * b - a - 3f * c + d) * t * t * t));
            }
        }

        return line;
    }

    /// <summary>Rotation-minimising frames: for each point of a path two directions across it.</summary>
    private static (Vector3 Right, Vector3 Back)[] Frames(IReadOnlyList<Vector3> path)
    {
        var frames = new (Vector3, Vector3)[path.Count];
        var right = Vector3.Zero;
        for (var i = 0; i < path.Count; i++)
        {
            var along = (path[Math.Min(i + 1, path.Count - 1)] - path[Math.Max(i - 1, 0)]).Normalized();
            if (i == 0) right = MathF.Abs(along.X) < 0.8f ? Vector3.UnitX : Vector3.UnitZ;
            right = right.ProjectOnPlane(along).Normalized();
            frames[i] = (right, Vector3.Cross(right, along));
        }

        return frames;
    }

    /// <summary>Texture coordinates on a round piece: a fraction of the way around it, and metres along it.</summary>
    private static Vector2 Uv(this Model model, float around, float along, float girth, float length) =>
        model.Band is { } band ? band.Map(around, along / length)
        : model.Finish == Finish.Wood ? new(along, around * girth) : new(around * girth, along);
}
