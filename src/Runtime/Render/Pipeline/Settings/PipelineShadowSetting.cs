namespace SrpEngine;

/// <summary>The main light's shadows.</summary>
[ScriptOpen]
[Saved]
public sealed class PipelineShadowSetting
{
    /// <summary>The smallest part of the shadow distance, and the smallest step between two splits, in percent.</summary>
    private const float SmallestSplit = 0.01f, SmallestStep = 0.1f;

    private const float LargestSplit = 50f;

    // Fewer cascades set the splits that they don't use to 0; four find theirs here again.
    private (float First, float Second, float Third) lastSplits = (3.35f, 10f, 23.35f);

    public bool isSupportShadow;
    public bool isSupportSoftShadow;

    /// <summary>The rendering layers that cast shadows.</summary>
    public RenderingLayerMask renderingLayerMask = RenderingLayerMask.ShadowCaster;

    /// <summary>The shadow bias, in shadow-map texels.</summary>
    public float shadowDepthBias = 1f;

    /// <inheritdoc cref="shadowDepthBias"/>
    public float shadowNormalBias = 1f;

    /// <summary>In metres.</summary>
    public float shadowDistance = 70f;
    public ShadowCascadesOption shadowCascades = ShadowCascadesOption.FourCascades;

    /// <summary>Where the first cascade ends, in percent of the shadow distance.</summary>
    public float csSplit1 = 3.35f;
    public float csSplit2 = 10f;
    public float csSplit3 = 23.35f;
    public ShadowResolution shadowResolution = ShadowResolution.Size2048;

    /// <summary>Resolves shadows in screen space instead of sampling them in each surface shader.</summary>
    public bool useScreenShadow;
    public bool useScreenSoftShadow;
    public Shader? screenShadowShader;
    public float screenShadowIntensity = 0.5f;
    public Color screenShadowColor = Color.Black;

    /// <summary>Brings the splits into an order that the cascades can work with.</summary>
    public void Update(PipelineContext context)
    {
        switch (shadowCascades)
        {
            case ShadowCascadesOption.FourCascades:
                if (csSplit2 == 0f && csSplit3 == 0f)
                    (csSplit1, csSplit2, csSplit3) = lastSplits;
                csSplit1 = Limit(csSplit1, SmallestSplit, csSplit2 - SmallestStep);
                csSplit2 = Limit(csSplit2, csSplit1 + SmallestStep, csSplit3 - SmallestStep);
                csSplit3 = Limit(csSplit3, csSplit2 + SmallestStep, LargestSplit);
                lastSplits = (csSplit1, csSplit2, csSplit3);
                break;
            case ShadowCascadesOption.TwoCascades:
                csSplit1 = Limit(csSplit1, SmallestSplit, LargestSplit);
                csSplit2 = csSplit3 = 0f;
                break;
            case ShadowCascadesOption.NoCascades:
                csSplit1 = 1f;
                csSplit2 = csSplit3 = 0f;
                break;
        }
    }

    public int GetCascadesCount() => shadowCascades switch
    {
        ShadowCascadesOption.TwoCascades => 2,
        ShadowCascadesOption.FourCascades => 4,
        _ => 1,
    };

    public int GetShadowMapRTSize() => shadowResolution == ShadowResolution.Size1024 ? 1024 : 2048;

    /// <summary>If the limits contradict each other, the lower one holds.</summary>
    private static float Limit(float value, float low, float high) => value < low ? low : value > high ? high : value;
}
