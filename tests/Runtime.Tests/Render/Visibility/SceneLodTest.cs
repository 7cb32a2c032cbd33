using System.Numerics;
using SrpEngine;
using SrpEngine.LOD;
using SrpEngine.Modules;
using SrpEngine.PVS;

namespace Runtime.Tests.Render.Visibility;

/// <summary>A test with a map of cubes, whose mesh has levels below the screen sizes 0.05 and 0.02 and is hidden below 0.008.</summary>
public abstract class SceneLodTest : VisibilityTest
{
    protected const uint ShadowedLayers = (uint)(RenderingLayerMask.Default | RenderingLayerMask.ShadowCaster);

    protected SceneLodTest()
    {
        (Map, Models) = (new GameObject("Map"), new GameObject("Models"));
        Map.SetActive(false);
        Models.Transform.SetParent(Map.Transform);
        Table.CleanUp();
        SceneLod = Map.AddComponent<SRPSceneLOD>();
        (SceneLod.lodCullingRoot, SceneLod.lodData, SceneLod.srpSceneData) = (Models, Data, Table);
        Data.meshInfos.Add(new SceneMeshInfo { lodCount = 2, cullScreenSize = 0.008f, lods = [default, Level(1, 0.05f), Level(2, 0.02f)] });
        Settings.useGPUDriven = false;
        Settings.cpuCullingSetting.sync = true;
        Settings.cpuCullingSetting.minDistance = Settings.gpuCullingSetting.minDistance = 2f;
        Loaders.Instance.SetLodLoader(Loader);

        static SceneLODInfo Level(int level, float size) => new() { key = level, level = level, screenSize = size, subAssetName = $"level {level}" };
    }

    protected GameObject Map { get; }

    protected GameObject Models { get; }

    protected SRPSceneData Table { get; } = new();

    protected SceneLODsData Data { get; } = new();

    protected SRPSceneLOD SceneLod { get; }

    protected MeshLoader Loader { get; } = new();

    protected LodSetting Settings => Pipeline.lodSetting;

    /// <summary>0 for the full mesh, −1 if the renderer is hidden.</summary>
    protected static int LevelOf(Renderer renderer)
    {
        var mesh = renderer.GetComponent<MeshFilter>()!.SharedMesh!;
        return renderer.ForceRenderingOff ? -1 : mesh == BuiltInMeshes.Cube ? 0 : mesh.Name[^1] - '0';
    }

    protected MeshRenderer AddModel(float distance, Material? material = null)
    {
        var renderer = CubeAt(distance, material);
        renderer.RenderingLayerMask = ShadowedLayers;
        Data.keyList.Add(AddToTable(0, renderer.Transform, Models));
        Data.indexMap.Add(0);
        Data.lightMapInfos.Add(new SceneLightMapInfo());
        return renderer;
    }

    /// <returns>The object's key.</returns>
    protected int AddToTable(int group, Transform child, GameObject root)
    {
        child.SetParent(root.Transform);
        Table.transformGroups[group].transformPaths.Add(new SrpTransformPath { paths = [child.SiblingIndex] });
        return SRPSceneData.PackKey(group, child.SiblingIndex);
    }

    /// <summary>One cell around the camera, 2 metres wide.</summary>
    protected SRPSceneOcclusionCulling AddCell(params byte[] visibleSet)
    {
        var corner = Camera.Transform.Position - Vector3.One;
        var cells = new GameObject("Cells").AddComponent<SRPSceneOcclusionCulling>();
        cells.data = new PVSData { originalPoint = corner, cellSize = new(2f), cells = [new() { point = corner, extents = new(2f) }], infos = [new(visibleSet)] };
        return cells;
    }

    /// <summary>Answers at once, with a cube that bears the name asked for.</summary>
    protected sealed class MeshLoader : IAssetLoader
    {
        public bool Fails { get; set; }

        public int Requests { get; private set; }

        public List<EngineObject> Lent { get; } = [];

        public int LoadObject(string bundleName, string assetName, string subAssetName, Type type, Action<EngineObject?> callback)
        {
            var cube = BuiltInMeshes.Cube;
            if (!Fails)
                Lent.Add(new Mesh { Name = subAssetName, Vertices = cube.Vertices, Triangles = cube.Triangles, Bounds = cube.Bounds });
            callback(Fails ? null : Lent[^1]);
            return ++Requests;
        }

        public int LoadObjectAsync(string bundleName, string assetName, string subAssetName, Type type, Action<EngineObject?> callback) =>
            LoadObject(bundleName, assetName, subAssetName, type, callback);

        public void ReleaseObject(EngineObject obj) => Assert.True(Lent.Remove(obj));

        public void StopLoad(int session) => Assert.Fail("No load is under way.");
    }
}
