namespace SrpEngine;

/// <summary>The modules that keep the cost of scenes, effects and actors down.</summary>
[ScriptOpen]
public sealed partial class ModulesSetting : DataAsset, ISetting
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

    /// <summary>Lower quality while the main camera moves.</summary>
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
}
