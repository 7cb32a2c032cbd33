namespace SrpEngine;

/// <summary>
/// All settings of the render pipeline. A file may leave any of them out: groups and assets that it doesn't name have their
/// default values.
/// </summary>
[ScriptOpen]
public sealed class QelRenderPipelineAsset : RenderPipelineAsset
{
    private static readonly string[] layerMaskNames = new string[32];

    public PipelineResources builtinResources = null!;

    /// <summary>Overrides the built-in resources wherever it provides one.</summary>
    public BasePipelineResources? userResources;

    public SrpFeaturesProfile srpFeaturesSetting = null!;
    public FeaturesSettings featuresSetting = null!;
    public TerrainSetting terrainSetting = null!;
    public ClusterSetting clusterSetting = null!;
    public Culling.CullingSetting cullingSetting = null!;
    public ModulesSetting modulesSetting = null!;
    public LodSetting lodSetting = null!;
    public PipelineOptimizeSetting optimizeSetting = null!;
    public GPUDrivenFlag gpuDrivenFlag;
    public DepthMapOption depthmap = DepthMapOption.Auto;
    public PipelineShadowSetting shadow = new();
    public PipelinePostProcessingSetting postProcessing = new();
    public PipelineQualitySetting quality = new();
    public PipelineAnalyzeSetting analyzeSetting = new();

    /// <summary>Features that are assets themselves; null entries are skipped.</summary>
    public List<BaseScriptableRender?> renderFeatures = [];

    /// <summary>The registered ones. They take part as long as the list above holds them.</summary>
    private readonly List<BaseScriptableRender> lastRenderFeautes = [];
    private bool isDirty = true;

    public override string[] RenderingLayerNames
    {
        get
        {
            builtinResources.GetRenderingLayerMaskNames(layerMaskNames);
            userResources.OrNull()?.GetRenderingLayerMaskNames(layerMaskNames);
            return layerMaskNames;
        }
    }

    public override Material? DefaultMaterial => Choose(static resources => resources.defaultMaterial);

    public override Material? DefaultParticleMaterial => Choose(static resources => resources.defaultParticleMaterial);

    public override Material? DefaultTerrainMaterial => Choose(static resources => resources.defaultTerrainMaterial);

    public override Material? DefaultUiMaterial => Choose(static resources => resources.defaultUIMaterial);

    public override Shader? DefaultShader => Choose(static resources => resources.defaultShader);

    public override Shader? TerrainDetailGrassShader => Choose(static resources => resources.terrainDetailGrassShader);

    public override bool SupportsShadows => shadow.isSupportShadow;

    public override RenderPipeline CreatePipeline()
    {
        MarkDirty();
        return new QelRenderPipeline(this);
    }

    /// <summary>Call this after changing settings, so that modules rebuild what they derived from them.</summary>
    public void MarkDirty()
    {
        isDirty = true;
        terrainSetting.MarkDirty();
        clusterSetting.MarkDirty();
        lodSetting.MarkDirty();
        modulesSetting.MarkDirty();
        optimizeSetting.MarkDirty();
    }

    /// <summary>Hands the settings to the context of a new frame.</summary>
    public void GetSetting(PipelineContext context)
    {
        context.resources = builtinResources;
        context.quality = quality;
        context.optimize = optimizeSetting;
        context.postProcessing = postProcessing;
        context.featuresSetting = featuresSetting;
        context.srpFeaturesSettings = srpFeaturesSetting;
        context.terrainSetting = terrainSetting;
        context.clusterSetting = clusterSetting;
        context.cullingSetting = cullingSetting;
        context.modulesSetting = modulesSetting;
        context.lodSetting = lodSetting;
        context.depthMapOption = depthmap;
        context.shadowSetting = shadow;
        context.analyzeSetting = analyzeSetting;
        context.renderFeatures = renderFeatures;
        context.gpuDrivenFlag = gpuDrivenFlag;
        TryAddConfigureFeatures();
        isDirty = false;
        shadow.Update(context);
    }

    /// <summary>Registers the listed features anew if the list or one of them has changed.</summary>
    public void TryAddConfigureFeatures()
    {
        if (!isDirty && !lastRenderFeautes.Exists(static feature => feature.isDirty))
            return;
        foreach (var feature in lastRenderFeautes)
            Features.Instance.RemoveFeature(feature);
        lastRenderFeautes.Clear();
        foreach (var feature in renderFeatures)
        {
            if (feature == null)
                continue;
            feature.Startup();
            lastRenderFeautes.Add(feature);
        }
    }

    protected override void OnEnable()
    {
        Complete(ref builtinResources);
        Complete(ref srpFeaturesSetting);
        Complete(ref featuresSetting);
        Complete(ref terrainSetting);
        Complete(ref clusterSetting);
        Complete(ref cullingSetting);
        Complete(ref modulesSetting);
        Complete(ref lodSetting);
        Complete(ref optimizeSetting);
        if (shadow.screenShadowShader == null)
            shadow.screenShadowShader = Shader.Find("SrpEngine/ScreenShadow");
    }

    private static void Complete<T>(ref T settings) where T : DataAsset
    {
        if (settings == null)
            settings = DataAsset.Create<T>();
    }

    private T? Choose<T>(Func<BasePipelineResources, T?> resource) where T : EngineObject
    {
        var own = userResources != null ? resource(userResources) : null;
        return own != null ? own : resource(builtinResources);
    }
}
