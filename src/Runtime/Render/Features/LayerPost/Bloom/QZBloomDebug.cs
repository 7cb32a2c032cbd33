namespace QZPostProcessing;

/// <summary>Bloom values that scenes may carry for debugging; it draws nothing.</summary>
public sealed class QZBloomDebug : QZPostProcessEffectRendererDebug
{
    public float m_intensity = 1f;
    public float threshold = 1f;
    public float softKnee = 0.5f;
    public int anamorphicRatio = 3;
    public int diffusion = 1;
    public Texture? dirtTexture;
    public float dirtIntensity = 1f;
}
