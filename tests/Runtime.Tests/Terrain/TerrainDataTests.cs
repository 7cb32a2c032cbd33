using System.Numerics;
using SrpEngine;
using SrpEngine.Terrain;

namespace Runtime.Tests.Terrain;

public sealed class TerrainDataTests : TerrainTest
{
    [Theory]
    [InlineData(2.5f, 3.5f, false, 2f)]
    [InlineData(2.5f, 3.5f, true, 2.5f)]
    [InlineData(2.5f, 3f, true, 2.5f)]
    [InlineData(2f, 3f, true, 2f)]
    [InlineData(-7f, 3f, false, 0f)]
    [InlineData(64f, 3f, false, 64f)]
    public void Heights_are_clamped_and_interpolated_also_at_whole_metres(float x, float z, bool isSmooth, float expected)
    {
        var data = CreateData(height: static (column, _) => column / 20f);

        Assert.Equal(expected, data.GetHeight(x, z, isSmooth), 0.001f);
    }

    [Fact]
    public void The_splat_table_names_the_slices_of_the_maps_that_exist()
    {
        var splats = new TerrainSplats();
        splats.splatItemList.AddRange(
        [
            new() { splatTexture = Solid(1, 0, 0), normalMap = Solid(10, 0, 0) },
            new() { splatTexture = Solid(2, 0, 0), height = 0.3f },
            new() { splatTexture = Solid(3, 0, 0), normalMap = Solid(30, 0, 0), maskMap = Solid(0, 40, 0) },
        ]);
        var material = new Material(Patch.shader);

        splats.ApplyForRendering(material);

        var table = splats.GetSplatInfos();
        Assert.Equal([new(0, 0, 1, 0), Vector4.Zero, new(0, 0.3f, 0, 1), new(1, 0, 1, 1)], new[] { table[0], table[3], table[4], table[6] });
        var normals = (Texture2DArray)material.GetTexture(TerrainShaderID.NormalMap2DArray)!;
        Assert.Equal((2, true), (normals.Depth, normals.IsLinear));
        Assert.Equal(30 / 255f, normals.ReadPixels(slice: 1)[0].R, 0.002f);
        splats.ApplyForRendering(material);
        Assert.False(normals.IsDestroyed);
        splats.OnDestory();
        Assert.True(normals.IsDestroyed);
    }

    [Theory]
    [InlineData(0f, 'r')]
    [InlineData(0.5f, 'g')]
    public void A_ground_texture_can_be_shifted(float offset, char hue)
    {
        var data = CreateData();
        var halves = Solid(0, 255, 0, size: 16);
        halves.SetPixels32([.. Enumerable.Range(0, 256).Select(static i => i % 16 < 8 ? new Color32(255, 0, 0, 255) : new Color32(0, 255, 0, 255))]);
        halves.Apply();
        (data.terrainSplats.splatItemList[0].splatTexture, data.terrainSplats.splatItemList[0].splatUV) = (halves, new Vector4(1f, 1f, offset, 0f));
        Show(data);
        Look(new Vector3(16, 30, 32), pitch: 89);
        Assert.Equal(hue, Center());
    }

    /// <summary>The relief rises to the north and, less, to the east. Its slopes face south and west.</summary>
    [Fact]
    public void A_ground_with_relief_is_brightest_from_the_side_that_its_slopes_face()
    {
        SceneEnvironment.AmbientSky = Color.Black;
        var data = CreateData();
        data.terrainSplats.splatItemList[0].normalMap = Solid(90, 40, 210, linear: true);
        Show(data);
        Look(new Vector3(32, 30, 32), pitch: 89);
        var sun = new GameObject("sun").AddComponent<Light>();
        sun.Type = LightType.Directional;
        var seen = ((float[])[0f, 90f, 180f, 270f]).Select(heading =>
        {
            sun.Transform.EulerAngles = new Vector3(45, heading, 0);
            Settle();
            return (int)At(Display.Screen, 0.5f, 0.5f).G;
        }).ToArray();
        Assert.True(seen[0] > seen[1] && seen[1] > seen[3] && seen[3] > seen[2], string.Join(' ', seen));
    }

    [Theory]
    [InlineData("heights", "don't fit a resolution", 'g')]
    [InlineData("splat size", "is resampled", 'r')]
    [InlineData("splat count", "only the first 16", 'g')]
    [InlineData("splat texture", "has no texture", 'g')]
    [InlineData("detail", "has no mesh", 'g')]
    [InlineData("patch size", "can't be cut into patches", 'b')]
    public void Bad_data_is_logged_once_and_the_rest_is_drawn(string fault, string message, char hue)
    {
        var data = CreateData();
        var splats = data.terrainSplats.splatItemList;
        switch (fault)
        {
            case "heights": data.heightmap.heights = new float[4]; break;
            case "splat size":
                splats.Add(new() { splatTexture = Solid(255, 0, 0, size: 16) });
                data.terrainLayers[0].splatControlTexture = Solid(255, 0, 0, linear: true);
                break;
            case "splat count": splats.AddRange(Enumerable.Repeat(splats[0], 19)); break;
            case "splat texture": splats.Add(new()); break;
            case "detail": AddCubes(data, Grid(1, 1, 1, first: 32)).prefab!.GetComponent<MeshFilter>()!.SharedMesh = null; break;
            default: data.patchSize = default; break;
        }
        Show(data);
        Look(new Vector3(32, 30, 32), pitch: 89);

        Assert.Equal(hue, Center());
        Assert.Contains(message, Assert.Single(TakeErrors()));
    }

