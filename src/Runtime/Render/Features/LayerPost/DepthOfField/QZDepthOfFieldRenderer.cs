/*
 * Records depth of field as a chain of full-screen passes. The first derives the CoC from the lens
 * values, the next shrinks the image, then a bokeh pass and a post filter blur it, and the last
 * combines it with the untouched source into the destination. The kernel setting picks the bokeh
 * pass and also limits the CoC radius, so both go through the Kernel property.
 */
using PostMaths = SrpEngine.PostMaths;

namespace QZPostProcessing;

/// <summary>Blurs a half-size copy of the image by its circle of confusion (CoC) and combines it with the sharp one.</summary>
public sealed class QZDepthOfFieldRenderer : QZPostProcessEffectRenderer<QZDepthOfField>
{
    /// <summary>
    /// Members are numbered from 0 and used as shader pass indices, so removing or reordering one
    /// shifts those after it.
    /// </summary>
    private enum Pass
    {
        CoCCalculation,
        CoCTemporalFilter,
        DownsampleAndPrefilter,
        BokehSmallKernel,
        BokehMediumKernel,
        BokehLargeKernel,
        BokehVeryLargeKernel,
        PostFilter,
        Combine,
        DebugOverlay,
    }

    /// <summary>
    /// Clamped because it is added to a pass index; a stored value outside the enum would otherwise
    /// select an unrelated pass.
    /// </summary>
    private int Kernel => Math.Clamp((int)settings.kernelSize.value, (int)KernelSize.Small, (int)KernelSize.VeryLarge);

    public override DepthTextureMode GetCameraFlags() => DepthTextureMode.Depth;

    public override void Render(QZPostProcessRenderContext context)
    {
        var cmd = context.command;
        var sheet = context.propertySheets.Get(context.resources.shaders.depthOfField);
        var (distance, coefficient) = PostMaths.Lens(settings.focusDistance, settings.focalLength, settings.aperture, context.height);
        var maxCoC = CalculateMaxCoCRadius(context.screenHeight);
        sheet.properties.SetFloat(QZShaderIDs.Distance, distance);
        sheet.properties.SetFloat(QZShaderIDs.LensCoeff, coefficient);
        sheet.properties.SetFloat(QZShaderIDs.MaxCoC, maxCoC);
        sheet.properties.SetFloat(QZShaderIDs.RcpMaxCoC, 1f / maxCoC);
        sheet.properties.SetFloat(QZShaderIDs.RcpAspect, (float)context.screenHeight / context.screenWidth);

        cmd.BeginSample("DepthOfField");
        // A one-pixel side halves to 0, which GetScreenSpaceTemporaryRT replaces with the full
        // screen size.
        var (width, height) = (context.width / 2, context.height / 2);
        var coc = context.GetScreenSpaceTemporaryRT(cmd, QZShaderIDs.CoCTex, SelectFormat(RenderTextureFormat.R8, RenderTextureFormat.RHalf));
        var blurred = context.GetScreenSpaceTemporaryRT(cmd, QZShaderIDs.DepthOfFieldTex, context.sourceFormat, width, height);
        var bokeh = context.GetScreenSpaceTemporaryRT(cmd, QZShaderIDs.DepthOfFieldTemp, context.sourceFormat, width, height);
        cmd.BlitFullscreenTriangle(TargetId.None, coc, sheet, (int)Pass.CoCCalculation);
        cmd.BlitFullscreenTriangle(context.source, blurred, sheet, (int)Pass.DownsampleAndPrefilter);
        // The four bokeh passes follow each other in KernelSize order: Medium is 1, so 3 + 1
        // selects pass 4.
        cmd.BlitFullscreenTriangle(blurred, bokeh, sheet, (int)Pass.BokehSmallKernel + Kernel);
        // The post filter writes back into the prefiltered target, whose content the bokeh pass
        // has already consumed.
        cmd.BlitFullscreenTriangle(bokeh, blurred, sheet, (int)Pass.PostFilter);
        cmd.BlitFullscreenTriangle(context.source, context.destination, sheet, (int)Pass.Combine);
        // The targets are released only after the combine pass, the last one to be recorded.
        cmd.ReleaseTarget(QZShaderIDs.DepthOfFieldTemp);
        cmd.ReleaseTarget(QZShaderIDs.DepthOfFieldTex);
        cmd.ReleaseTarget(QZShaderIDs.CoCTex);
        cmd.EndSample();
        m_ResetHistory = false;
    }

    private static RenderTextureFormat SelectFormat(RenderTextureFormat primary, RenderTextureFormat secondary) =>
        primary.IsSupported() ? primary : secondary.IsSupported() ? secondary : RenderTextureFormat.Default;

    private float CalculateMaxCoCRadius(int screenHeight) => PostMaths.MaxCoCRadius(Kernel, screenHeight);
}
