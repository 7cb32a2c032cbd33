/*
 * Tests navigation from two sides: searches on meshes baked from random boxes are compared with
 * exact geometry, and meshes and grids that Pack bakes from scene files are probed with ways and
 * straight lines. The random test rests on Box, whose Cuts tells whether a line is blocked, and on
 * ShortestDistance, which finds the best length among the same boxes. Tests that probe a packed
 * map write its files, pack, load the mesh and add it to NavMesh before asking. That mesh is
 * static state, so it is emptied between maps and after each test.
 */
using System.Numerics;

namespace Packer.Tests;

public sealed class NavigationTests : PackerTest
{
    private const int Size = 40;

    public override void Dispose()
    {
        NavMesh.RemoveAll();
        base.Dispose();
    }

    /// <summary>The exact answer comes from Dijkstra's algorithm on the visibility graph of the boxes' corners.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Paths_among_random_boxes_are_clear_and_nearly_shortest(bool carved)
    {
        // The fixed seed repeats the same maps on each run. Both cases also draw the same boxes
        // and points, because the number of draws doesn't depend on carved or on skipped searches.
        var random = new Random(3);
        var (total, shortestTotal) = (0f, 0f);
        var path = new NavMeshPath();
        for (var map = 0; map < 8; map++)
        {
            Scenes.Reset();
            NavMesh.RemoveAll();
            // ToArray matters here: a lazy sequence would draw new boxes each time it is read, and
            // the mesh and the checks would disagree.
            var boxes = Enumerable.Range(0, 24).Select(_ => new Box(RandomPoint(random), new Vector2(1f + random.NextSingle() * 9f, 1f + random.NextSingle()), random.Next(180))).ToArray();
            // When carved, only the first 12 boxes are holes in the baked floor; the other 12
            // become obstacles on the finished mesh. The expected answers are the same either way.
            var holes = Outline.Of((carved ? boxes[..12] : boxes).Select(box => box.Corners()));
            // The floor runs from -15 to 55 on both axes. A box of at most 10 by 2 reaches about
            // 5.1 from its center, so none touches the rim and there is always room to walk around
            // them all.
            var floor = Outline.Of([new Box(new Vector2(Size / 2), new Vector2(Size + 30), 0f).Corners()]).Minus(holes);
            NavMesh.AddData(NavMeshBaker.Bake([new NavRegion(floor, 0f, 0)]));
            foreach (var box in carved ? boxes[12..] : [])
            {
                var obstacle = new GameObject("obstacle").AddComponent<NavMeshObstacle>();
                // The angle changes sign because a turn about the upward axis runs opposite to the
                // rotation that Corners applies in the plane.
                obstacle.Transform.SetPositionAndRotation(Planar.Lift(box.Center, 0f), Rotations.Euler(0f, -box.Degrees, 0f));
                obstacle.Size = Planar.Lift(box.Size, 1f);
            }

            for (var search = 0; search < 25; search++)
            {
                var (start, end) = (RandomPoint(random), RandomPoint(random));
                var isOnMesh = NavMesh.SamplePosition(Planar.Lift(start, 0f), out _, 0f, NavAreas.All);
                // A line from a point to itself asks whether the point lies in a box. The search
                // radius of 0 likewise accepts only the point itself, not a place nearby.
                Assert.Equal(!boxes.Any(box => box.Cuts(start, start)), isOnMesh);
                if (!isOnMesh || boxes.Any(box => box.Cuts(end, end)))
                    continue;
                Assert.Equal(boxes.Any(box => box.Cuts(start, end)), NavMesh.Raycast(Planar.Lift(start, 0f), Planar.Lift(end, 0f), out _, NavAreas.All));

                var shortest = ShortestDistance(boxes, start, end);
                Assert.Equal(float.IsFinite(shortest), NavMesh.CalculatePath(Planar.Lift(start, 0f), Planar.Lift(end, 0f), NavAreas.All, path));
                foreach (var (from, to) in path.Corners.Zip(path.Corners.Skip(1)))
                {
                    Assert.DoesNotContain(boxes, box => box.Cuts(Planar.Flatten(from), Planar.Flatten(to)));
                    Assert.False(NavMesh.Raycast(from, to, out _, NavAreas.All));
                    total += Vector3.Distance(from, to);
                }
                // An unreachable end has an infinite distance, which would spoil the sum, so it
                // counts as 0.
                shortestTotal += float.IsFinite(shortest) ? shortest : 0f;
            }
        }
        // Only the sum over all searches is held to 2% above the optimum, so a single path may be
        // worse. The lower bound leaves room for rounding.
        Assert.InRange(total / shortestTotal, 0.999f, 1.02f);
    }

