using System.Numerics;
using System.Runtime.InteropServices;
using SharpGLTF.Memory;
using SrpEngine;
using SrpEngine.Modules;
using SrpEngine.PVS;

namespace Packer.Tests;

/// <summary>Bakes a small map of balls, one of them behind a wall, and draws it.</summary>
public sealed class VisibilityTests : PackerTest
{
    private const string Map = """
        { "objects": [
          { "name": "Camera", "tag": "MainCamera", "position": [0, 1, 0], "Camera": { "far": 200 } },
          { "name": "Sun", "rotation": [45, 180, 0], "Light": { "type": "Directional", "shadows": "Hard" } },
          { "name": "Probe", "ReflectionProbe": { "texture": "room.png", "size": [99, 99, 99] } },
          { "name": "Rooms", "children": [
            { "name": "Corner", "position": [-2, 1.5, 5], "ReflectionProbe": { "texture": "corner.png", "size": [3, 3, 3] } },
            { "name": "Niche", "position": [1, 1.5, 3], "ReflectionProbe": { "texture": "niche.png", "size": [1.6, 1.6, 1.6] } },
            { "name": "Chest", "active": false, "position": [1.5, 0.4, 2.5], "ReflectionProbe": { "texture": "niche.png", "size": [1, 1, 1] } },
          ] },
          { "name": "Map",
            "SrpEngine.LOD.SRPSceneLOD": { "lodCullingRoot": "./Models", "lodData": "map.visibility#Lods", "srpSceneData": "map.visibility#Objects" },
            "SrpEngine.PVS.SRPSceneOcclusionCulling": { "data": "map.visibility#Cells" },
            "SrpEngine.Cluster.SRPCluster": { "clusterData": "map.visibility#Clusters" },
            "children": [
              { "name": "Models", "children": [
                { "name": "Ground", "position": [0, -0.1, 0], "scale": [100, 0.1, 100], SHAPE },
                { "name": "Wall", "position": [0, 0, 10], "scale": [20, 6, 0.5], SHAPE },
                { "name": "Before", "position": [1, 1, 7], SHAPE },
                { "name": "Behind", "position": [0, 1, 20], SHAPE },
                { "name": "Shading", "position": [0, 8, 14], "scale": [0.6, 0.6, 0.6], SHAPE },
                { "name": "Above", "position": [0, 40, 60], SHAPE },
              ] },
              { "name": "Clusters", "active": false, "SceneLightmaps": { "lightmaps": [{ "color": "checker.png" }, { "color": "baked.png" }, { "color": "evening.png" }] }, "children": [
                { "name": "Pair", "position": [-2, 1.5, 5], "rotation": [20, 30, 0], "scale": [1, 1.4, 0.7], "MeshFilter": { "mesh": "pair.glb#ball" },
                  "MeshRenderer": { "materials": ["ball.mat", "lamp.mat"] } },
                { "position": [1, 1.5, 3], "scale": [-0.8, 0.8, 0.8], SHAPE },
                { "position": [1.5, 0.4, 2.5], "scale": [0.4, 0.4, 0.4], "MeshFilter": { "mesh": "ball.glb#ball" },
                  "MeshRenderer": { "materials": ["ball.mat"], "lightmapIndex": 0, "lightmapScaleOffset": [0, 0, 0.75, 0.5] } },
                { "position": [0.4, 0.8, 5], "scale": [0.5, 0.5, 0.5], "MeshFilter": { "mesh": "ball.glb#ball" },
                  "MeshRenderer": { "materials": ["ball.mat"], "lightmapIndex": 1 } },
                { "position": [0.4, 2, 5], "scale": [0.5, 0.5, 0.5], "MeshFilter": { "mesh": "ball.glb#ball" },
                  "MeshRenderer": { "materials": ["ball.mat"], "lightmapIndex": 2 } },
                { "position": [-0.6, 0.5, 4], "scale": [0.3, 0.3, 0.3], "MeshFilter": { "mesh": "ball.glb#ball" }, "MeshRenderer": { "materials": ["own.mat"] } },
              ] },
            ] },
        ] }
        """;

    private const string OwnShader = """
        shader "Test/Own"
        surface color depth
            vertex
                void modifyVertex(inout Vertex v) { }
            end
            fragment
                void describeSurface(inout Surface s) { s.color = vec3(s.uv, 0.0); }
            end
        """;

    private readonly QelRenderPipelineAsset pipeline = DataAsset.Create<QelRenderPipelineAsset>();

