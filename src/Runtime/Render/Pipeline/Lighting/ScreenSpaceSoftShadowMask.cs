namespace SrpEngine;

/// <summary>Renders the main light's shadows into a low-resolution, blurred screen-space mask.</summary>
public static class ScreenSpaceSoftShadowMask
{
    /// <summary>The downsampling factor of the mask along each axis.</summary>
    private const int BLOCK_SIZE = 4;

    private const int SharpPass = 1;
    private const int BlurPass = 2;

    private static readonly int softShadowMaskSrcTexID = Shader.Id("_SoftShadowMaskSrcTex");
    private static readonly int softShadowMaskTexID = Shader.Id("_SoftShadowMaskTex");
    private static readonly int inverseViewProjectionId = Shader.Id("_InvVP");

    /// <summary>Leaves the mask in "_SoftShadowMaskTex", to be released after use.</summary>
    public static void Execute(PipelineContext context, bool isSoftShadows)
    {
        ExecuteSrcMask(context, isSoftShadows);
        ExecuteVagueMask(context);
    }

    public static void ReleaseMask(CommandBuffer cmd) => cmd.ReleaseTarget(softShadowMaskTexID);

    private static void ExecuteSrcMask(PipelineContext context, bool isSoftShadows)
    {
        var commands = CommandBuffer.Get("Screen Space SoftShadow Mask Set");
        commands.DisableKeyword(ShaderKeywordStrings.SoftShadows);
        commands.AcquireTarget(softShadowMaskSrcTexID, MaskDescriptor);
        commands.SetGlobalMatrix(inverseViewProjectionId, CameraUtility.GetGpuInvVpMatrix(context.camera, renderIntoTexture: true));
        commands.Blit(TargetId.None, TargetId.Named(softShadowMaskSrcTexID), Material(context), SharpPass);
        commands.SetKeyword(ShaderKeywordStrings.SoftShadows, isSoftShadows);
        context.Run(commands);
    }

    private static void ExecuteVagueMask(PipelineContext context)
    {
        var commands = CommandBuffer.Get("Screen Space SoftShadow Mask Avgue");
        commands.AcquireTarget(softShadowMaskTexID, MaskDescriptor);
        commands.Blit(TargetId.Named(softShadowMaskSrcTexID), TargetId.Named(softShadowMaskTexID), Material(context), BlurPass);
        commands.ReleaseTarget(softShadowMaskSrcTexID);
        context.Run(commands);
    }

    private static RenderTextureDescriptor MaskDescriptor =>
        new(Cameras.cameraWidth / BLOCK_SIZE, Cameras.camerHeight / BLOCK_SIZE, RenderTextureFormat.R8);

    private static Material Material(PipelineContext context) => context.TryGetSharedMaterial(context.shadowSetting.screenShadowShader!);
}