    [Fact]
    public void A_scene_is_baked_into_two_planes_and_a_grid_and_again_when_it_changes()
    {
        Write("pack.json", """{ "bundles": { "scenes": "scenes", "baked": "baked" } }""");
        Write("scenes/house.prefab", """{ "layer": "BigBuilding", "BoxCollider": { "size": [2, 6, 20] } }""");
        Write("baked/map.navmesh", """{ "scene": "map.scene", "agentRadius": 0.2 }""");
        Write("baked/map.groundgrid", """{ "scene": "map.scene", "agentRadius": 0.2, "originZ": -0.5, "width": 13, "height": 1 }""");
        const string scene = """
            { "objects": [
              { "layer": "Walkable", "position": [6, 0, 0], "BoxCollider": { "size": [12, 1, 20] } },
              { "layer": "WaterSurface", "position": [1.5, 0, 0], "BoxCollider": { "size": [1, 1, 2] } },
              { "template": "house.prefab", "position": [4, 0, 0] },
              { "layer": "Road", "position": [4, 0, 5], "BoxCollider": { "size": [4, 1, 2] }, "active": ROAD },
              { "position": [7.5, 0, 0], "NavMeshBakeControl": {}, "children": [{ "SphereCollider": {} }] },
              { "layer": "AreaType", "position": [9.5, 0, 0], "BoxCollider": {}, "NavColliderType": { "cellType": "Safety" } },
              { "layer": "Walkable", "position": [12.5, 0, 0], "rotation": [0, 0, 60], "BoxCollider": { "size": [2, 0.01, 9] } },
            ] }
            """;
        foreach (var hasRoad in new[] { false, true })
        {
            // The replacement is case-sensitive, so the layer "Road" stays as it is. Only the
            // scene changes in the second round, while the files that name it don't, and the mesh
            // must still be baked anew.
            Write("scenes/map.scene", scene.Replace("ROAD", hasRoad ? "true" : "false"));
            var result = Pack();
            Assert.Empty(result.Warnings);
            var bundle = OpenPackaged(result, "baked");
            NavMesh.RemoveAll();
            NavMesh.AddData(bundle.Load<NavMeshData>("map.navmesh")!);
            // The house fills the floor's whole depth at x 3 to 5, so on level 0 only the active
            // road leads past it. On level 1 a line may run through the house.
            Assert.Equal(hasRoad, NavMeshFindWay.FindWay(0.5f, 0f, 11f, 0f, level: 0));
            Assert.False(NavMeshFindWay.IsWayLine(0.5f, 0f, 2.5f, 0f, level: 0));
            Assert.True(NavMeshFindWay.IsWayLine(4f, -9f, 4f, 9f, level: 1));

            var cells = Brennik.GroundGridFormat.Decode(bundle.Load<TextAsset>("map.groundgrid")!.Text, 13);
            // Cell 1 lies on the water, 3 and 4 in the house, 7 at the sphere, 9 on the AreaType
            // box and 12 on the slab tilted by 60 degrees. The road at z 4 to 6 misses this row
            // around z 0, so both rounds expect the same text.
            Assert.Equal("1410011012110", string.Concat(cells));
            Bundle.CloseAll(destroyObjects: true);
        }
    }