    public VisibilityTests()
    {
        Write("pack.json", """{ "bundles": { "map": "map" } }""");
        Write("map/ball.glb", Ball(0f));
        Write("map/pair.glb", Ball(1.2f, -1.2f));
        Write("map/checker.png", ImageFile.EncodePng(new ImageData(2, 1, [255, 255, 255, 255, 40, 200, 40, 255])));
        Write("map/room.png", ImageFile.EncodePng(new ImageData(2, 1, [255, 0, 0, 255, 0, 0, 255, 255])));
        Write("map/corner.png", ImageFile.EncodePng(new ImageData(2, 1, [0, 255, 255, 255, 255, 255, 0, 255])));
        Write("map/niche.png", ImageFile.EncodePng(new ImageData(2, 1, [0, 255, 0, 255, 0, 60, 0, 255])));
        Write("map/textures.json", """{ "room.png": { "cube": true }, "corner.png": { "cube": true }, "niche.png": { "cube": true } }""");
        Write("map/ball.mat", """{ "shader": "Brennik/Lit", "values": { "_MainTex": "checker.png", "_MainTex_ST": [2, 1, 0, 0], "_MainColor": "#ffc080", "_Metallic": 0.5 } }""");
        Write("map/lamp.mat", """{ "parent": "base.mat", "values": { "_EmissionColor": "#604020" } }""");
        Write("map/base.mat", """
            { "shader": "Brennik/Lit", "queue": 2450, "keywords": ["ENABLE_OCCLUSION_MAP", "ENABLE_EMISSION_MAP", "ENABLE_ALPHA_TEST", "ENABLE_VERTEX_ALPHA"],
              "values": { "_MainColor": "#808080", "_OcclusionMap": "checker.png", "_EmissionMap": "checker.png", "_EmissionColor": "#604020" } }
            """);
        Write("map/baked.png", ImageFile.EncodePng(new ImageData(1, 1, [255, 120, 60, 255])));
        Write("map/evening.png", ImageFile.EncodePng(new ImageData(2, 1, [60, 60, 255, 255, 60, 60, 255, 255])));
        Write("map/own.mat", """{ "shader": "Test/Own" }""");
        Write("map/own.shader", OwnShader);
        Write("map/owncluster.shader", OwnShader.Replace("Test/Own", "Test/Own_Cluster").Replace(
            "void modifyVertex(inout Vertex v) { }", "#include \"clustervertex.glsl\"\nvoid modifyVertex(inout Vertex v) { fetchClusterVertex(v); }"));
        Write("map/map.scene", Map.Replace("SHAPE", """ "MeshFilter": { "mesh": "ball.glb#ball" }, "MeshRenderer": { "materials": ["ball.mat"] }"""));
        Write("map/map.visibility", """{ "scene": "map.scene", "cellSize": 2, "areas": [{ "min": [-2, 0.5, -2], "max": [2, 1.5, 2] }] }""");
    }

    public override void Dispose()
    {
        SRPEngine.DisposeEngine();
        GraphicsSettings.PipelineAsset = null;
        base.Dispose();
    }

    [Fact]
    public void Cells_hide_what_is_behind_the_wall_without_changing_the_image_and_far_meshes_are_reduced()
    {
        LoadMap();
        var models = GameObject.Find("Models")!.GetComponentsInChildren<MeshRenderer>();
        foreach (var position in new Vector3[] { new(-1.9f, 0.6f, -1.9f), new(0f, 1f, 0f), new(1.9f, 1.4f, 1.9f) })
        {
            Camera.Main!.Transform.Position = position;
            SRPSceneOcclusionCulling.SetEnable(false);
            var reference = Draw(frames: 8);
            SRPSceneOcclusionCulling.SetEnable(true);
            Assert.Equal(0, CountDifferences(reference, Draw()));
            Assert.Equal(["Behind"], models.Where(model => model.ForceRenderingOff).Select(model => model.Name));
        }

        Camera.Main!.Transform.Rotation = Rotations.Euler(-30f, 0f, 0f);
        Draw(frames: 8);
        var (full, far) = (models[0].GetComponent<MeshFilter>()!.SharedMesh!, models[^1].GetComponent<MeshFilter>()!.SharedMesh!);
        Assert.InRange(far.Triangles.Length, 30, full.Triangles.Length / 3);
        Assert.InRange(far.Bounds.Size.X, 1.8f, 2f);
        CheckSeam(far, far.Uv);
    }

