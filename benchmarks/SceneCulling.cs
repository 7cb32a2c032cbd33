using System.Numerics;
using SrpEngine;
using SrpEngine.LOD;
using SrpEngine.Modules;

namespace Benchmarks;

/// <summary>What LOD and culling of 50,000 scene objects cost the main thread while the camera flies over them.</summary>
internal sealed class SceneCulling : Benchmark
{
    private const double Goal = 1; // milliseconds
    private const int Columns = 250, Rows = 200;
    private const float Spacing = 8f; // metres

    public override bool NeedsDisplay => true;

    public override void Run()
    {
        var pipeline = DataAsset.Create<QelRenderPipelineAsset>();
        pipeline.lodSetting.useGPUDriven = false;

        // Every object is brought up to date in 25 frames.
        pipeline.lodSetting.cpuCullingSetting.updateSceneObjPerFrame = 2000;
        GraphicsSettings.PipelineAsset = pipeline;
        SRPEngine.OnRuntimeInitializeOnLoadMethod();
        Loaders.Instance.SetLodLoader(RingLoader());
        var camera = new GameObject("camera") { Tag = Camera.MainTag }.AddComponent<Camera>().Transform;
        CreateMap();

        // The first rounds of the circle swap and hide most objects once.
        var (milliseconds, bytes) = Timing.Median(Fly, warmUpRuns: 1500);
        Report.AtMost("whole frame with LOD and culling of 50,000 objects", milliseconds, "ms", Goal);
        Report.AtMost("allocated by such a frame", bytes, "bytes", 0);
        pipeline.lodSetting.analyze.off = true;
        Report.AtMost("the same with LOD off", Timing.Median(Fly).Milliseconds, "ms");

        void Fly()
        {
            var heading = Rotations.Euler(0f, Time.FrameCount * 0.5f, 0f);
            camera.SetPositionAndRotation(Vector3.Transform(new Vector3(-60f, 10f, 0f), heading), heading);
            Frame.Run();
        }
    }

    private static AssetDelegateLoader RingLoader()
    {
        var loader = new AssetDelegateLoader();
        loader.loadObjectDel = (_, _, name, _, session, _) => loader.OnObjectLoaded(session, Crowd.Ring(name == "coarse" ? 3 : 8));
        return loader;
    }

    private static void CreateMap()
    {
        var (map, mesh, material) = (new GameObject("map"), Crowd.Ring(24), new Material(Shader.Find("Brennik/Lit")));
        var (table, data) = (new SRPSceneData(), new SceneLODsData());
        table.CleanUp();
        SceneLODInfo[] levels = [default, new() { key = 1, screenSize = 0.1f, subAssetName = "reduced" }, new() { key = 2, screenSize = 0.04f, subAssetName = "coarse" }];
        data.meshInfos.Add(new SceneMeshInfo { lodCount = 2, cullScreenSize = 0.01f, lods = levels });
        for (var i = 0; i < Columns * Rows; i++)
        {
            var model = new GameObject("model", typeof(MeshRenderer));
            model.GetComponent<MeshFilter>()!.SharedMesh = mesh;
            model.GetComponent<MeshRenderer>()!.SharedMaterial = material;
            model.Transform.SetParent(map.Transform);
            model.Transform.Position = new Vector3(i % Columns - Columns / 2, 0f, i / Columns - Rows / 2) * Spacing;
            model.Transform.LocalScale = new Vector3(4f);
            table.transformGroups[0].transformPaths.Add(new SrpTransformPath { paths = [i] });
            data.keyList.Add(i);
            data.indexMap.Add(0);
            data.lightMapInfos.Add(new SceneLightMapInfo());
        }
        var sceneLod = map.AddComponent<SRPSceneLOD>();
        (sceneLod.srpSceneData, sceneLod.lodData) = (table, data);
    }
}
