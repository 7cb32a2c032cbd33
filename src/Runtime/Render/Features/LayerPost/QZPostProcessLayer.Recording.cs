/*
 * Records a camera's post-processing into one command buffer. BuildCommandBuffers fills the shared
 * context, copies the camera's image to a temporary target and calls Render, which draws the
 * built-in effects and then, if any are active, the after-stack effects and a final pass. The
 * steps hand the image on through the context's source and destination, so their order matters.
 */
using System.Numerics;

namespace QZPostProcessing;

// Recording a frame: the camera's copy, the built-in effects with their uber pass, the after-stack effects and the final pass.
public sealed partial class QZPostProcessLayer
{
    private static Vector4 DefaultFlip => GraphicsCapabilities.UvStartsAtTop ? new Vector4(1f, -1f, 0f, 1f) : new Vector4(1f, 1f, 0f, 0f);

    /// <summary>Records all effects from the context's source to its destination.</summary>
    [ScriptMember]
    public void Render(QZPostProcessRenderContext context)
    {
        // Asked before the built-ins are recorded, because the answer decides whether the uber
        // pass writes to the real destination or to an intermediate target.
        var hasAfterStack = qZLayerRenderInjection.HasActiveEffects(QZPostProcessEvent.AfterStack, context);
        RenderBuiltins(context, isFinalPass: !hasAfterStack);
        if (hasAfterStack)
            RenderFinalPass(context, qZLayerRenderInjection.RenderInjectionPoint(QZPostProcessEvent.AfterStack, context, "AfterStack"));
    }

    /// <summary>Lets the debug components on this object record; the frame itself doesn't call it.</summary>
    public void RenderBuiltinsDebug(QZPostProcessRenderContext context)
    {
        foreach (var debug in GameObject.GetComponents<QZPostProcessEffectRendererDebug>())
            debug.Render(context);
    }

    private static QZPropertySheet BeginComposite(QZPostProcessRenderContext context, Shader? shader)
    {
        // The factory returns the same sheet for a shader every time, so keywords and values of
        // the previous use must be cleared before effects add theirs.
        var sheet = context.uberSheet = context.propertySheets.Get(shader);
        sheet.ClearKeywords();
        sheet.properties.Clear();
        sheet.properties.SetVector(QZShaderIDs.UVTransform, DefaultFlip);
        return sheet;
    }

    private static void RenderFinalPass(QZPostProcessRenderContext context, int releaseTargetAfterUse)
    {
        var cmd = context.command;
        cmd.BeginSample("FinalPass");
        cmd.BlitFullscreenTriangle(context.source, context.destination, BeginComposite(context, context.resources.shaders.finalPass), 0);
        // Released only after the draw has been recorded, since that draw may read the target;
        // NoTarget is skipped.
        QZTargetPool.Release(cmd, releaseTargetAfterUse);
        cmd.EndSample();
    }

    private void BuildCommandBuffers(Camera camera)
    {
        var (context, cmd) = (m_CurrentContext, m_LegacyCmdBuffer);
        context.Reset();
        context.camera = camera;
        context.sourceFormat = camera.AllowHdr ? QZRuntimeUtilities.defaultHDRRenderTextureFormat : RenderTextureFormat.Default;
        context.resources = m_Resources != null ? m_Resources : QZRuntimeUtilities.defaultResources;
        context.propertySheets = m_PropertySheetFactory;
        context.command = cmd;
        // Must precede the camera copy below, whose material is created from the resources handed
        // in here.
        QZRuntimeUtilities.UpdateResources(context.resources);
        UpdateVolumeSystem(camera, cmd);
        // After the blending, so that depth of field has its depth texture in its very first frame.
        camera.DepthTextureMode = GetCameraFlags(context);

        // The effects read this copy because the camera's target is also the destination they
        // finally write to.
        var cameraCopy = m_TargetPool.AcquireScreenTarget(context);
        cmd.BuiltinBlit(TargetId.Camera, TargetId.Named(cameraCopy), QZRuntimeUtilities.copyStdMaterial, 0);
        (context.source, context.destination) = (TargetId.Named(cameraCopy), TargetId.Camera);
        Render(context);
        QZTargetPool.Release(cmd, cameraCopy);
        // Materials without a texture of their own would otherwise sample this global.
        cmd.SetGlobalTexture(QZShaderIDs.MainTex, TargetId.None);
    }

    private DepthTextureMode GetCameraFlags(QZPostProcessRenderContext context)
    {
        var flags = DepthTextureMode.None;
        // Combines the needs of the active effects only, starting from none, so a mode drops out
        // once no active effect asks for it.
        foreach (var bundle in m_Bundles!.Values)
        {
            if (bundle.IsActive(context))
                flags |= bundle.renderer.GetCameraFlags();
        }
        return flags;
    }

    private void RenderBuiltins(QZPostProcessRenderContext context, bool isFinalPass)
    {
        var cmd = context.command;
        var uber = BeginComposite(context, context.resources.shaders.uber);
        cmd.BeginSample("BuiltinStack");
        // Kept because the destination may be redirected below; it is put back after the uber draw
        // for the passes that follow.
        var finalDestination = context.destination;
        if (isFinalPass)
            uber.EnableKeyword("FINALPASS");
        else
            context.destination = TargetId.Named(m_TargetPool.AcquireScreenTarget(context));

        var depthOfFieldTarget = qZLayerRenderEffect.RenderEffect<QZDepthOfField>(context, useTempTarget: true);
        qZLayerRenderEffect.RenderEffect<QZBloom>(context, useTempTarget: false);
        qZLayerRenderEffect.RenderEffect<QZColorGrading>(context, useTempTarget: false);
        // Comes after the three effects, as their settings must be in the uber sheet when it is
        // drawn.
        cmd.BlitFullscreenTriangle(context.source, context.destination, uber, 0);

        (context.source, context.destination) = (context.destination, finalDestination);
        // Waits until the uber draw is recorded, because depth of field's output can be its
        // source.
        QZTargetPool.Release(cmd, depthOfFieldTarget);
        cmd.EndSample();
    }
}
