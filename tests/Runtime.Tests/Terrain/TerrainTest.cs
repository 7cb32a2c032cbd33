using System.Numerics;
using System.Runtime.InteropServices;
using Runtime.Tests.Render;
using SrpEngine;
using SrpEngine.Terrain;

namespace Runtime.Tests.Terrain;

/// <summary>A test with terrains in a playing game, lit by white ambient light.</summary>
public abstract class TerrainTest : PipelineTest
{
    private readonly List<SRPTerrainData> assets = [];

    protected TerrainTest()
    {
        Application.End();
        Application.Start(new ApplicationInfo { PersistentDataFolder = Directory.CreateTempSubdirectory("brennik-").FullName });
        Camera.Far = 2000;
        Detail.cpuSetting.isSync = true;
        Detail.cpuSetting.densityCulling.distance.max = 1000;
    }

    protected PatchSetting Patch => Pipeline.terrainSetting.patch;

    protected DetailSetting Detail => Pipeline.terrainSetting.detail;

    public override void Dispose()
    {
        var folder = Application.PersistentDataFolder;
        SRPEngine.UnloadAllAssets();
        assets.ForEach(EngineObject.DestroyNow);
        Application.End();
        Directory.Delete(folder, recursive: true);
        base.Dispose();
    }

    /// <summary>A green terrain that is 20 m high at most; the function gives the height fraction of a sample.</summary>
    protected SRPTerrainData CreateData(float size = 64, int patchSize = 16, Func<int, int, float>? height = null, int resolution = 65)
    {
        var data = DataAsset.Create<SRPTerrainData>();
        assets.Add(data);
        data.terrainSize = new Vector3(size, 20, size);
        data.patchSize = new Vector2Int(patchSize, patchSize);
        data.heightmap.SetData([.. Enumerable.Range(0, resolution * resolution).Select(i => height?.Invoke(i % resolution, i / resolution) ?? 0f)], resolution);
        data.terrainSplats.splatItemList.Add(new TerrainSplatItem { splatTexture = Solid(0, 255, 0) });
        data.terrainLayers.Add(new TerrainLayer { layerPath = "Terrain", drawDrivenType = TerrainDrawDrivenType.GPUDriven });
        data.detailLayers.Add(new TerrainDetailLayer(TerrainDrawDrivenType.GPUDriven) { layerPath = "Terrain" });
        return data;
    }

    protected static SRPTerrain Show(SRPTerrainData data, Vector3 position = default, string name = "Terrain")
    {
        var home = new GameObject(name);
        home.SetActive(false);
        home.Transform.Position = position;
        data.terrainLayers[0].layerPath = data.detailLayers[0].layerPath = name;
        var terrain = home.AddComponent<SRPTerrain>();
        terrain.terrainData = data;
        home.SetActive(true);
        return terrain;
    }

    /// <summary>Adds red cubes of one metre.</summary>
    protected static TerrainDetailObj AddCubes(SRPTerrainData data, IEnumerable<Vector3> positions)
    {
        var material = new Material(Shader.Find("SrpEngine/TerrainDetail"));
        material.SetColor("_MainColor", new Color(1, 0, 0));
        material.SetFloat("_Sway", 0);
        var detail = new TerrainDetailObj { prefab = Box(new Vector3(0, -5000, 0), Vector3.One, material), positions = [.. positions] };
        data.detailLayers[0].detailObjs.Add(detail);
        return detail;
    }

    protected static IEnumerable<Vector3> Grid(int count, int columns, float spacing, float first = 20) =>
        Enumerable.Range(0, count).Select(i => new Vector3(first + i % columns * spacing, 0, first + i / columns * spacing));

    protected static Texture2D Solid(byte red, byte green, byte blue, byte alpha = 255, int size = 4, bool linear = false)
    {
        var texture = new Texture2D(size, size, mipMaps: true, linear: linear);
        texture.SetPixels32([.. Enumerable.Repeat(new Color32(red, green, blue, alpha), size * size)]);
        texture.Apply();
        return texture;
    }

    protected static void UseGpu(bool useGpu) => TerrainPaths.IsGroundGpuDriven = TerrainPaths.AreDetailsGpuDriven = useGpu;

    protected void Look(Vector3 from, float pitch, float yaw = 0) => Camera.Transform.SetPositionAndRotation(from, Rotations.Euler(pitch, yaw, 0));

    /// <summary>Runs the frames that culling results and read-backs need to arrive, and returns the screen.</summary>
    protected static Color32[] Settle()
    {
        ImageData image = null!;
        for (var frame = 0; frame < 3; frame++)
        {
            Frame.Run();
            image = Display.Screen.Read();
        }
        return MemoryMarshal.Cast<byte, Color32>(image.Rgba).ToArray();
    }

    /// <summary>How many pixels the first frame from here shows otherwise than the ones after it.</summary>
    protected int ErrorsAfterCut(Vector3 from, float pitch, float yaw = 0)
    {
        Look(from, pitch, yaw);
        Frame.Run();
        var first = MemoryMarshal.Cast<byte, Color32>(Display.Screen.Read().Rgba).ToArray();
        return Differences(first, Settle());
    }

    /// <summary>The strongest channel in the middle of the screen: green ground, a red cube or the blue background.</summary>
    protected static char Center()
    {
        Settle();
        return Hue(At(Display.Screen, 0.5f, 0.5f));
    }

    protected static char Hue(Color32 color) => color.R > color.G && color.R > color.B ? 'r' : color.G > color.B ? 'g' : 'b';

    protected static int Differences(Color32[] first, Color32[] second) =>
        first.Zip(second).Count(static pair => Math.Abs(pair.First.R - pair.Second.R) + Math.Abs(pair.First.G - pair.Second.G) > 6);
}
