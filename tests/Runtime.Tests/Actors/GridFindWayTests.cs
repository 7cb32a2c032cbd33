namespace Runtime.Tests;

public sealed class GridFindWayTests
{
    /// <summary>A grid from rows of ground-type digits; the first row is y = 0.</summary>
    internal static GridFindWay Grid(params string[] rows)
    {
        var grid = new GridFindWay(rows[0].Length, rows.Length);
        grid.LoadData(rows[0].Length, rows.Length, GroundGridFormat.Encode([.. string.Concat(rows).Select(digit => (byte)(digit - '0'))]));
        return grid;
    }

    [Fact]
    public void Waypoints_are_those_of_a_plain_A_star_with_a_sorted_open_list()
    {
        const int size = 24;
        var random = new Random(5);
        var found = 0;
        for (var map = 0; map < 20; map++)
        {
            var grid = Grid([.. Enumerable.Range(0, size).Select(_ => string.Concat(Enumerable.Range(0, size).Select(_ => random.Next(4) == 0 ? '0' : '1')))]);
            for (var search = 0; search < 30; search++)
            {
                var (start, end) = (new GridPoint(random.Next(size), random.Next(size)), new GridPoint(random.Next(size), random.Next(size)));
                var expected = ReferenceWaypoints(grid, start, end);
                Assert.Equal(expected.Count > 0, grid.FindWay(start.X, start.Y, end.X, end.Y));
                Assert.Equal(expected, Waypoints(grid));
                found += Math.Sign(expected.Count);
            }
        }
        Assert.InRange(found, 200, 500);
    }

    [Theory]
    [InlineData("111", false, false, true, false)]
    [InlineData("191", false, false, true, true)]
    [InlineData("191", true, false, false, false)]
    [InlineData("131", false, false, false, true)]
    [InlineData("181", false, false, false, true)]
    [InlineData("101", false, true, true, false)]
    [InlineData("191", true, true, false, false)]
    public void The_flags_act_one_way_in_searches_and_another_in_IsBlock(string row, bool ignoreHighArea, bool ignoreBlock, bool passes, bool isBlock)
    {
        var grid = Grid(row);
        Assert.Equal(passes, grid.FindWay(0, 0, 2, 0, ignoreHighArea, ignoreBlock));
        Assert.Equal(passes, grid.IsWayLine(0, 0, 2, 0, ignoreHighArea, ignoreBlock));
        Assert.Equal(isBlock, grid.IsBlock(1, 0, ignoreHighArea, ignoreBlock));
    }

    [Fact]
    public void The_overlay_blocks_one_cell_for_every_search_until_it_is_reverted_or_the_map_changes()
    {
        var grid = Grid("121", "100");
        grid.SetBlock(3, 0);
        Assert.False(grid.IsBlock(0, 1));

        grid.SetBlock(1, 0);
        Assert.Equal((GroundType.Block, true), (grid.GetCellType(1, 0), grid.IsInSafeArea(1, 0)));
        Assert.False(grid.FindWay(0, 0, 2, 0));
        Assert.False(grid.IsWayLine(0, 0, 2, 0, ignoreBlock: true));
        grid.RevertBlock(1, 0);
        Assert.True(grid.FindWay(0, 0, 2, 0));

        grid.SetBlock(1, 0);
        grid.LoadData(3, 1, GroundGridFormat.Encode([1, 4, 1]));
        Assert.True(grid.IsWaterWay(1, 0));
        Assert.False(grid.FindWay(0, 0, 0, 1));
    }

    [Fact]
    public void Lines_end_before_walls_and_rings_find_the_nearest_free_cell()
    {
        var grid = Grid("1110091", "0000000", "0001000");
        grid.GetLineEndXY(0, 0, 6, 0, out var x, out var y);
        Assert.Equal((2, 0), (x, y));
        grid.GetTargetXY(0, 0, 4, 0, 1, out x, out y, out var range);
        Assert.Equal((2, 0, 2), (x, y, range));

        grid.FindNearestValidPoint(4, 0, 2, out x, out y);
        Assert.Equal((5, 0), (x, y));
        Assert.True(grid.FindNearestUnblocked(4, 0, 2, out x, out y));
        Assert.Equal((6, 0), (x, y));
        Assert.False(grid.FindNearestUnblocked(0, 2, 1, out x, out y));
        Assert.Equal((0, 2), (x, y));
    }

