/*
 * Turns the grading settings into a lookup strip, so the uber pass needs one lookup instead of the
 * whole chain of operators. Render first writes the operators and curves to the baker sheet, then
 * draws the strip, from a user's strip if a valid one is set, and finally hands it to the uber
 * sheet. The strip and the curve texture are kept between frames and freed in Release, but their
 * contents are rebuilt in each Render.
 */
using System.Numerics;
using SrpEngine;

namespace QZPostProcessing;

/// <summary>Bakes the grading settings into a lookup strip in every frame, for the uber pass to apply.</summary>
public sealed class QZColorGradingRenderer : QZPostProcessEffectRenderer<QZColorGrading>
{
    private const int CurveWidth = QZSpline.k_Precision;

    /// <summary>
    /// Two rows of curve samples, refilled in place for each upload; the length must match the
    /// texture's CurveWidth x 2.
    /// </summary>
    private readonly Color[] m_Pixels = new Color[CurveWidth * 2];
    private readonly StripLut m_InternalLdrLut = new();
    private Texture2D? m_GradingCurves;

    private enum Pass { LutGenLDRFromScratch, LutGenLDR }

    public override void Render(QZPostProcessRenderContext context)
    {
        var cmd = context.command;
        var sheet = StripLut.GetBakerSheet(context);
        SetOperators(sheet.properties);
        cmd.BeginSample("LdrColorGradingLut2D");
        var userLut = settings.ldrLut.value;
        // A strip holds as many square slices as it is high, such as 1024 x 32. Any other shape is
        // ignored and treated like a missing texture.
        if (userLut != null && userLut.Width == userLut.Height * userLut.Height)
        {
            sheet.properties.SetVector(QZShaderIDs.UserLut2D_Params, PostMaths.LutSampleParams(userLut.Width, userLut.Height, settings.ldrLutContribution));
            cmd.BlitFullscreenTriangle(userLut, m_InternalLdrLut.Texture, sheet, (int)Pass.LutGenLDR);
        }
        else
        {
            cmd.BlitFullscreenTriangle(TargetId.None, m_InternalLdrLut.Texture, sheet, (int)Pass.LutGenLDRFromScratch);
        }
        cmd.EndSample();
        m_InternalLdrLut.ApplyToUber(context.uberSheet);
    }

    public override void Release()
    {
        base.Release();
        m_InternalLdrLut.Release();
        QZRuntimeUtilities.Destroy(m_GradingCurves);
    }

    /// <summary>
    /// Percent become factors: the default red row of 100, 0, 0 turns into 1, 0, 0.
    /// </summary>
    private static Vector4 MixerRow(float red, float green, float blue) => new Vector4(red, green, blue, 0f) / 100f;

    /// <summary>A parameter without a spline counts as neutral.</summary>
    private static float Sample(QZSplineParameter parameter, int index, float neutral) => parameter.value?.cachedData[index] ?? neutral;

    private void SetOperators(PropertyBlock values)
    {
        var grading = settings;
        values.SetVector(QZShaderIDs.ColorBalance, new Vector4(QZColorUtilities.ComputeColorBalance(grading.temperature, grading.tint), 0f));
        values.SetVector(QZShaderIDs.ColorFilter, grading.colorFilter.value.ToVector());
        values.SetVector(QZShaderIDs.HueSatCon, PostMaths.HueSatCon(grading.hueShift, grading.saturation, grading.contrast));
        values.SetVector(QZShaderIDs.ChannelMixerRed, MixerRow(grading.mixerRedOutRedIn, grading.mixerRedOutGreenIn, grading.mixerRedOutBlueIn));
        values.SetVector(QZShaderIDs.ChannelMixerGreen, MixerRow(grading.mixerGreenOutRedIn, grading.mixerGreenOutGreenIn, grading.mixerGreenOutBlueIn));
        values.SetVector(QZShaderIDs.ChannelMixerBlue, MixerRow(grading.mixerBlueOutRedIn, grading.mixerBlueOutGreenIn, grading.mixerBlueOutBlueIn));
        // A neutral wheel of (1, 1, 1, 0) has a luma of 1, so lift is 0 while gain and inverse
        // gamma are 1. With an offset of 0.2 they become 0.2, 1.2 and about 0.83.
        values.SetVector(QZShaderIDs.Lift, new Vector4(QZColorUtilities.ColorToLift(grading.lift), 0f));
        values.SetVector(QZShaderIDs.InvGamma, new Vector4(QZColorUtilities.ColorToInverseGamma(grading.gamma), 0f));
        values.SetVector(QZShaderIDs.Gain, new Vector4(QZColorUtilities.ColorToGain(grading.gain), 0f));
        // Maps −100 to 0, 0 to 1 and 50 to 1.5.
        values.SetFloat(QZShaderIDs.Brightness, (grading.brightness.value + 100f) / 100f);
        values.SetTexture(QZShaderIDs.Curves, UpdateCurveTexture());
    }

    private Texture2D UpdateCurveTexture()
    {
        // Created on first use and then reused. Half floats are preferred, with 8 bits per channel
        // where they are unsupported; the data is linear because it holds curve values, not
        // colours.
        if (m_GradingCurves == null)
        {
            var format = GraphicsCapabilities.Supports(TextureFormat.RGBAHalf) ? TextureFormat.RGBAHalf : TextureFormat.RGBA32;
            m_GradingCurves = new Texture2D(CurveWidth, 2, format, linear: true) { Name = "Internal Curves Texture", WrapMode = TextureWrapMode.Clamp };
        }
        const float flat = 0.5f;
        for (var i = 0; i < CurveWidth; i++)
        {
            // The output that equals the input at this sample, which makes it the neutral value
            // for the tone curves; the hue and saturation curves are neutral at flat instead.
            var identity = i * QZSpline.k_Step;
            m_Pixels[i] = new Color(
                Sample(settings.hueVsHueCurve, i, flat),
                Sample(settings.hueVsSatCurve, i, flat),
                Sample(settings.satVsSatCurve, i, flat),
                Sample(settings.lumVsSatCurve, i, flat));
            // The second row starts at CurveWidth. Its alpha carries the master curve, so the
            // channel order here must match what the shader reads.
            m_Pixels[CurveWidth + i] = new Color(
                Sample(settings.redCurve, i, identity),
                Sample(settings.greenCurve, i, identity),
                Sample(settings.blueCurve, i, identity),
                Sample(settings.masterCurve, i, identity));
        }
        m_GradingCurves.SetPixels(m_Pixels);
        m_GradingCurves.Apply();
        return m_GradingCurves;
    }
}
