using System.Numerics;
using SrpEngine.Culling;

namespace SrpEngine;

/// <summary>What all steps of a frame share: its settings, the camera being drawn, and what that camera sees and needs.</summary>
public sealed class PipelineContext(QelRenderPipelineAsset asset)
{
    private readonly Dictionary<Shader, Material> sharedMaterials = [];

    public readonly QelRenderPipelineAsset setting = asset;

    // Taken from the asset at the start of each frame.
    public PipelineResources resources = null!;
    public SrpFeaturesProfile srpFeaturesSettings = null!;
    public FeaturesSettings featuresSetting = null!;
    public TerrainSetting terrainSetting = null!;
    public ClusterSetting clusterSetting = null!;
    public CullingSetting cullingSetting = null!;
    public ModulesSetting modulesSetting = null!;
    public LodSetting lodSetting = null!;
    public PipelineQualitySetting quality = null!;
    public PipelineOptimizeSetting optimize = null!;
    public PipelinePostProcessingSetting postProcessing = null!;
    public PipelineShadowSetting shadowSetting = null!;
    public PipelineAnalyzeSetting analyzeSetting = null!;
    public List<BaseScriptableRender?> renderFeatures = null!;
    public DepthMapOption depthMapOption;
    public GPUDrivenFlag gpuDrivenFlag;

    public RenderContext context = null!;

    public Camera camera = null!;
    public CameraTag cameraTag;

    /// <summary>The camera's index among those of this frame; −1 before the first.</summary>
    public int cameraRenderIndex = -1;

    public CullingResults cullingResults = null!;

    /// <summary>The main light's index among the visible lights, or −1.</summary>
    public int mainLightIndex = -1;
    public int additionalLightCount;

    /// <summary>What has been computed for this camera already; see <see cref="Cameras"/>.</summary>
    public CameraCalcedFlag calcedFlag;

    /// <summary>What this camera needs.</summary>
    public AttributeFlag curCameraAtrributeFlag;

    /// <summary>What this camera and all later ones of the frame need.</summary>
    public AttributeFlag camerasAttributeFlag;

    /// <summary>What the later cameras of the frame need.</summary>
    public AttributeFlag nextCamerasAttributeFlag;

    /// <summary>The Hi-Z pyramid for GPU occlusion culling, and the view-projection matrix, camera position and frame it was built with.</summary>
    public RenderTexture? lastHizMipmap;
    public Matrix4 lastVpMatrix;
    public Vector3 lastHizPosition;
    public long lastHizFrame;

    /// <summary>When the main camera's world was last seen from elsewhere, by a reflection or another camera.</summary>
    internal long lastOtherViewFrame = -2;

    public ReadOnlySpan<VisibleLight> visibleLights => cullingResults.VisibleLights;

    public bool isMainCamera => cameraTag == CameraTag.MainCamera;

    public bool isEditModeCamera => cameraTag == CameraTag.SceneCamera;

    public bool isUIcamera => cameraTag == CameraTag.UICamera;

    public bool isUISceneCamera => cameraTag == CameraTag.UISceneCamera;

    /// <summary>Copies the asset's settings for this frame.</summary>
    public void AssemblySetting()
    {
        setting.GetSetting(this);
        Shader.MaximumLod = (int)quality.shaderQuality;
        ShaderPrecompiler.SetQualityKeyword(ShaderKeywordStrings.MainLightShadowCascades, shadowSetting.GetCascadesCount() > 1);
        RenderBufferAction.isEnableOptimize = optimize.useRenderBuffAction;
        Profilings.maxProfillingLevel = (ProfilingLevel)analyzeSetting.profillingLevel;
    }

    public void OnMonitorRenderBegin() => cameraRenderIndex = -1;

    /// <summary>Clears the values cached for the previous camera.</summary>
    public void OnCameraRenderBegin()
    {
        mainLightIndex = -1;
        additionalLightCount = 0;
        calcedFlag = CameraCalcedFlag.None;
    }

    public void SetCamera(Camera camera)
    {
        this.camera = camera;
        cameraTag = Cameras.GetCameraTag(camera);
    }

    /// <summary>The shared material with which the pipeline draws a shader.</summary>
    public Material TryGetSharedMaterial(Shader shader)
    {
        if (!sharedMaterials.TryGetValue(shader, out var material) || material == null)
            sharedMaterials[shader] = material = new Material(shader) { HideFlags = HideFlags.DontUnload | HideFlags.DontSave };
        return material;
    }

    /// <summary>Runs an optional part of the frame. If it throws, the error is logged and the rest is drawn as if the part had done nothing.</summary>
    /// <param name="part">Handed to the delegate, which can be static then.</param>
    /// <param name="run">Runs the part.</param>
    public void TryRun<T>(T part, Action<T, PipelineContext> run)
    {
        var targets = RenderTarget.Instance.Save();
        if (Events.TryCall(run, (part, context: this), static (run, at) => run(at.part, at.context)) is not null)
            RenderTarget.Instance.Restore(this, targets);
    }

    /// <summary>Executes the commands and returns their buffer to the pool.</summary>
    public void Run(CommandBuffer commands)
    {
        context.Execute(commands);
        CommandBuffer.Release(commands);
    }

    public void OnPipelineDispose()
    {
        foreach (var material in sharedMaterials.Values)
            EngineObject.DestroyNow(material);
        sharedMaterials.Clear();
        camera = null!;
    }
}
