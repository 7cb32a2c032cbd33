using System.Numerics;
using Scripting;

namespace Runtime.Tests;

/// <summary>Two islands of ground along x, from 0 to 10 and from 20 to 30, each 10 deep, and a roof above the gap.</summary>
public sealed class NavMeshFindWayTests : RuntimeTest
{
    private readonly NavMeshData data = new()
    {
        Vertices = [.. Square(0f, -10f), .. Square(20f, -10f), .. Square(10f, 0f)],
        VertexCounts = [4, 4, 4],
        Areas = [NavMeshLayer.walkable, NavMeshLayer.road, NavMeshLayer.building],
    };

    public NavMeshFindWayTests() => NavMeshFindWay.AddNavMeshData(data);

    [Theory]
    [InlineData(1f, 9f, 0, "1,5 9,5")]
    [InlineData(-0.2f, 10.3f, 0, "0,5 10,5")]
    [InlineData(-0.3f, 9f, 0, "")]
    [InlineData(1f, 10.6f, 0, "")]
    [InlineData(1f, 25f, 0, "")]
    [InlineData(11f, 19f, 0, "")]
    [InlineData(11f, 19f, 1, "11,5 19,5")]
    [InlineData(float.NaN, 9f, 0, "")]
    public void Paths_snap_their_ends_and_keep_to_the_plane_of_their_level(float startX, float endX, int level, string corners)
    {
        NavMeshFindWay.FindWay(2f, 2f, 3f, 3f, 0);
        Assert.Equal(corners != "", NavMeshFindWay.FindWay(startX, 5f, endX, 5f, level));
        Assert.Equal(corners, Corners());
    }

    [Theory]
    [InlineData(1f, 9f, true, 9f, 9f)]
    [InlineData(-0.1f, 9f, true, 9f, 9f)]
    [InlineData(1f, 15f, false, 9.9f, 9.9f)]
    [InlineData(1f, 25f, false, 9.9f, 25f)]
    [InlineData(12f, 35f, false, 12f, 29.9f)]
    [InlineData(12f, 15f, false, 12f, 12f)]
    public void Lines_end_just_inside_the_mesh(float startX, float endX, bool isClear, float fromStart, float fromEnd)
    {
        Assert.Equal(isClear, NavMeshFindWay.IsWayLine(startX, 5f, endX, 5f, 0));
        NavMeshFindWay.GetLineEndXY(startX, 5f, endX, 5f, 0, out var x, out _);
        Assert.Equal(fromStart, x, 1e-3f);
        NavMeshFindWay.GetLineEndXY2(startX, 5f, endX, 5f, 0, out x, out _);
        Assert.Equal(fromEnd, x, 1e-3f);
    }

    [Fact]
    public void Targets_and_random_points_are_walkable_and_in_range()
    {
        NavMeshFindWay.GetTargetXY(0f, 5f, 10f, 5f, 3f, 0, out var x, out var z, out var range);
        Assert.Equal((7f, 5f, 3f), (x, z, range));

        var samples = new List<float>();
        for (var i = 0; i < 100; i++)
        {
            NavMeshFindWay.GetRandomValidByRay(-5f, 5f, 35f, 5f, 0, out x, out _);
            samples.Add(x);
            Assert.True(NavMeshFindWay.GetRandomPosAround(1f, 5f, 2, 4, 0, out x, out z));
            Assert.InRange(MathF.Abs(x - 1f) + MathF.Abs(z - 5f), 2f, 4f);
            Assert.True(x >= 0f);
        }
        Assert.True(samples.Min() is >= 0f and < 2f && samples.Max() is > 8f and <= 10f);

        Assert.True(NavMeshFindWay.GetWalkablePosAround(13f, 5f, 0, 5, 0, out x, out z));
        Assert.Equal((10f, 5f), (x, z));
        Assert.False(NavMeshFindWay.GetWalkablePosAround(1f, 5f, 1, 1, 0, out _, out _));
        Assert.False(NavMeshFindWay.GetRandomPosAround(1f, 5f, -1, 1, 0, out _, out _));
        Assert.Equal(["[NavMeshFindWay] GetWalkablePosAround has a larger minDelta than maxDelta!", "[NavMeshFindWay] GetRandomPosAround has a range less than 0!"], TakeErrors());
    }

