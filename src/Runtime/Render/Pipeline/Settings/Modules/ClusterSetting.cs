namespace SrpEngine;

/// <summary>Settings of the cluster renderer, which draws baked scenes as triangle clusters culled on the GPU.</summary>
[ScriptOpen]
public sealed class ClusterSetting : DataAsset, ISetting
{
    public bool useCluster;
    public ComputeShader? cullingShader;
    public bool useTriangleCulling;
    public ComputeShader? triangleCullingShader;
    public CullingSizeSetting cullingSize = new();
    public EarlyZSetting earlyZ = new();

    [NotSaved]
    public bool isDirty;

    /// <summary>Also keeps the depth pass from drawing what the main pass would cull.</summary>
    public void MarkDirty()
    {
        isDirty = true;
        if (!cullingSize.useSizeCulling || !earlyZ.useSizeCulling)
            return;
        var (main, early) = (cullingSize.sizeSetting, earlyZ.sizeSetting);
        early.nearDistance = main.nearDistance;
        early.nearSize = MathF.Max(early.nearSize, main.nearSize);
        early.farDistance = main.farDistance;
        early.farSize = MathF.Max(early.farSize, main.farSize);
    }

    protected override void OnEnable()
    {
        cullingShader = cullingShader.OrNull() ?? ComputeShader.Find("SrpEngine/ClusterCulling");
        triangleCullingShader = triangleCullingShader.OrNull() ?? ComputeShader.Find("SrpEngine/ClusterTriangleCulling");
    }

    /// <summary>The smallest size drawn, in pixels, at two distances.</summary>
    [ScriptOpen]
    [Saved]
    public sealed class SizeSetting
    {
        public float nearDistance = 200f;
        public float nearSize = 25f;
        public float farDistance = 1000f;
        public float farSize = 50f;
    }

    [ScriptOpen]
    [Saved]
    public sealed class CullingSizeSetting
    {
        public bool useSizeCulling;
        public SizeSetting sizeSetting = new();
    }

    /// <summary>Settings of the depth pre-pass.</summary>
    [ScriptOpen]
    [Saved]
    public sealed class EarlyZSetting
    {
        public bool useEarlyZ;
        public bool includeAlphaTest;
        public bool useSizeCulling;
        public SizeSetting sizeSetting = new();
    }
}
