using System.Numerics;
using SrpEngine;
using SrpEngine.Feature;

/// <summary>Mirrors the main camera's opaque image in the level plane through this object, and gives it to transparent shaders as "_ReflectTexture".</summary>
public sealed class SSPRFeature : Behaviour, IFeature
{
    private const float ThreadsPerAxis = 16f;

    private static readonly int destTexID = Shader.Id("_SSRPDestTex");
    private static readonly int zBufferID = Shader.Id("_SSPRZBuffer");
    private static readonly int opaqueTexID = Shader.Id("_CameraOpaqueTexture");
    private static readonly int reflectTexID = Shader.Id("_ReflectTexture");

    private readonly ShaderCheck check = new("screen-space reflection");
    private RenderTexture? destRt;
    private RenderTexture? zBufferRT;

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.DepthMap | AttributeFlag.SingleInPassEvent;

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        var shader = pipelineContext.resources.ssprShaders.ssprCS;
        var setting = pipelineContext.srpFeaturesSettings.GetCom<SSPRSetting>();
        var source = RenderTarget.Instance.GetIntermediateColorRT();
        if (!check.Has(shader, "compute shader") || setting == null || source == null || !pipelineContext.isMainCamera)
            return;
        var divisor = Math.Max((int)setting.rtSize.Value, 1);
        var (width, height) = (CeilingOf(Cameras.cameraWidth, divisor), CeilingOf(Cameras.camerHeight, divisor));
        if (destRt == null || destRt.Width != width || destRt.Height != height)
            ResetRT(width, height);

        var cmd = CommandBuffer.Get("SSPR");
        SetView(cmd, shader, pipelineContext.camera, new Vector4(width, height, 0f, 0f));
        Dispatch(cmd, shader, shader.FindKernel("SSPR_ClearRT"), source);
        Dispatch(cmd, shader, shader.FindKernel("SSPR_Cale"), source);
        // A game's own shader may write its colours while it scatters, and have no third kernel.
        if (shader.FindKernel("SSPR_Resolve") is >= 0 and var resolve)
            Dispatch(cmd, shader, resolve, source);
        cmd.SetGlobalTexture(reflectTexID, (Texture?)destRt);
        RenderPipelineUtil.RunAndRevertTarget(pipelineContext, cmd);
    }

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep == ProcessStep.PipelineDispose)
            ReleaseRT();
    }

    protected override void OnEnable() =>
        Features.Instance.AddFeature(this, CameraTagFlag.MainCamera, PassEvent.BeforeRenderingTransparents, isExecuteInEditMode: true);

    protected override void OnDisable()
    {
        ReleaseRT();
        Features.Instance.RemoveFeature(this);
    }

    private static int CeilingOf(int size, float divisor) => Math.Max((int)MathF.Ceiling(size / divisor), 1);

    private void SetView(CommandBuffer cmd, ComputeShader shader, Camera camera, Vector4 size)
    {
        var viewProjection = camera.Projection * camera.WorldToCamera;
        cmd.SetComputeVector(shader, Shader.Id("_WaterPlanePos"), new Vector4(Transform.Position, 0f));
        cmd.SetComputeVector(shader, Shader.Id("_SourceSize"), size);
        cmd.SetComputeVector(shader, Shader.Id("_DestSize"), size);
        cmd.SetComputeVector(shader, Shader.Id("_OffsetPos"), new Vector4(0f, -camera.ViewPosition.Y, 0f, 0f));
        cmd.SetComputeMatrix(shader, Shader.Id("_VPMatrix"), viewProjection);
        cmd.SetComputeMatrix(shader, Shader.Id("_InversePMatrix"), camera.Projection.Inverse());
        cmd.SetComputeMatrix(shader, Shader.Id("_InverseVMatrix"), camera.WorldToCamera.Inverse());
        cmd.SetComputeMatrix(shader, Shader.Id("_InverseVPMatrix"), viewProjection.Inverse());
    }

    private void Dispatch(CommandBuffer cmd, ComputeShader shader, int kernel, Texture source)
    {
        cmd.SetComputeTexture(shader, kernel, opaqueTexID, source);
        cmd.SetComputeTexture(shader, kernel, destTexID, (Texture?)destRt);
        cmd.SetComputeTexture(shader, kernel, zBufferID, (Texture?)zBufferRT);
        cmd.Dispatch(shader, kernel, CeilingOf(destRt!.Width, ThreadsPerAxis), CeilingOf(destRt.Height, ThreadsPerAxis), 1);
    }

    private void ResetRT(int width, int height)
    {
        ReleaseRT();
        destRt = RenderTexture.GetTemporary(new RenderTextureDescriptor(width, height, RenderTextureFormat.ARGB32) { RandomWrite = true, Linear = true });
        (destRt.Name, destRt.FilterMode, destRt.WrapMode) = ("_SSRPDestTex", FilterMode.Bilinear, TextureWrapMode.Clamp);
        zBufferRT = RenderTextures.GetRWTexture(width, height, "_SSPRZBuffer", RenderTextureFormat.RFloat);
    }

    private void ReleaseRT()
    {
        if (destRt != null)
            Shader.SetGlobalTexture(reflectTexID, null);
        RenderTextures.ReleaseTemporary(destRt);
        RenderTextures.ReleaseTemporary(zBufferRT);
        (destRt, zBufferRT) = (null, null);
    }
}
