namespace Generator;

/// <summary>Leaves out cards in the inside of a crown: they cost as much to draw as those that are seen.</summary>
public static class HiddenLeaves
{
    private const int Size = 256, Views = 40;

    /// <summary>A card that shows more than this fraction of itself stays.</summary>
    private const float MostSeen = 0.15f;

    /// <summary>So does one without which more than this fraction of it would be a hole in the crown.</summary>
    private const float MostHoles = 0.003f;

    /// <summary>The pixels that a shape covers in all views, and how many of them show it.</summary>
    private sealed class Cover
    {
        public readonly List<int> Pixels = [];
        public int Seen;
    }

    public static Model WithoutHiddenLeaves(this Model model)
    {
        var leaves = model.Facets.Where(facet => facet.Finish == Finish.Foliage).Select(facet => facet.Shape).ToHashSet();
        if (leaves.Count == 0) return model;

        var (covers, layers) = Look(model);
        var hidden = new HashSet<int>();
        foreach (var leaf in leaves.OrderBy(leaf => (float)covers[leaf].Seen / covers[leaf].Pixels.Count))
        {
            var (pixels, seen) = (covers[leaf].Pixels, covers[leaf].Seen);
            if (seen > MostSeen * pixels.Count || pixels.Count(pixel => layers[pixel] == 1) > MostHoles * pixels.Count) continue;
            hidden.Add(leaf);
            foreach (var pixel in pixels) layers[pixel]--;
        }

        model.RemoveShapes(hidden);
        return model;
    }

    /// <summary>Draws the model from all sides: what each shape covers, and how many layers lie on each pixel.</summary>
    private static (Dictionary<int, Cover> Covers, int[] Layers) Look(Model model)
    {
        using var texture = Foliage.Paint();
        var opaque = texture.Pixels.Select(pixel => pixel.Alpha > 102).ToArray();
        var covers = model.Facets.Select(facet => facet.Shape).Distinct().ToDictionary(shape => shape, _ => new Cover());
        var layers = new int[Views * Size * Size];
        var box = Bounds.FromMinMax(model.Facets[0].A.Position, model.Facets[0].A.Position);
        foreach (var corner in model.Facets.SelectMany(facet => facet.Corners)) box.Encapsulate(corner.Position);
        var scale = (Size - 2) / box.Size.Length();
        for (var view = 0; view < Views; view++)
        {
            // From a little below to straight above, mostly as people see trees.
            var height = (view + 0.5f) / Views;
            height = height * height * 1.3f - 0.3f;
            var (sin, cos) = MathF.SinCos(view * 2.3999632f);
            var flat = MathF.Sqrt(1f - height * height);
            var towards = new Vector3(sin * flat, height, cos * flat);
            var right = new Vector3(cos, 0f, -sin);
            var up = Vector3.Cross(towards, right);
            var nearest = new (float Depth, Cover? Cover)[Size * Size];
            foreach (var facet in model.Facets) Draw(facet);
            foreach (var (_, cover) in nearest)
                if (cover != null)
                    cover.Seen++;

            void Draw(in Facet facet)
            {
                var (a, b, c) = (Placed(facet.A), Placed(facet.B), Placed(facet.C));
                var area = (b.X - a.X) * (c.Y - a.Y) - (c.X - a.X) * (b.Y - a.Y);
                if (MathF.Abs(area) < 1e-4f) return;
                var (low, high) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
                for (var y = (int)MathF.Ceiling(low.Y); y <= high.Y; y++)
                {
                    for (var x = (int)MathF.Ceiling(low.X); x <= high.X; x++)
                    {
                        var shareB = ((x - a.X) * (c.Y - a.Y) - (c.X - a.X) * (y - a.Y)) / area;
                        var shareC = ((b.X - a.X) * (y - a.Y) - (x - a.X) * (b.Y - a.Y)) / area;
                        var shareA = 1f - shareB - shareC;
                        if (shareA < 0f || shareB < 0f || shareC < 0f) continue;
                        var uv = facet.A.Uv * shareA + facet.B.Uv * shareB + facet.C.Uv * shareC;
                        if (facet.Finish == Finish.Foliage && !opaque[(int)((1f - uv.Y) * texture.Height) * texture.Width + (int)(uv.X * texture.Width)]) continue;

                        var pixel = y * Size + x;
                        covers[facet.Shape].Pixels.Add(view * Size * Size + pixel);
                        layers[view * Size * Size + pixel]++;
                        var depth = a.Z * shareA + b.Z * shareB + c.Z * shareC;
                        if (nearest[pixel].Cover == null || depth > nearest[pixel].Depth) nearest[pixel] = (depth, covers[facet.Shape]);
                    }
                }
            }

            Vector3 Placed(Corner corner)
            {
                var offset = corner.Position - box.Center;
                return new Vector3(Vector3.Dot(offset, right) * scale + Size / 2f, Vector3.Dot(offset, up) * scale + Size / 2f, Vector3.Dot(offset, towards));
            }
        }

        return (covers, layers);
    }
}
