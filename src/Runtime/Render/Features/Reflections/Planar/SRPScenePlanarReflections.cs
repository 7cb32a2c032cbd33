using SrpEngine.PVS;

namespace SrpEngine.Feature;

/// <summary>Gives a scene's level water and floors their mirror images, a mirrored sky, and a copy of the opaque scene to refract.</summary>
public sealed partial class SRPScenePlanarReflections : Behaviour, IFeature
{
    public List<GameObject?> planars = [];

    /// <summary>For each plane, its key in <see cref="sceneData"/>.</summary>
    public List<int> planarKeys = [];

    public SRPSceneData? sceneData;
    public bool dayNightOn;
    public CameraTagFlag cameraFlag = CameraTagFlag.MainCamera;

    /// <summary>How many planes reflect at once; 0 leaves it to the profile.</summary>
    public int maxReflectNum;

    public bool refractionFormatFull;

    private readonly List<PlanarRenderItem> renderList = [];
    private readonly PlanarReflectionCullings cullings = new();
    private readonly HashSet<GameObject> notCullGo = [];
    private bool isDirty = true;
    private bool hasPlanarVisible = true;
    private bool isRenderPass = true;

    /// <summary>Adds a plane. One that isn't culled always reflects, until the list changes again.</summary>
    public void AddPlanar(GameObject planar, bool isCull)
    {
        planars.Add(planar);
        if (!isCull)
            notCullGo.Add(planar);
        isDirty = true;
    }

    public void RemovePlanar(GameObject planar)
    {
        var index = planars.IndexOf(planar);
        if (index < 0)
            return;
        planars.RemoveAt(index);
        if (index < planarKeys.Count)
            planarKeys.RemoveAt(index);
        isDirty = true;
    }

    public void EnableRenderPass() => isRenderPass = true;

    public void DisableRenderPass()
    {
        isRenderPass = false;
        ReleaseReflections();
    }

    /// <summary>Builds the lists of planes anew.</summary>
    public void Initialize()
    {
        Dispose();
        for (var i = 0; i < planars.Count; i++)
        {
            var renderer = planars[i].OrNull()?.GetComponent<MeshRenderer>();
            if (renderer == null || renderer.SharedMaterial == null || planars.IndexOf(planars[i]) < i)
                continue;
            var item = new PlanarRenderItem(renderer, renderList.Count, dayNightOn);
            renderList.Add(item);
            var root = item.transform.Parent;
            var sceneIndex = sceneData != null && root != null && i < planarKeys.Count ? sceneData.GetTransform(planarKeys[i], root, out _) : -1;
            cullings.AddPlanar(item.transform, isCull: !notCullGo.Contains(renderer.GameObject), sceneIndex);
        }
        notCullGo.Clear();
    }

    /// <summary>Releases all textures and gives the planes their shared materials back.</summary>
    public void Dispose()
    {
        cullings.RemoveAllPlanars();
        foreach (var item in renderList)
            item.Dispose();
        renderList.Clear();
        ReleaseSky();
    }

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext)
    {
        var setting = SettingOf(pipelineContext);
        if (!hasPlanarVisible || setting == null || SkipsRefraction(pipelineContext))
            return AttributeFlag.None;
        if (setting.useRefractionTex.Value)
            return AttributeFlag.Intermediate | AttributeFlag.DepthMap;
        return setting.useDepthTex.Value ? AttributeFlag.DepthMap : AttributeFlag.None;
    }

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep == ProcessStep.PipelineDispose)
            ReleaseReflections();
        var setting = SettingOf(pipelineContext);
        if (setting == null)
            return;
        if (processStep != ProcessStep.CameraRenderBegin || !(pipelineContext.isMainCamera || pipelineContext.isEditModeCamera || pipelineContext.isUISceneCamera))
            return;
        if (isDirty || setting.isDirty)
        {
            isDirty = setting.isDirty = false;
            Initialize();
        }
        var reflectNum = maxReflectNum != 0 ? maxReflectNum : setting.maxReflectNum.Value;
        hasPlanarVisible = cullings.OnCulling(pipelineContext, setting.minShowCullScreenSize.Value, setting.cullObjScale.Value, reflectNum);
    }

    protected override void OnEnable()
    {
        Features.Instance.AddFeature(this, cameraFlag, PassEvent.BeforeEarlyDrawPass, isExecuteInEditMode: true);
        Features.Instance.AddFeature(this, cameraFlag, PassEvent.AfterRenderingOpaques, isExecuteInEditMode: true);
        isDirty = isRenderPass = true;
    }

    protected override void OnDisable()
    {
        Features.Instance.RemoveFeature(this);
        Dispose();
    }

    private void ReleaseReflections() => renderList.ForEach(static item => item.ReleaseReflection());

    private static SRPScenePlanarReflectionsSetting? SettingOf(PipelineContext context) => context.srpFeaturesSettings.GetCom<SRPScenePlanarReflectionsSetting>();

    private static bool SkipsRefraction(PipelineContext context) =>
        context.optimize.openScenePlanarOcclusionCulling && !SRPSceneOcclusionCulling.IsPlanarHighQuality();
}