    [Theory]
    [InlineData(-5f, 5f, 15f, 5f)]
    [InlineData(15f, 5f, -5f, 5f)]
    [InlineData(35f, 5f, 15f, 5f)]
    [InlineData(25f, 17.3f, 25f, -4f)]
    [InlineData(-3f, -2f, 14f, 11f)]
    [InlineData(33f, 1f, 16f, 8f)]
    public void A_line_that_enters_the_mesh_gives_random_points_all_along_the_stretch_on_it(float startX, float startZ, float endX, float endZ)
    {
        var distances = new List<float>();
        for (var i = 0; i < 100; i++)
        {
            NavMeshFindWay.GetRandomValidByRay(startX, startZ, endX, endZ, 0, out var x, out var z);
            Assert.True(NavMeshFindWay.GetWalkablePosByXZ(x, z, 0.001f, 0, out _, out _), $"{x}, {z} is off the mesh.");
            distances.Add(Vector2.Distance(new(x, z), new(startX, startZ)));
        }
        Assert.True(distances.Max() - distances.Min() > 7f);
    }

    [Fact]
    public void Scripts_add_and_remove_walls_and_links_and_a_restart_removes_everything()
    {
        using var state = new ScriptState(new NoScripts());
        state.Bind();
        state.Run("""
            local data = Engine.Navigation.NavMeshLinkData.New()
            data.StartPosition, data.EndPosition = { x = 10, y = 3, z = 9 }, { x = 20, y = 3, z = 9 }
            link = NavMeshFindWay.AddNavMeshLink(data)
            wall = NavMeshFindWay.SetBlockWall(6, 1, 4, 11)
            assert(not NavMeshFindWay.FindWay(25, 5, 1, 5, 0))
            assert(NavMeshFindWay.FindWay(1, 5, 25, 5, 0))
            """);
        Assert.Equal("1,5 4,1 6,1 10,9 20,9 25,5", Corners());

        state.Run("""
            for _ = 1, 2 do NavMeshFindWay.RemoveBlockWall(wall) end
            assert(NavMeshFindWay.IsWayLine(1, 5, 9, 5, 0))
            NavMeshFindWay.RemoveAllMeshLink()
            NavMeshFindWay.RemoveMeshLink(link)
            assert(not NavMeshFindWay.FindWay(1, 5, 25, 5, 0))
            NavMeshFindWay.SetBlockWall(4, 1, 6, 2)
            """);
        ResetGame();
        Frame.Run();
        Assert.False(NavMeshFindWay.FindWay(1f, 5f, 2f, 5f, 0));
        Assert.Null(GameObject.Find("Dynamic_NavObstacle"));
    }

    [Fact]
    public void A_cart_blocks_the_way_only_where_it_stands()
    {
        var cart = new GameObject("cart").AddComponent<NavMeshObstacle>();
        cart.Size = new Vector3(1f, 100f, 30f);
        cart.Transform.Position = new Vector3(5f, -10f, 5f);
        Assert.False(NavMeshFindWay.FindWay(1f, 5f, 9f, 5f, 0));
        cart.Transform.Position = new Vector3(50f, -10f, 5f);
        Assert.True(NavMeshFindWay.FindWay(1f, 5f, 9f, 5f, 0));
    }

