/*
 * Copies the blended wave settings into the property sheet of the wave shader, then records a
 * fullscreen draw from the context's source to its destination. Render does not test the strength
 * range itself; QZWave.IsEnabledAndSupported holds that rule.
 */
namespace QZPostProcessing;

/// <summary>Draws the wave in one pass.</summary>
public sealed class QZWaveRenderer : QZPostProcessEffectRenderer<QZWave>
{
    private static readonly int WaveStrengthId = Shader.Id("_WaveStrength");
    private static readonly int TotalFactorId = Shader.Id("_TotalFactor");
    private static readonly int WaveWithId = Shader.Id("_WaveWith");

    public override void Render(QZPostProcessRenderContext context)
    {
        var sheet = context.propertySheets.Get(context.resources.shaders.wave);
        sheet.properties.SetFloat(WaveStrengthId, settings.waveStrength);
        sheet.properties.SetFloat(TotalFactorId, settings.totalFactor);
        sheet.properties.SetFloat(WaveWithId, settings.waveWith);
        context.command.BlitFullscreenTriangle(context.source, context.destination, sheet, -1);
    }
}
