using System.Numerics;
using SrpEngine.LOD;
using SrpEngine.Modules;

namespace SrpEngine;

/// <summary>The root component of a map: registers its instance lists, sorting orders and proxy renderers while it is enabled.</summary>
[ScriptOpen]
public sealed class SRPScene : Behaviour
{
    /// <summary>The asset's category, for authoring tools.</summary>
    public AssetMaskFlag assetMask = AssetMaskFlag.Scene;

    /// <summary>The objects that <see cref="instances"/> were made from, for authoring tools.</summary>
    public GameObject? instancingObjectsBake;
    public SRPSceneData? sceneData;

    /// <summary>The parent of the static models.</summary>
    public GameObject? modelsRoot;
    public SRPSceneLOD? sceneLOD;
    public List<InstancingDrawItem> instances = [];

    private readonly List<int> instatncingKeys = [];
    private readonly List<MeshRenderer> meshRenderers = [];
    private SRPSceneRendererProxys? rendererProxys;

    /// <summary>Where the scene's lightmaps started in the lightmap table when the instance lists were registered.</summary>
    private int firstLightmap;

    public void SetInstances(List<InstancingDrawItem> list)
    {
        DelInstancing();
        instances = list;
        if (IsActiveAndEnabled)
            CreateInstancing();
    }

    protected override void OnEnable()
    {
        CreateInstancing();
        modelsRoot.OrNull()?.GetComponentsInChildren(meshRenderers);
        rendererProxys = new SRPSceneRendererProxys(this, meshRenderers, sceneLOD);
        StaticSortingOrders.Instance.AddRenderers(meshRenderers);
    }

    protected override void OnFrame() => rendererProxys?.Update();

    protected override void OnLateFrame()
    {
        // The scene's lightmaps may enter the table after this component was enabled.
        if (instatncingKeys.Count > 0 && SceneLightmaps.FirstIndexFor(this) != firstLightmap)
            SetInstances(instances);
    }

    protected override void OnDisable()
    {
        DelInstancing();
        rendererProxys?.Dispose();
        rendererProxys = null;
        StaticSortingOrders.Instance.RemoveRenderers(meshRenderers);
        meshRenderers.Clear();
    }

    private void CreateInstancing()
    {
        firstLightmap = SceneLightmaps.FirstIndexFor(this);
        foreach (var item in instances)
        {
            if (item.mesh == null || item.material == null)
                continue;
            var lightmapIndex = item.lightmapIndex < 0 ? item.lightmapIndex : firstLightmap + item.lightmapIndex;
            Events.Try(() => instatncingKeys.Add(GPUInstances.Instance.AddInstancing(
                item.mesh, item.material, item.matrices, item.oddNegativeScaling, lightmapIndex, item.lightmapScaleOffsets)));
        }
    }

    private void DelInstancing()
    {
        instatncingKeys.ForEach(GPUInstances.Instance.RemoveInstancing);
        instatncingKeys.Clear();
    }

    /// <summary>Instances of one mesh that are drawn without scene objects.</summary>
    [Saved]
    public sealed class InstancingDrawItem
    {
        public Mesh? mesh;
        public Material? material;

        /// <summary>Whether the instances are mirrored.</summary>
        public bool oddNegativeScaling;
        public Matrix4[] matrices = [];

        /// <summary>The index among the scene's own lightmaps; negative without a lightmap.</summary>
        public int lightmapIndex = -1;
        public List<Vector4> lightmapScaleOffsets = [];
    }
}
