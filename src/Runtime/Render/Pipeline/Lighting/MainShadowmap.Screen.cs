namespace SrpEngine;

// Screen-space shadows: resolved over the opaque frame instead of being sampled by each surface.
public sealed partial class MainShadowmap
{
    private const string SoftKeyword = "_SCREEN_SOFT_SHADOW";

    private static readonly int screenShadowIntensityId = Shader.Id("_ScreenShadowIntensity");
    private static readonly int screenShadowColorId = Shader.Id("_ScreenShadowColor");
    private static readonly int softShadowMaskTexId = Shader.Id("_SoftShadowMaskTex");

    /// <summary>Darkens what the camera has drawn so far where the main light doesn't reach, if the settings ask for it.</summary>
    public static void ResolveScreenSpaceShadow(PipelineContext context)
    {
        if (impl.isUseScreenShadow && context.shadowSetting.screenShadowShader is { } shader && shader != null)
            impl.Resolve(context, shader);
    }

    private void Resolve(PipelineContext context, Shader shader)
    {
        var isSoft = isUseScreenSoftShadow && (context.isMainCamera || context.isEditModeCamera);
        if (isSoft)
            ScreenSpaceSoftShadowMask.Execute(context, isSoftShadows);
        var targets = RenderTarget.Instance;
        var source = targets.GetActiveColorRT();
        var destination = targets.NextIntermediateColorRT(context, RenderBufferAction.ColorOnlyStore);
        var material = context.TryGetSharedMaterial(shader);
        if (isSoft)
            material.EnableKeyword(SoftKeyword);
        else
            material.DisableKeyword(SoftKeyword);
        var commands = CommandBuffer.Get("ResolveScreenSpaceShadow");
        commands.EnableKeyword(ShaderKeywordStrings.MainLightShadowScreen);
        if (isSoft)
        {
            commands.SetGlobalTexture(softShadowMaskTexId, TargetId.Named(softShadowMaskTexId));
            commands.EnableKeyword(ShaderKeywordStrings.SoftShadows);
        }
        commands.SetGlobalFloat(screenShadowIntensityId, context.shadowSetting.screenShadowIntensity);
        commands.SetGlobalColor(screenShadowColorId, context.shadowSetting.screenShadowColor);
        commands.Blit(source, destination, material, pass: 0);
        if (isSoft)
            ScreenSpaceSoftShadowMask.ReleaseMask(commands);
        context.Run(commands);
        targets.RevertRenderTarget(context);
    }
}
