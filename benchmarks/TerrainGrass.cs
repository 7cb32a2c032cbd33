using System.Numerics;
using SrpEngine;
using SrpEngine.Terrain;

namespace Benchmarks;

/// <summary>What a terrain with 250,000 tufts costs the main thread while the camera moves and sees 100,000 of them.</summary>
internal sealed class TerrainGrass : Benchmark
{
    private const double Goal = 2; // milliseconds
    private const int TuftsPerSide = 500;
    private const int Kinds = 4;
    private const float Size = 960f;
    private const int Resolution = 1025;

    public override bool NeedsDisplay => true;

    public override void Run()
    {
        using var folder = new TemporaryFolder();
        Application.Start(new ApplicationInfo { PersistentDataFolder = folder.Path });
        var pipeline = DataAsset.Create<QelRenderPipelineAsset>();
        var cpuSetting = pipeline.terrainSetting.detail.cpuSetting;
        cpuSetting.maxStrideCost = 10_000;
        GraphicsSettings.PipelineAsset = pipeline;
        SRPEngine.OnRuntimeInitializeOnLoadMethod();

        var camera = new GameObject("Camera") { Tag = Camera.MainTag }.AddComponent<Camera>();
        camera.Far = 500f;
        var tuft = Crowd.Ring(sides: 3);
        new GameObject("Terrain").AddComponent<SRPTerrain>().terrainData = CreateTerrain(tuft);
        var frame = 0;

        Measure("GPU-driven ground and grass", Goal);
        TerrainPaths.IsGroundGpuDriven = TerrainPaths.AreDetailsGpuDriven = false;
        Measure("CPU-instanced, one kind of four updated in each frame", Goal);
        cpuSetting.isSync = true;
        Measure("CPU-instanced, waiting for the job and updating all kinds", goal: null);

        Terrains.Instance.BeginGatherTriangles(1);
        MoveAndDraw();
        Report.AtLeast("tufts drawn in such a frame", Terrains.Instance.GetTriangles()![0] / (tuft.GetSubMesh(0).IndexCount / 3), "", 100_000);

        void Measure(string what, double? goal)
        {
            var (milliseconds, bytes) = Timing.Median(MoveAndDraw, warmUpRuns: 400);
            Report.AtMost(what, milliseconds, "ms", goal);
            Report.AtMost("allocated by such a frame", bytes, "bytes", 0);
        }

        void MoveAndDraw()
        {
            var (sin, cos) = MathF.SinCos(frame++ * MathF.Tau / 200f);
            camera.Transform.SetPositionAndRotation(new Vector3(480f + 3f * sin, 14f, 395f + 3f * cos), Rotations.Euler(8f, 6f * sin, 0f));
            Frame.Run();
        }
    }

    private static SRPTerrainData CreateTerrain(Mesh tuft)
    {
        var data = DataAsset.Create<SRPTerrainData>();
        data.terrainSize = new Vector3(Size, 10f, Size);
        data.heightmap.SetData([.. Enumerable.Range(0, Resolution * Resolution).Select(static i => 0.5f + 0.4f * MathF.Sin(i % Resolution * 0.05f))], Resolution);
        data.terrainSplats.splatItemList.Add(new TerrainSplatItem { splatTexture = Texture2D.Gray });
        data.terrainLayers.Add(new TerrainLayer { layerPath = "Terrain", drawDrivenType = TerrainDrawDrivenType.GPUDriven });

        var prefab = new GameObject("Tuft", typeof(MeshRenderer));
        prefab.SetActive(false);
        prefab.GetComponent<MeshFilter>()!.SharedMesh = tuft;
        prefab.GetComponent<MeshRenderer>()!.SharedMaterial = new Material(Shader.Find("SrpEngine/TerrainDetail"));
        var layer = new TerrainDetailLayer(TerrainDrawDrivenType.GPUDriven) { layerPath = "Terrain" };
        for (var kind = 0; kind < Kinds; kind++)
            layer.detailObjs.Add(new TerrainDetailObj { prefab = prefab });
        for (var i = 0; i < TuftsPerSide * TuftsPerSide; i++)
            layer.detailObjs[i % Kinds].positions.Add(new Vector3(480f, 0f, 450f) + new Vector3(i % TuftsPerSide - 250, 0f, i / TuftsPerSide - 250) * 0.5f);
        data.detailLayers.Add(layer);
        return data;
    }
}