    [Fact]
    public void Doors_and_links_change_the_mesh_as_if_it_were_built_anew()
    {
        const int cells = 6; // along each side
        NavMeshFindWay.ClearAll();
        Vector3[] tiles = [.. Enumerable.Range(0, cells * cells).SelectMany(i => Square(i % cells * 10f, -10f).Select(corner => corner + Vector3.UnitZ * (i / cells * 10)))];
        NavMeshFindWay.AddNavMeshData(new NavMeshData { Vertices = tiles, VertexCounts = [.. Enumerable.Repeat(4, cells * cells)], Areas = new int[cells * cells] });
        var random = new Random(4);
        var walls = new Queue<NavMeshFindWay.NavObstacleHandle>();
        var links = new Queue<NavMeshFindWay.NavLinkHandle>();
        var cart = new GameObject("cart").AddComponent<NavMeshObstacle>();
        cart.Size = new Vector3(9f, 100f, 0.5f);
        foreach (var isLong in Enumerable.Range(0, 60).Select(round => round % 3 == 0))
        {
            var (x, z) = (Along(), Along());
            walls.Enqueue(NavMeshFindWay.SetBlockWall(x, z, x + (isLong ? 60f : 1f), z + (isLong ? 1f : 12f)));
            if (walls.Count > 8)
                NavMeshFindWay.RemoveBlockWall(walls.Dequeue());
            links.Enqueue(NavMeshFindWay.AddNavMeshLink(new NavMeshLinkData { StartPosition = new(Along(), 0f, Along()), EndPosition = new(Along(), 0f, Along()), Bidirectional = isLong }));
            if (links.Count > 5)
                NavMeshFindWay.RemoveMeshLink(links.Dequeue());
            cart.Transform.SetPositionAndRotation(new Vector3(Along(), -10f, Along()), Rotations.Euler(0f, 360f * random.NextSingle(), 0f));

            var ends = Enumerable.Range(0, 20).Select(_ => new Vector4(Along(), Along(), Along(), Along())).ToArray();
            var changed = ends.Select(Query).ToArray();
            // Any change of the data makes a new mesh.
            NavMeshFindWay.RemoveNavMeshData(NavMeshFindWay.AddNavMeshData(new NavMeshData()));
            foreach (var ((isFound, isLine, length), (expectedFound, expectedLine, expectedLength)) in changed.Zip(ends.Select(Query)))
            {
                Assert.Equal((expectedFound, expectedLine), (isFound, isLine));
                Assert.Equal(expectedLength, length, 0.05f * expectedLength + 0.001f);
            }
        }

        float Along() => random.NextSingle() * cells * 10f;

        static (bool IsFound, bool IsLine, float Length) Query(Vector4 ends)
        {
            var isFound = NavMeshFindWay.FindWay(ends.X, ends.Y, ends.Z, ends.W, 0);
            var corners = Enumerable.Range(0, NavMeshFindWay.GetPathLenth()).Select(index =>
            {
                NavMeshFindWay.GetPathPoint(index, out var x, out var z);
                return new Vector2(x, z);
            }).ToArray();
            return (isFound, NavMeshFindWay.IsWayLine(ends.X, ends.Y, ends.Z, ends.W, 0), corners.Zip(corners.Skip(1), Vector2.Distance).Sum());
        }
    }

    /// <summary>A yard with hundreds of pillars is one polygon, and then many with a few pillars each.</summary>
    [Fact]
    public void Hundreds_of_obstacles_on_one_polygon_leave_the_same_ways_as_on_many()
    {
        const int cells = 10; // along each side
        const float side = 10f * cells;
        var random = new Random(3);
        var pillars = Enumerable.Range(0, 400).Select(_ => new GameObject("pillar").AddComponent<NavMeshObstacle>()).ToArray();
        foreach (var pillar in pillars)
        {
            pillar.Size = new Vector3(2f, 100f, 2f);
            pillar.Transform.Position = Anywhere();
        }
        var ends = Enumerable.Range(0, 30).Select(_ => (Anywhere(), Anywhere())).ToArray();
        var ways = Find([new(0f, 0f, 0f), new(0f, 0f, side), new(side, 0f, side), new(side, 0f, 0f)]);
        var expected = Find([.. Enumerable.Range(0, cells * cells).SelectMany(i => Square(i % cells * 10f, 0f).Select(corner => corner + Vector3.UnitZ * (i / cells * 10)))]);
        foreach (var (way, other) in ways.Zip(expected))
            Assert.Equal(other, way, 0.05f * other + 0.001f);
        Assert.True(ways.Count(static length => length > 0f) > 10);

        Vector3 Anywhere() => new Vector3(random.NextSingle(), 0f, random.NextSingle()) * side;

        // The lengths of the ways before and after one pillar has moved.
        float[] Find(Vector3[] vertices)
        {
            NavMesh.RemoveAll();
            NavMesh.AddData(new NavMeshData { Vertices = vertices, VertexCounts = [.. Enumerable.Repeat(4, vertices.Length / 4)], Areas = new int[vertices.Length / 4] });
            pillars[0].Transform.Position = new Vector3(side / 2f, 0f, 1f);
            var before = ends.Select(LengthOf).ToArray();
            pillars[0].Transform.Position = new Vector3(1f, 0f, side / 2f);
            return [.. before, .. ends.Select(LengthOf)];
        }

        static float LengthOf((Vector3 Start, Vector3 End) way)
        {
            var path = new NavMeshPath();
            NavMesh.CalculatePath(way.Start, way.End, NavAreas.All, path);
            return path.Points.Zip(path.Points.Skip(1), Vector3.Distance).Sum();
        }
    }

    private static Vector3[] Square(float x, float height) => [new(x, height, 0f), new(x, height, 10f), new(x + 10f, height, 10f), new(x + 10f, height, 0f)];

    private static string Corners() => string.Join(' ', Enumerable.Range(0, NavMeshFindWay.GetPathLenth()).Select(index =>
    {
        NavMeshFindWay.GetPathPoint(index, out var x, out var z);
        return $"{x:0.##},{z:0.##}";
    }));
}
