/*
 * Draws the main camera's transparents into smaller colour and depth targets and blends the result
 * over the scene. The scene's depth is copied down first, DrawTransparentRenderers then fills the
 * small target, and both targets are released after the composite. A true result tells
 * DrawTransparents not to draw the renderers again.
 */
namespace SrpEngine;

// Low-resolution transparents: drawn into a smaller target, which is then composited over the scene.
public sealed partial class DrawPass
{
    private static readonly RenderTargetHandle rtColorHandle = new("_TransparentTexture");
    private static readonly RenderTargetHandle rtDepthHandle = new("_TransparentTextureDepth");

    private static bool IsApplyDiffMainTransparentResolution(PipelineContext context) =>
        context.isMainCamera && context.quality.mainCameraTransparentResolution < context.quality.mainCameraResolution;

    /// <returns>False if the camera's transparents are drawn at its own resolution.</returns>
    private bool TryDrawTransparentyInLowfResolution(PipelineContext context)
    {
        if (!IsApplyDiffMainTransparentResolution(context))
            return false;
        var targets = RenderTarget.Instance;
        var shaders = context.resources.builtinShaders;
        var size = context.quality.mainCameraTransparentResolution;
        // GetAttributeFlag asks for an intermediate target under the same condition that led here.
        var source = targets.GetIntermediateDepthRT()!;

        var commands = CommandBuffer.Get("BlitDepthToTransprent");
        commands.AcquireTarget(rtColorHandle.id, RenderTextures.GetHDRColorRtDescriptor(context, size, needAlpha: true));
        commands.AcquireTarget(rtDepthHandle.id, RenderTextures.GetDepthRtDescriptor(context, size, source.DepthBits), source.FilterMode);
        commands.Blit((TargetId)source, rtDepthHandle.Identifier(), context.TryGetSharedMaterial(shaders.copyDepth!));
        // Executed before the renderers are drawn, as they need the copied depth to be hidden
        // behind opaque geometry.
        context.context.Execute(commands);
        commands.Clear();

        // Colour is cleared so that only transparents are blended back, while depth is loaded to
        // keep the copy made above.
        targets.PushColorAndDepthRt(context, rtColorHandle.Identifier(), rtDepthHandle.Identifier(),
            RenderBufferAction.ColorOnlyStoreClearColor, RenderBufferAction.DepthOnlyLoad);
        DrawTransparentRenderers(context);
        targets.Pop(context);

        commands.Name = "BlitBackFromTransprent";
        commands.Blit(rtColorHandle.Identifier(), targets.GetIntermediateColorRT(), context.TryGetSharedMaterial(shaders.blendBlit!), pass: 0);
        commands.ReleaseTarget(rtColorHandle.id);
        commands.ReleaseTarget(rtDepthHandle.id);
        context.Run(commands);
        targets.RevertRenderTarget(context);
        return true;
    }
}