    /// <summary>A plain of 64 m above the sea that a steep ridge cuts in two, but for a gap of 12 m. Its object has moved by (100, 5, 200).</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_terrain_is_ground_except_where_it_is_steep(bool isImage)
    {
        const int resolution = 65;
        // The pattern's "or" binds tighter than &&, so x limits both parts: samples 31 to 33 are
        // ridge for z up to 39 and from 53. With 65 samples over 64 m, they are 1 m apart.
        static bool IsRidge(int x, int z) => x is > 30 and < 34 && z is < 40 or > 52;
        static int X(int sample) => sample % resolution;
        Write("pack.json", """{ "bundles": { "": "all" } }""");
        Write("map.navmesh", """{ "scene": "map.scene" }""");
        Write("map.scene", """
            { "objects": [
              { "layer": "Walkable", "position": [100, 5, 200], "SrpEngine.Terrain.SRPTerrain": { "terrainData": "land.asset" } },
              { "layer": "WaterSurface", "position": [100, 4, 200], "BoxCollider": { "size": [200, 1, 200] } },
            ] }
            """);
        var samples = Enumerable.Range(0, resolution * resolution).Select(static sample => IsRidge(X(sample), sample / resolution)).ToArray();
        // Red 128 of 255 gives about 10.04 m of the 20 m height, close to the 10 m that 0.5 gives
        // in the other case, so both share the checks below.
        Write("land.png", ImageFile.EncodePng(new ImageData(resolution, resolution, [.. samples.SelectMany(static isRidge => new byte[] { isRidge ? (byte)128 : (byte)0, 0, 0, 255 })])));
        Write("textures.json", """{ "land.png": { "readable": true, "linear": true } }""");
        var heights = isImage ? "\"heightImage\": \"land.png\"" : $"\"heightmapResolution\": {resolution}, \"heights\": [{string.Join(',', samples.Select(static isRidge => isRidge ? "0.5" : "0"))}]";
        Write("land.asset", $$"""{ "class": "SrpEngine.Terrain.SRPTerrainData", "terrainSize": [64, 20, 64], "heightmap": { {{heights}} } }""");

        var result = Pack();

        Assert.Empty(result.Warnings);
        NavMesh.AddData(OpenPackaged(result, "all").Load<NavMeshData>("map.navmesh")!);
        // Less the offset, this goes from (5, 5) to (60, 5), where the ridge blocks the straight
        // line, so the way must use the gap. The line at z 246 runs through the gap at 46, and x
        // 99 is already off the terrain, over the water.
        Assert.True(NavMeshFindWay.FindWay(105f, 205f, 160f, 205f, level: 0));
        Assert.False(NavMeshFindWay.IsWayLine(105f, 205f, 160f, 205f, level: 0));
        Assert.True(NavMeshFindWay.IsWayLine(105f, 246f, 160f, 246f, level: 0));
        Assert.False(NavMeshFindWay.IsWayLine(105f, 205f, 99f, 205f, level: 0));
    }

    /// <summary>
    /// The sea's top is at 0, the island's at 1, the pier's at 0.5 and the bed's at -3. The pond
    /// reaches 0.9, just below the island's top, and still counts as water. The way to x 8
    /// therefore has to go around it, as it covers x and z from -2 to 2.
    /// </summary>
    [Theory]
    [InlineData(8f, true)]      // the island
    [InlineData(18f, true)]     // the end of its pier
    [InlineData(24f, false)]    // the sea bed
    [InlineData(0f, false)]     // a pond on the island
    public void What_rises_out_of_water_is_land(float x, bool isLand)
    {
        Write("pack.json", """{ "bundles": { "": "all" } }""");
        Write("map.navmesh", """{ "scene": "map.scene" }""");
        Write("map.scene", """
            { "objects": [
              { "name": "Bed", "layer": "Walkable", "position": [0, -4, 0], "BoxCollider": { "size": [90, 2, 90] } },
              { "name": "Sea", "layer": "WaterSurface", "position": [0, -0.5, 0], "BoxCollider": { "size": [90, 1, 90] } },
              { "name": "Island", "layer": "Walkable", "BoxCollider": { "size": [20, 2, 20] } },
              { "name": "Pond", "layer": "WaterSurface", "BoxCollider": { "size": [4, 1.8, 4] } },
              { "name": "Pier", "layer": "Walkable", "position": [14, 0, 0], "BoxCollider": { "size": [12, 1, 2] } },
            ] }
            """);
        NavMesh.AddData(OpenPackaged(Pack(), "all").Load<NavMeshData>("map.navmesh")!);
        Assert.Equal(isLand, NavMeshFindWay.FindWay(-8f, 0f, x, 0f, level: 0));
    }

