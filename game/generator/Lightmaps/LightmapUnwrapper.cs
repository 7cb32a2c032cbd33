namespace Generator;

/// <summary>Gives a model lightmap coordinates: connected faces with the same dominant axis form a planar chart, and charts are packed into shelves.</summary>
public static class LightmapUnwrapper
{
    /// <summary>Texels around each chart, so that bilinear filtering doesn't reach into its neighbours.</summary>
    private const int Padding = 1;

    /// <param name="model">Its corners get the coordinates.</param>
    /// <param name="size">Width and height of the lightmap in texels.</param>
    /// <param name="texelsPerMetre">The lightmap's density.</param>
    /// <exception cref="InvalidOperationException">The charts don't fit.</exception>
    public static void Unwrap(Model model, int size, float texelsPerMetre)
    {
        var charts = FindCharts(model.Facets).Select(indices => new Chart(model, indices, texelsPerMetre));
        var (x, y, shelfHeight) = (0, 0, 0);
        foreach (var chart in charts.OrderByDescending(chart => chart.Height))
        {
            if (x + chart.Width > size) (x, y, shelfHeight) = (0, y + shelfHeight, 0);
            if (chart.Width > size || y + chart.Height > size)
                throw new InvalidOperationException($"The charts of {model.Name} don't fit into {size} texels; lower the density.");
            chart.MoveTo(new Vector2(x, y), size);
            x += chart.Width;
            shelfHeight = Math.Max(shelfHeight, chart.Height);
        }
    }

    /// <summary>0 to 2 for faces that point along +x, +y, +z, and 3 to 5 for the opposite directions.</summary>
    private static int DominantAxis(Facet facet)
    {
        var size = Vector3.Abs(facet.Area);
        var axis = size.Y >= size.X && size.Y >= size.Z ? 1 : size.X >= size.Z ? 0 : 2;
        return facet.Area[axis] >= 0f ? axis : axis + 3;
    }

    /// <summary>Groups the faces by union-find over their shared corners.</summary>
    private static IEnumerable<int[]> FindCharts(IReadOnlyList<Facet> facets)
    {
        var parents = Enumerable.Range(0, facets.Count).ToArray();
        var firstUsers = new Dictionary<(Vector3 Position, int Shape, int Axis), int>();
        for (var i = 0; i < facets.Count; i++)
        {
            foreach (var corner in facets[i].Corners)
            {
                var key = (corner.RoundedPosition, facets[i].Shape, DominantAxis(facets[i]));
                if (!firstUsers.TryAdd(key, i)) parents[Root(i)] = Root(firstUsers[key]);
            }
        }

        return Enumerable.Range(0, facets.Count).GroupBy(Root).Select(chart => chart.ToArray());

        int Root(int index)
        {
            while (parents[index] != index) index = parents[index] = parents[parents[index]];
            return index;
        }
    }

    private sealed class Chart
    {
        private readonly Model model;
        private readonly int[] indices;
        private readonly float texelsPerMetre;
        private readonly int axis;
        private readonly Vector2 min;

        public Chart(Model model, int[] indices, float texelsPerMetre)
        {
            (this.model, this.indices, this.texelsPerMetre) = (model, indices, texelsPerMetre);
            axis = DominantAxis(model.Facets[indices[0]]) % 3;
            var points = indices.SelectMany(index => model.Facets[index].Corners).Select(Project).ToArray();
            min = points.Aggregate(Vector2.Min);
            var extent = points.Aggregate(Vector2.Max) - min;
            Width = (int)extent.X + 1 + 2 * Padding;
            Height = (int)extent.Y + 1 + 2 * Padding;
        }

        public int Width { get; }

        public int Height { get; }

        public void MoveTo(Vector2 origin, int size)
        {
            foreach (var index in indices)
            {
                var facet = model.Facets[index];
                model.Replace(index, facet with { A = Mapped(facet.A), B = Mapped(facet.B), C = Mapped(facet.C) });
            }

            Corner Mapped(Corner corner) => corner with { LightmapUv = (Project(corner) - min + origin + new Vector2(Padding)) / size };
        }

        private Vector2 Project(Corner corner) => new Vector2(corner.Position[axis == 0 ? 2 : 0], corner.Position[axis == 1 ? 2 : 1]) * texelsPerMetre;
    }
}