    [Fact]
    public void Reads_the_stream_of_another_encoder()
    {
        var grid = new GridFindWay(4, 2);
        grid.LoadData(4, 2, "XQAAgAAAAH/+3XAYA/gEjf///NvgAA==");
        Assert.Equal([1, 0, 4, 10, 5, 5, 5, 8], Enumerable.Range(0, 8).Select(i => (int)grid.GetCellType(i % 4, i / 4)));
    }

    [Fact]
    public void A_bad_grid_is_refused_and_the_old_map_stays_whole()
    {
        var random = new Random(2);
        var whole = Convert.FromBase64String(GroundGridFormat.Encode([.. Enumerable.Range(0, 400).Select(_ => (byte)random.Next(3))]));
        List<(string Text, string Message)> cases =
        [
            ("not base 64!", "not Base64"),
            ("AAAA", "input .lzma is too short"),
            (GroundGridFormat.Encode(new byte[399]), "too short"),
            (GroundGridFormat.Encode(new byte[1_000_000]), "too long"),
            (Convert.ToBase64String([255, .. whole[1..]]), "corrupt"),
            .. Enumerable.Range(5, whole.Length - 5).Select(length => (Convert.ToBase64String(whole[..length]), "cut short")),
        ];
        var grid = Grid("141");
        foreach (var (text, message) in cases)
        {
            Assert.Contains(message, Assert.Throws<InvalidDataException>(() => grid.LoadData(20, 20, text)).Message);
            Assert.True(grid is { Width: 3, Height: 1 } && grid.IsWaterWay(1, 0) && grid.FindWay(0, 0, 2, 0));
        }

        // A header that asks for a dictionary of 4 GB does no harm.
        grid.LoadData(20, 20, Convert.ToBase64String([whole[0], 255, 255, 255, 255, .. whole[5..]]));
        Assert.Equal(20, grid.Width);
    }

    private static List<GridPoint> Waypoints(GridFindWay grid)
    {
        grid.GenerateInflexPoints();
        var points = new List<GridPoint>();
        for (var i = 0; i < grid.GetPathLenth(); i++)
        {
            grid.GetPathPoint(i, out var x, out var y);
            points.Add(new GridPoint(x, y));
        }
        return points;
    }

    private static List<GridPoint> ReferenceWaypoints(GridFindWay grid, GridPoint start, GridPoint end)
    {
        if (start == end || grid.IsBlock(start.X, start.Y) || grid.IsBlock(end.X, end.Y))
            return [];
        var reached = new Dictionary<GridPoint, (int Cost, GridPoint Parent)> { [start] = (0, start) };
        var expanded = new HashSet<GridPoint>();
        var open = new List<(GridPoint Point, int F)> { (start, 0) };
        while (open.Count > 0 && !reached.ContainsKey(end))
        {
            var point = open[^1].Point;
            open.RemoveAt(open.Count - 1);
            if (!expanded.Add(point))
                continue;
            foreach (var next in new GridPoint[] { new(point.X, point.Y + 1), new(point.X + 1, point.Y), new(point.X, point.Y - 1), new(point.X - 1, point.Y) })
            {
                var cost = reached[point].Cost + 1;
                if (grid.IsBlock(next.X, next.Y) || (reached.TryGetValue(next, out var known) && known.Cost <= cost))
                    continue;
                reached[next] = (cost, point);
                var f = cost + Math.Abs(next.X - end.X) + Math.Abs(next.Y - end.Y);
                open.Insert(open.FindLastIndex(entry => entry.F >= f) + 1, (next, f));
            }
        }
        var path = new List<GridPoint>();
        for (var point = end; reached.ContainsKey(end) && point != start; point = reached[point].Parent)
            path.Insert(0, point);
        for (var i = 0; i + 1 < path.Count; i++)
        {
            var anchor = i == 0 ? start : path[i - 1];
            if (grid.IsWayLine(anchor.X, anchor.Y, path[i + 1].X, path[i + 1].Y))
                path.RemoveAt(i--);
        }
        return path;
    }
}
