namespace SrpEngine;

/// <summary>The modules that keep the cost of scenes, effects and actors down.</summary>
[ScriptOpen]
public sealed class ModulesSetting : DataAsset, ISetting
{
    public string desc = "放置各项目组的通用功能模块设置，这些模块一般不处理业务逻辑, 只对性能优化或资源检测负责";

    /// <summary>What the bits of the asset masks below stand for.</summary>
    public List<string> assetMaskNames = [];
    public BoundsCullingSetting boundsCPUCulling = new();
    public EffectSetting effect = new();
    public SceneObjBoundsCullingSetting sceneObjBoundsCullingSetting = new();
    public ActorSetting actorSetting = new();
    public SceneSetting sceneSetting = new();
    public DynamicResoluctionSetting dynamicResoluction = new();
    public DynamicSortingOrderSetting dynamicSortingOrderSetting = new();

    public void MarkDirty()
    {
        effect.isDirty = true;
        actorSetting.isDirty = true;
        dynamicSortingOrderSetting.isDirty = true;
    }

    protected override void OnEnable()
    {
        sceneSetting.shadowCasterShader = sceneSetting.shadowCasterShader.OrNull() ?? Shader.Find("SrpEngine/ShadowProxy");
        sceneSetting.reflectionShader = sceneSetting.reflectionShader.OrNull() ?? Shader.Find("SrpEngine/ReflectionProxy");
    }

    [Saved]
    public sealed class BoundsCullingSetting
    {
        public bool useBoundsCpuCulling = true;
        public int budgetPerFrame = 10000;
    }

    [Saved]
    public sealed class SceneObjBoundsCullingSetting
    {
        /// <summary>Without it every scene object counts as visible.</summary>
        public bool useBoundsCulling = true;
        public int budgetPerFrame = 10000;
    }

    /// <summary>A lower resolution while the main camera moves. Files store it; it has no effect, as no camera supports it here.</summary>
    [Saved]
    public sealed class DynamicResoluctionSetting
    {
        public bool useDynaimcResoluction;
        public bool useAutoScaleInCameraMove;
        public float autoScaleMin = 0.7f;

        /// <summary>Change of the scale in one frame.</summary>
        public float autoScaleSpeed = 0.01f;
        public float autoResumeSpeed = 0.1f;
    }

    /// <summary>Settings for drawing scene renderers through proxies.</summary>
    [Saved]
    public sealed class SceneSetting
    {
        public bool useRendererProxy;
        public bool useLodMeshProxy;
        public Shader? shadowCasterShader;
        public Shader? reflectionShader;
    }

    /// <summary>How much detail characters get.</summary>
    [ScriptOpen]
    [Saved]
    public sealed class ActorSetting
    {
        [NotSaved]
        public bool isDirty;
        public bool useActorLod = true;
        public float screenSizeFactor = 1f;
        public float minDistance = 10f;
        public ActorLodFlag flag = ActorLodFlag.Auto;
        public int budgetPerFrame = 1000;
    }

    /// <summary>Chooses the LOD by screen size, or always the lowest.</summary>
    public enum ActorLodFlag { Auto = 0, Low = 1 }

    /// <summary>Which effects are skipped or simplified. Lists are searched for an item whose mask has a bit in common with the effect's.</summary>
    [ScriptOpen]
    [Saved]
    public sealed class EffectSetting
    {
        [NotSaved]
        public bool isDirty;
        public int budgetPerFrame = 10000;

        /// <summary>Gives effects sorting orders.</summary>
        public bool useOrder;
        public bool useCulling;
        public List<CullingItem> cullings = [];
        public bool useDistanceCulling;
        public List<CullingDistanceItem> cullingDistances = [];
        public bool useQualityLod;
        public List<QualityLodItem> qualityLods = [];

        /// <summary>Culls effects whose parts are small on average.</summary>
        public bool useAvageSizeCulling;
        public int[] avageSizeCullingDitance = [30, 40];
        public int avageSizeCountLimit = 3;
        public int avageSizeCalceSizeLimit = 20;
    }

    [Saved]
    public sealed class CullingItem
    {
        [AssetMaskAtrribute]
        public int assetMask = 1;
        public float cullingNear = 30f;
        public float screenSizeCulling = 0.1f;
    }

    [Saved]
    public sealed class CullingDistanceItem
    {
        [AssetMaskAtrribute]
        public int assetMask = 1;
        public int distance;
    }

    /// <summary>Beyond the distance an effect's quality is at least this low.</summary>
    [Saved]
    public sealed class QualityLodItem
    {
        [AssetMaskAtrribute]
        public int assetMask = 1;
        public float distance;
        public SRPQualityLevel QualityLevel;
    }

    /// <summary>Draws what is near before what is far by giving renderers sorting orders.</summary>
    [Saved]
    public sealed class DynamicSortingOrderSetting
    {
        [NotSaved]
        public bool isDirty;
        public bool useDynaimcSortingOrder;

        /// <summary>The first item of a renderer's type counts.</summary>
        public List<DynamicSortingOptimizeItem> sortOptimizes = [];
    }

    [Saved]
    public sealed class DynamicSortingOptimizeItem
    {
        public SortingAssetType assetType;

        /// <summary>From here on a renderer counts as far, in metres.</summary>
        public int distance;
    }

    public enum SortingAssetType { Scene = 0, Role = 1 }
}