    [Fact]
    public void A_swapped_asset_replaces_the_old_one_and_is_unloaded_with_the_scene()
    {
        var (first, second) = (CreateData(), CreateData());
        var terrain = Show(first);
        Frame.Run();

        terrain.terrainData = second;
        Frame.Run();

        Assert.Same(second.terrainLayers[0].terrainRenderer, Assert.Single(Terrains.Instance.DrawPasses));
        SRPEngine.OnPrepareChangeScene();
        Assert.Equal((false, true), (first.IsDestroyed, second.IsDestroyed));
        Frame.Run();
        Assert.Empty(Terrains.Instance.DrawPasses);
    }

    /// <summary>The ground may also be an object beside the terrain.</summary>
    [Theory]
    [InlineData("Main/Terrain")]
    [InlineData("Main/Ground")]
    public void Maps_with_the_same_path_each_have_their_ground(string path)
    {
        foreach (var x in (float[])[0f, 100f, 200f])
        {
            var (map, data) = (new GameObject("Main"), CreateData(height: (_, _) => x / 400f));
            map.Transform.Position = new(x, 0, 0);
            foreach (var name in (string[])["Ground", "Terrain"])
                new GameObject(name).Transform.SetParent(map.Transform, keepWorldTransform: false);
            data.terrainLayers[0].layerPath = data.detailLayers[0].layerPath = path;
            map.Transform.Find("Terrain")!.GameObject.AddComponent<SRPTerrain>().terrainData = data;
        }
        Settle();
        foreach (var x in (float[])[0f, 100f, 200f])
        {
            Assert.True(Physics.Raycast(new Vector3(x + 30, 50, 30), -Vector3.UnitY, out var hit));
            Assert.Equal(x / 20f, hit.Point.Y, 0.01f);
        }
    }

    [Fact]
    public void Changing_the_driven_type_recreates_ground_and_details_in_place()
    {
        var data = CreateData();
        AddCubes(data, Grid(1, 1, 1, first: 32));
        Show(data, new Vector3(100, 0, 0));
        Look(new Vector3(132, 10, 32), pitch: 90);

        data.SetTerrainDrawDriven(TerrainDrawDrivenType.None);
        Assert.Equal('b', Center());
        data.SetTerrainDrawDriven(TerrainDrawDrivenType.CPUDriven);
        Assert.Equal('r', Center());
        Assert.IsType<TerrainLayerRendererCPUInstance>(Assert.Single(data.terrainLayers).terrainRenderer);
    }

    [Fact]
    public void A_painted_region_is_written_back_to_the_layer()
    {
        var layer = new TerrainLayer { splatControlTexture = Solid(0, 0, 0, linear: true) };

        Graphics.Blit(Texture2D.Red, layer.GetSplatControlRT());
        layer.DirtySplatControl(new Rect(1, 0, 1, 1));
        layer.ReleaseSplatControlRT();

        Assert.Equal([0f, 1f, 0f], layer.splatControlTexture.ReadPixels()[..3].Select(static texel => texel.R));
        Assert.Equal(1f, layer.splatControlTexture.GetPixel(1, 0).R);
    }

    [Fact]
    public void A_hundred_terrains_destroyed_while_their_jobs_run_leave_nothing_behind()
    {
        Detail.cpuSetting.isSync = false;
        Look(new Vector3(32, 30, 32), pitch: 90);
        var data = CreateData(size: 16);
        AddCubes(data, Grid(2000, 50, 0.1f, first: 1));
        var renderers = new List<WeakReference>();

        for (var round = 0; round < 100; round++)
            renderers.AddRange(ShowAndDestroy(data, useGpu: round % 2 == 0));

        Settle();
        GC.Collect();
        Assert.Empty(Terrains.Instance.DrawPasses);
        Assert.Equal(0, Terrains.Instance.CullingPassCount);
        Assert.DoesNotContain(renderers[..^4], static renderer => renderer.IsAlive);
    }

    private static WeakReference[] ShowAndDestroy(SRPTerrainData data, bool useGpu)
    {
        UseGpu(useGpu);
        var terrain = Show(data);
        Frame.Run();
        var material = data.terrainLayers[0].terrainRenderer!.material!;
        var splats = material.GetTexture(TerrainShaderID.SplatTexture2DArray);
        WeakReference[] renderers = [.. Terrains.Instance.DrawPasses.Select(static pass => new WeakReference(pass))];
        EngineObject.DestroyNow(terrain.GameObject);
        Assert.True(material.IsDestroyed && splats == null);
        return renderers;
    }
}