    [Fact]
    public void A_reduced_mesh_keeps_its_baked_lighting_in_place()
    {
        Write("map/plain.mat", """{ "shader": "Brennik/Lit" }""");
        Write("map/map.scene", """
            { "objects": [{ "name": "Models", "children": [{ "MeshFilter": { "mesh": "ball.glb#ball" }, "MeshRenderer": { "materials": ["plain.mat"], "lightmapIndex": 0 } }] }] }
            """);
        var reduced = OpenPackaged(Pack(), "map").LoadAll("map.visibility", typeof(Mesh)).Cast<Mesh>().First();
        CheckSeam(reduced, reduced.Uv2);
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, true)]
    public void Clusters_look_like_the_renderers_they_were_baked_from(bool cullsTriangles, bool usesDepth)
    {
        LoadMap();
        pipeline.shadow.isSupportShadow = false;
        var (setting, sources) = (pipeline.clusterSetting, GameObject.Find("Map")!.Transform.Find("Clusters")!.GameObject);
        var rooms = GameObject.Find("Rooms")!.Transform;
        setting.useTriangleCulling = cullsTriangles;
        setting.earlyZ.useEarlyZ = pipeline.cullingSetting.hiz.useHiz = usesDepth;
        foreach (var yaw in new[] { 0f, 40f })
        {
            Camera.Main!.Transform.Rotation = Rotations.Euler(0f, yaw, 0f);
            rooms.Find("Niche")!.GameObject.SetActive(yaw == 0f);
            rooms.Find("Chest")!.GameObject.SetActive(yaw != 0f);
            setting.useCluster = false;
            var without = Draw(frames: 8);
            sources.SetActive(true);
            var reference = Draw();
            sources.SetActive(false);
            setting.useCluster = true;
            Assert.InRange(CountDifferences(reference, without), 500, int.MaxValue);
            Assert.InRange(CountDifferences(reference, Draw()), 0, 10);

            setting.cullingSize = new() { useSizeCulling = true, sizeSetting = new() { nearDistance = 0f, nearSize = 500f, farSize = 500f } };
            Assert.True(cullsTriangles || CountDifferences(without, Draw()) == 0);
            setting.cullingSize.useSizeCulling = false;
        }
    }

    [Theory]
    [InlineData("only one in the map", true)]
    [InlineData("one outside it", false)]
    [InlineData("others that are off", false)]
    public void A_single_reflection_probe_is_for_all_clusters_of_the_map_that_it_is_in(string probes, bool isForAll)
    {
        LoadMap();
        (pipeline.shadow.isSupportShadow, pipeline.clusterSetting.useCluster) = (false, true);
        var (map, rooms, probe) = (GameObject.Find("Map")!, GameObject.Find("Rooms")!, GameObject.Find("Probe")!.GetComponent<ReflectionProbe>()!);
        probe.Size = Vector3.One;
        probe.Transform.Position = new Vector3(0f, probes == "one outside it" ? 900f : 1.5f, 4f);
        if (probes == "others that are off")
            rooms.SetActive(false);
        else
            EngineObject.DestroyNow(rooms);
        map.SetActive(false);
        map.SetActive(true);
        var clusters = Draw(frames: 8);
        var display = new GameObject("display").AddComponent<ReflectionProbe>();
        (display.Texture, display.Transform.Position) = (probe.Texture, new Vector3(0f, -900f, 0f));
        Assert.Equal(0, CountDifferences(clusters, Draw()));

        pipeline.clusterSetting.useCluster = false;
        map.Transform.Find("Clusters")!.GameObject.SetActive(true);
        Assert.Equal(isForAll, CountDifferences(clusters, Draw()) > 10);
    }

    [Fact]
    public void The_only_reflection_probe_that_a_map_came_with_is_for_all_of_it_and_later_ones_for_their_boxes()
    {
        foreach (var (texture, color) in new (string, byte[])[] { ("room", [255, 0, 0, 255]), ("corner", [0, 0, 255, 255]), ("niche", [0, 255, 0, 255]) })
            Write($"map/{texture}.png", ImageFile.EncodePng(new ImageData(1, 1, color)));
        Write("map/ball.mat", """{ "shader": "Brennik/Lit", "values": { "_Metallic": 1 } }""");
        Write("map/map.scene", """
            { "objects": [
              { "name": "Camera", "tag": "MainCamera", "position": [0, 1, 0], "Camera": {} },
              { "name": "Left", "position": [-3, 1, 9], "ReflectionProbe": { "texture": "room.png", "size": [1, 1, 1] } },
              { "name": "Right", "position": [3, 1, 9], "ReflectionProbe": { "texture": "corner.png", "size": [1, 1, 1] } },
              { "name": "Lamp", "active": false, "position": [0, -99, 0], "ReflectionProbe": { "texture": "niche.png", "size": [2, 2, 2] } },
              { "name": "Map", "active": false, "SrpEngine.Cluster.SRPCluster": { "clusterData": "map.visibility#Clusters" }, "children": [
                { "name": "Clusters", "active": false, "children": [
                  { "position": [-3, 1, 9], "MeshFilter": { "mesh": "ball.glb#ball" }, "MeshRenderer": { "materials": ["ball.mat"] } },
                  { "position": [0, 1, 9], "MeshFilter": { "mesh": "ball.glb#ball" }, "MeshRenderer": { "materials": ["ball.mat"] } },
                  { "position": [3, 1, 9], "MeshFilter": { "mesh": "ball.glb#ball" }, "MeshRenderer": { "materials": ["ball.mat"] } },
                ] } ] },
            ] }
            """);
        LoadMap();
        (pipeline.shadow.isSupportShadow, pipeline.clusterSetting.useCluster) = (false, true);
        var map = Scenes.Active.Roots.Single(static root => root.Name == "Map");
        var lamp = EngineObject.Instantiate(Scenes.Active.Roots.Single(static root => root.Name == "Lamp"));
        lamp.Transform.Position = new Vector3(0f, 1f, 9f);
        lamp.SetActive(true);
        map.SetActive(true);
        Assert.Equal("red green blue", Reflections());
        EngineObject.DestroyNow(GameObject.Find("Right"));
        Assert.Equal("red green red", Reflections());
        map.SetActive(false);
        Draw();
        map.SetActive(true);
        Assert.Equal("red green red", Reflections());

        // A pool uses it again, be it elsewhere or close by.
        foreach (var (x, size, reflections) in new[] { (3f, 4f, "red red green"), (1.5f, 4f, "red green green"), (1.5f, 1f, "red red red") })
        {
            lamp.SetActive(false);
            (lamp.Transform.Position, lamp.GetComponent<ReflectionProbe>()!.Size) = (new Vector3(x, 1f, 9f), new Vector3(size));
            lamp.SetActive(true);
            Assert.Equal(reflections, Reflections());
        }

        // A character runs to and fro with it, and splitting the map at each step would take too long.
        var step = 0f;
        Assert.Equal(0, Allocated(() =>
        {
            lamp.Transform.Position = new Vector3(3f * MathF.Cos(step += 0.1f), 1f, 9f);
            Frame.Run();
        }));
        lamp.Transform.Position = new Vector3(0f, 1f, 9f);
        Assert.Equal("red green red", Reflections());
        EngineObject.DestroyNow(GameObject.Find("Left"));
        Assert.Equal("none green none", Reflections());
    }

    [Theory]
    [InlineData(5, 10)]
    [InlineData(2, 0)]
    public void A_transparent_material_among_the_clusters_is_reported_once(int from, int to)
    {
        Write("map/ball.mat", $$"""{ "shader": "Brennik/Lit", "queue": 3000, "values": { "_SrcBlend": {{from}}, "_DstBlend": {{to}}, "_ZWrite": 0 } }""");
        Assert.Contains("'Pair' has the transparent material 'ball'", Assert.Single(Pack().Warnings));
    }

    [Theory]
    [InlineData("map/map.visibility", """{ "scene": "other.scene" }""", "there is no scene")]
    [InlineData("map/map.visibility", """{ "scene": "map.scene", "areas": [{ "min": [0, 0, 0], "max": [1, 0, 1] }] }""", "each area needs")]
    [InlineData("map/ball.mat", """{ "shader": "Brennik/Unlit" }""", "there is no shader 'Brennik/Unlit_Cluster'")]
    public void What_can_not_be_baked_is_named(string file, string content, string message)
    {
        Write(file, content);
        Assert.Contains(message, Assert.Throws<PackException>(() => Pack()).Message);
    }

    /// <summary>Whether nothing smears around a reduced ball, where the left edge of an image meets the right one.</summary>
    private static void CheckSeam(Mesh ball, Vector2[] uv)
    {
        var sides = ball.Triangles.Chunk(3).Where(corners => corners.All(corner => MathF.Abs(ball.Vertices[corner].Y) < 0.8f)).ToArray();
        Assert.InRange(sides.Max(corners => corners.Max(corner => uv[corner].X) - corners.Min(corner => uv[corner].X)), 0.01f, 0.4f);
    }

    private static byte[] Draw(int frames = 3)
    {
        for (var frame = 0; frame < frames; frame++)
            Frame.Run();
        return Display.Screen.Read().Rgba;
    }

    /// <summary>The colour of each of three balls in a row, from the left.</summary>
    private static string Reflections()
    {
        Draw();
        var image = Display.Screen.Read();
        return string.Join(' ', new[] { -3f, 0f, 3f }.Select(x =>
        {
            var position = Camera.Main!.WorldToScreen(new Vector3(x, 1f, 9f));
            var first = 4 * ((int)position.Y * image.Width + (int)position.X);
            var (red, green, blue) = (image.Rgba[first], image.Rgba[first + 1], image.Rgba[first + 2]);
            return red > green + blue ? "red" : green > red + blue ? "green" : blue > red + green ? "blue" : "none";
        }));
    }

    private static int CountDifferences(byte[] first, byte[] second) =>
        first.Zip(second, (a, b) => Math.Abs(a - b)).Chunk(4).Count(pixel => pixel.Max() > 6);

    /// <summary>A UV sphere of radius 1 at each of the heights, as binary glTF. Those below 0 fade out upwards.</summary>
    private static byte[] Ball(params float[] heights)
    {
        const int columns = 32, rows = 16;
        var uvs = Enumerable.Range(0, (columns + 1) * (rows + 1)).Select(i => new Vector2(i % (columns + 1) / (float)columns, i / (columns + 1) / (float)rows)).ToArray();
        var points = Array.ConvertAll(uvs, uv => Vector3.Round(1e4f * new Vector3(
            float.SinPi(uv.Y) * float.CosPi(2f * uv.X), float.CosPi(uv.Y), float.SinPi(uv.Y) * float.SinPi(2f * uv.X))) / 1e4f);
        var corners = Enumerable.Range(0, columns * rows).Select(quad => quad + quad / columns)
            .SelectMany(i => new[] { i, i + 1, i + columns + 1, i + 1, i + columns + 2, i + columns + 1 });

        var model = SharpGLTF.Schema2.ModelRoot.CreateModel();
        model.UseScene("ball").CreateNode("ball").Mesh = model.CreateMesh("ball");
        foreach (var height in heights)
        {
            var primitive = model.LogicalMeshes[0].CreatePrimitive();
            primitive.SetVertexAccessor("POSITION", Accessor(Array.ConvertAll(points, point => point + Vector3.UnitY * height), SharpGLTF.Schema2.DimensionType.VEC3));
            primitive.SetVertexAccessor("NORMAL", Accessor(points, SharpGLTF.Schema2.DimensionType.VEC3));
            primitive.SetVertexAccessor("COLOR_0", Accessor(Array.ConvertAll(uvs, uv => new Vector4(1f, 1f, 1f, height < 0f ? uv.Y : 1f)), SharpGLTF.Schema2.DimensionType.VEC4));
            primitive.SetVertexAccessor("TEXCOORD_0", Accessor(uvs, SharpGLTF.Schema2.DimensionType.VEC2));
            primitive.SetVertexAccessor("TEXCOORD_1", Accessor(uvs, SharpGLTF.Schema2.DimensionType.VEC2));
        }
        return model.WriteGLB().ToArray();

        SharpGLTF.Schema2.Accessor Accessor<T>(T[] values, SharpGLTF.Schema2.DimensionType dimensions) where T : unmanaged
        {
            T[] unrolled = [.. corners.Select(corner => values[corner])];
            var accessor = model.CreateAccessor();
            accessor.SetVertexData(model.UseBufferView(MemoryMarshal.AsBytes<T>(unrolled).ToArray()), 0, unrolled.Length, new AttributeFormat(dimensions));
            return accessor;
        }
    }

    private void LoadMap()
    {
        var result = Pack();
        Assert.Empty(result.Warnings);
        var bundle = OpenPackaged(result, "map");
        pipeline.lodSetting.useGPUDriven = false;
        pipeline.lodSetting.cpuCullingSetting.sync = true;
        pipeline.lodSetting.cpuCullingSetting.minDistance = 30f;
        (pipeline.shadow.isSupportShadow, pipeline.shadow.renderingLayerMask) = (true, RenderingLayerMask.Default);
        pipeline.shadow.shadowCascades = ShadowCascadesOption.NoCascades;
        pipeline.shadow.shadowResolution = ShadowResolution.Size1024;
        GraphicsSettings.PipelineAsset = pipeline;

        var loader = new AssetABDelegateLoader();
        loader.loadAssetBundleDel = (name, _) => loader.OnBundleLoaded(name, bundle);
        Loaders.Instance.SetLodLoader(loader);
        Scenes.Load("map", SceneLoadMode.Single);
        Frame.Run();
        SRPEngine.OnRuntimeInitializeOnLoadMethod();
        Draw();
    }
}
