namespace Engine;

/// <summary>Rectangle packing by the next-fit decreasing-height shelf algorithm.</summary>
internal static class ShelfPacker
{
    /// <summary>Places the rectangles in the narrowest area that is no taller than wide, doubling its width; null if they don't fit.</summary>
    public static (int Width, int Height, (int X, int Y)[] Positions)? Pack(IReadOnlyList<(int Width, int Height)> sizes, int maxSize)
    {
        var tallestFirst = Enumerable.Range(0, sizes.Count).OrderByDescending(index => sizes[index].Height).ToArray();
        var widest = sizes.Max(size => size.Width);
        var positions = new (int X, int Y)[sizes.Count];
        for (var doubled = 1L; doubled < maxSize * 2L; doubled *= 2)
        {
            var width = (int)Math.Min(doubled, maxSize);
            var (x, y, height) = (0, 0, 0);
            foreach (var index in tallestFirst)
            {
                if (x + sizes[index].Width > width)
                    (x, y) = (0, height);
                positions[index] = (x, y);
                x += sizes[index].Width;
                height = Math.Max(height, y + sizes[index].Height);
            }
            if (widest <= width && height <= width)
                return (width, height, positions);
        }
        return null;
    }
}
