using System.Numerics;

namespace SrpEngine.Taa;

/// <summary>Blends the jittered image with the reprojected result of the previous frame.</summary>
public sealed class TAAPass : IFeature, IDisposable
{
    public const string TaaShader = "Shaders/Pellin/TAA.shader";

    private const string m_ProfilerTag = "TAA Pass";

    private readonly ShaderCheck shaderCheck = new("temporal anti-aliasing");
    private readonly RenderTexture?[] historyBuffer = new RenderTexture?[2];

    private int indexWrite;
    private TAAData m_TaaData = new();
    private Material? m_Material;

    // The history is only valid for the camera that wrote it, in the frame after.
    private (int CameraId, long Frame) lastWrite;

    /// <summary>Whether the settings let this pass accumulate frames; jitter without that would only shake the image.</summary>
    internal static bool WillResolve(PipelineContext context) =>
        context.srpFeaturesSettings.IsQualityEnable(typeof(TAAPass))
        && context.srpFeaturesSettings.GetCom<TAAPassSetting>() is { feedback.Value: > 0f }
        && ShaderCheck.IsUsable(Shader.Find(TaaShader));

    public void Setup(TAAData data)
    {
        m_TaaData = data;
        var shader = Shader.Find(TaaShader);
        EngineObject.DestroyNow(m_Material);
        m_Material = shaderCheck.Passes(shader) ? new Material(shader) { HideFlags = HideFlags.DontUnload } : null;
    }

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.DepthMap;

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep == ProcessStep.PipelineDispose)
            Clear();
    }

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        // Without the jitter pass there is nothing to accumulate.
        if (m_Material == null || !m_TaaData.IsJittering || (pipelineContext.curCameraAtrributeFlag & AttributeFlag.DepthMap) == 0
            || pipelineContext.srpFeaturesSettings.GetCom<TAAPassSetting>() is not { } setting)
            return;
        var camera = pipelineContext.camera;
        RenderTextures.GetRenderTextureSize(setting.rtSize.Value, out var width, out var height);
        var descriptor = new RenderTextureDescriptor(Math.Max(width, 1), Math.Max(height, 1), RenderTextureFormat.DefaultHDR);
        var isNew = EnsureRenderTarget(ref historyBuffer[0], descriptor) | EnsureRenderTarget(ref historyBuffer[1], descriptor);
        var hasHistory = !isNew && lastWrite == (camera.InstanceId, Time.FrameCount - 1);
        lastWrite = (camera.InstanceId, Time.FrameCount);

        SetValues(m_Material, camera, setting, hasHistory ? historyBuffer[indexWrite] : null);
        indexWrite = 1 - indexWrite;
        var commands = CommandBuffer.Get(m_ProfilerTag);
        commands.SetKeyword(ShaderKeywordStrings.HighTAAQuality, setting.quality == 0);
        commands.SetKeyword(ShaderKeywordStrings.MiddleTAAQuality, setting.quality == 1);
        commands.SetKeyword(ShaderKeywordStrings.LOWTAAQuality, setting.quality == 2);
        // The image is resolved at its own size, however small the history is.
        RenderPipelineUtil.BlitToNextIntermediate(pipelineContext, commands, m_Material);

        commands = CommandBuffer.Get(m_ProfilerTag);
        commands.Blit(RenderTarget.Instance.GetIntermediateColorRT(), historyBuffer[indexWrite]);
        RenderPipelineUtil.RunAndRevertTarget(pipelineContext, commands);
    }

    /// <summary>Releases the history.</summary>
    public void Clear()
    {
        foreach (ref var history in historyBuffer.AsSpan())
            RenderTexture.ReleaseTemporary(ref history);
    }

    public void Dispose()
    {
        Clear();
        EngineObject.DestroyNow(m_Material);
    }

    /// <returns>Whether the texture is new, and so holds no history.</returns>
    private static bool EnsureRenderTarget(ref RenderTexture? texture, RenderTextureDescriptor descriptor)
    {
        if (texture != null && texture.Descriptor == descriptor)
            return false;
        RenderTexture.ReleaseTemporary(ref texture);
        texture = RenderTexture.GetTemporary(descriptor);
        return true;
    }

    private void SetValues(Material material, Camera camera, TAAPassSetting setting, RenderTexture? history)
    {
        var jitter = m_TaaData.sampleOffset * setting.spread.Value;
        material.SetMatrix(ShaderConstants._TAA_CurInvView, camera.WorldToCamera.Inverse());
        material.SetMatrix(ShaderConstants._TAA_CurInvProj, m_TaaData.projOverride.Inverse());
        material.SetMatrix(ShaderConstants._TAA_PrevViewProjM, m_TaaData.porjPreview * m_TaaData.viewPreview);
        material.SetVector(ShaderConstants._TAA_Params, new Vector4(jitter, history != null ? setting.feedback.Value : 0f, 0f));
        material.SetTexture(ShaderConstants._TAA_pre_texture, history);
        material.SetKeyword(ShaderKeywordStrings.ReducedHistory, setting.rtSize.Value != RtDimensionSize.Full);
    }

    private static class ShaderConstants
    {
        public static readonly int _TAA_Params = Shader.Id("_TAA_Params");
        public static readonly int _TAA_pre_texture = Shader.Id("_TAA_Pretexture");
        public static readonly int _TAA_PrevViewProjM = Shader.Id("_PrevViewProjM_TAA");
        public static readonly int _TAA_CurInvView = Shader.Id("_I_V_Current_jittered");
        public static readonly int _TAA_CurInvProj = Shader.Id("_I_P_Current_jittered");
    }

    private static class ShaderKeywordStrings
    {
        public const string HighTAAQuality = "_HIGH_TAA";
        public const string MiddleTAAQuality = "_MIDDLE_TAA";
        public const string LOWTAAQuality = "_LOW_TAA";
        public const string ReducedHistory = "_REDUCED_HISTORY";
    }
}