    [Fact]
    public void A_scene_without_ground_is_reported()
    {
        Write("pack.json", """{ "bundles": { "": "all" } }""");
        Write("map.navmesh", """{ "scene": "map.scene" }""");
        Write("map.scene", """{ "objects": [{ "BoxCollider": {} }] }""");
        Assert.Contains("'map.scene' has no ground to walk on", Assert.Single(Pack().Warnings));
    }

    /// <summary>
    /// No case writes a.scene, so the last two also require that a wrong setting is reported rather
    /// than the missing scene.
    /// </summary>
    [Theory]
    [InlineData("map.navmesh", """{ "scene": "missing.scene" }""", "there is no scene 'missing.scene'")]
    [InlineData("map.navmesh", """{ "scene": "a.scene", "radius": 1 }""", "radius")]
    [InlineData("map.groundgrid", """{ "scene": "a.scene", "width": 0, "height": 1 }""", "cells along each side")]
    public void Bad_settings_name_their_file(string name, string content, string problem)
    {
        Write("pack.json", """{ "bundles": { "": "all" } }""");
        Write(name, content);
        var message = Assert.Throws<PackException>(() => Pack()).Message;
        Assert.True(message.Contains(name) && message.Contains(problem), message);
    }

    [Fact]
    public void Corrupt_data_is_refused() =>
        Assert.Throws<InvalidDataException>(() => NavMesh.AddData(new NavMeshData { Vertices = new Vector3[3], VertexCounts = [4], Areas = [0] }));

    private static Vector2 RandomPoint(Random random) => new Vector2(random.NextSingle(), random.NextSingle()) * Size;

    private static float ShortestDistance(Box[] boxes, Vector2 start, Vector2 end)
    {
        // Holds the best known distance of each point not yet settled. The end stays in it until
        // it is picked, so MinBy never meets an empty set. Two equal points would make
        // ToDictionary throw.
        var open = boxes.SelectMany(box => box.Corners()).Append(end).ToDictionary(point => point, _ => float.PositiveInfinity);
        for (var (point, distance) = (start, 0f); ; (point, distance) = open.MinBy(entry => entry.Value))
        {
            // If even the nearest open point is infinitely far, nothing more can be reached, and
            // infinity is returned for "no way".
            if (point.Equals(end) || !float.IsFinite(distance))
                return distance;
            // A settled point must leave, or it would be picked again as the nearest forever. For
            // the start, which was never in the set, this does nothing.
            open.Remove(point);
            foreach (var next in open.Keys)
            {
                // The length is compared first, so the boxes are tested only for a shorter way.
                // Overwriting the value of an existing key doesn't disturb the loop over the keys,
                // as adding one would.
                if (distance + Vector2.Distance(point, next) < open[next] && !boxes.Any(box => box.Cuts(point, next)))
                    open[next] = distance + Vector2.Distance(point, next);
            }
        }
    }

    private sealed record Box(Vector2 Center, Vector2 Size, float Degrees)
    {
        /// <summary>
        /// Shrunk by 0.003 on each side, so that a path may touch a corner or run along a wall
        /// without counting as blocked. It is built on first use and kept.
        /// </summary>
        private NavPolygon Inner => field ??= NavPolygon.Create(Corners(0.003f), 0f, 0)!;

        /// <summary>
        /// Goes around the box in order, turning each corner about the center. A size of (4, 2) at
        /// 90 degrees takes the corner (2, -1) to (1, 2), relative to the center.
        /// </summary>
        public Vector2[] Corners(float inset = 0f) =>
        [
            .. new Vector2[] { new(-1f, -1f), new(1f, -1f), new(1f, 1f), new(-1f, 1f) }
                .Select(sign => Center + Vector2.Transform(sign * (Size / 2f - new Vector2(inset)), Matrix3x2.CreateRotation(Degrees * Maths.DegreesToRadians))),
        ];

        public bool Cuts(Vector2 from, Vector2 to) => Inner.Clip(from, to - from, out _, out _);
    }
}
