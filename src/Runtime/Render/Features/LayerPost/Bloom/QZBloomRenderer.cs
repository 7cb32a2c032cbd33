/*
 * Records a glow in two sweeps: the source is filtered down a chain of targets, then combined
 * upwards from the last level into a second chain. Init must run before Render, which addresses
 * both chains by the ids stored there. Render publishes the result as a global texture, and
 * ApplyToUber passes its strength and optional dirt texture to the uber sheet.
 */
using System.Numerics;
using SrpEngine;

namespace QZPostProcessing;

/// <summary>Blurs the bright parts of the image down a pyramid and up again, for the uber pass to add.</summary>
public sealed class QZBloomRenderer : QZPostProcessEffectRenderer<QZBloom>
{
    private const int k_MaxPyramidSize = 8;

    private readonly (int down, int up)[] m_Pyramid = new (int, int)[k_MaxPyramidSize];

    /// <summary>
    /// The values go to the blits as pass indices, so they must match the bloom shader's pass
    /// order.
    /// </summary>
    private enum Pass { Prefilter = 1, Downsample = 3, Upsample = 5 }

    public override void Init()
    {
        for (var i = 0; i < m_Pyramid.Length; i++)
            m_Pyramid[i] = (Shader.Id("_BloomMipDown" + i), Shader.Id("_BloomMipUp" + i));
    }

    public override void Render(QZPostProcessRenderContext context)
    {
        var cmd = context.command;
        var sheet = context.propertySheets.Get(context.resources.shaders.bloom);
        var divisor = Math.Max(settings.anamorphicRatio.value, 1);
        // Neither side drops below one pixel; 1920 x 1080 at a ratio of 3 starts at 640 x 360.
        var (width, height) = (Math.Max(context.screenWidth / divisor, 1), Math.Max(context.screenHeight / divisor, 1));
        // Diffusion 0 still gives one level, and 7 or more gives eight, which keeps the indices
        // inside m_Pyramid.
        var levels = Math.Clamp(settings.diffusion.value, 0, k_MaxPyramidSize - 1) + 1;
        // The fraction of an octave keeps the glow's size steady while the resolution changes.
        var octaves = MathF.Log2(Math.Max(width, height));
        // Stays from 0.5 up to just under 1.5: a longer side of 640 has a log2 of about 9.32,
        // which gives 0.82.
        var sampleScale = 0.5f + octaves - MathF.Floor(octaves);
        sheet.properties.SetFloat(QZShaderIDs.SampleScale, sampleScale);
        sheet.properties.SetVector(QZShaderIDs.Threshold, PostMaths.ThresholdCurve(settings.threshold, settings.softKnee));

        cmd.BeginSample("BloomPyramid");
        var last = context.source;
        for (var i = 0; i < levels; i++)
        {
            var down = context.GetScreenSpaceTemporaryRT(cmd, m_Pyramid[i].down, context.sourceFormat, width, height);
            context.GetScreenSpaceTemporaryRT(cmd, m_Pyramid[i].up, context.sourceFormat, width, height);
            cmd.BlitFullscreenTriangle(last, down, sheet, (int)(i == 0 ? Pass.Prefilter : Pass.Downsample));
            last = down;
            if (settings.boolSmaller)
                (width, height) = (Math.Max(width / 2, 1), Math.Max(height / 2, 1));
        }
        // The lowest down target is already in last, so this starts one level above it; with a
        // single level nothing runs.
        for (var i = levels - 2; i >= 0; i--)
        {
            cmd.SetGlobalTexture(QZShaderIDs.BloomTex, TargetId.Named(m_Pyramid[i].down));
            cmd.BlitFullscreenTriangle(last, TargetId.Named(m_Pyramid[i].up), sheet, (int)Pass.Upsample);
            last = TargetId.Named(m_Pyramid[i].up);
        }
        cmd.SetGlobalTexture(QZShaderIDs.BloomTex, last);
        foreach (var (down, up) in m_Pyramid.AsSpan(0, levels))
        {
            // The final target, up[0] or with one level down[0], stays acquired because BloomTex
            // still refers to it.
            if (TargetId.Named(down) != last)
                cmd.ReleaseTarget(down);
            if (TargetId.Named(up) != last)
                cmd.ReleaseTarget(up);
        }
        cmd.EndSample();
        ApplyToUber(context, sampleScale, levels);
    }

    private void ApplyToUber(QZPostProcessRenderContext context, float sampleScale, int levels)
    {
        var uber = context.uberSheet;
        uber.EnableKeyword("BLOOM_LOW");
        // Exponential, with 0 for no glow: intensity 10 gives 1 and 20 gives 3.
        var strength = float.Exp2(settings.intensity.value / 10f) - 1f;
        uber.properties.SetVector(QZShaderIDs.Bloom_Settings, new Vector4(sampleScale, strength, settings.dirtIntensity, levels));
        var dirt = settings.dirtTexture.value;
        if (dirt == null)
            return;
        uber.EnableKeyword("BLOOM_DIRT");
        uber.properties.SetTexture(QZShaderIDs.Bloom_DirtTex, dirt);
        uber.properties.SetVector(QZShaderIDs.Bloom_DirtTileOffset, PostMaths.CoverScreen(dirt, context.screenWidth, context.screenHeight));
    }
}
