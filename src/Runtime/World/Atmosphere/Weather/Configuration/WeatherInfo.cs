using System.Numerics;

namespace SRPWeatherSystem;

/// <summary>One weather. Its gradients and curves run over its length unless they say otherwise; the rain vectors hold four layers.</summary>
[Saved]
public struct WeatherInfo
{
    public int WeatherID;
    public WeatherType weatherType;
    public Gradient? skyColorGradient;

    /// <summary>Reads <see cref="mainLightIntensity"/> over the cross-fade instead of over the day.</summary>
    public bool forceMainLightIntensity;
    public AnimationCurve? mainLightIntensity;
    public AnimationCurve? cloudThickness;
    public AnimationCurve? cloudSpeed;
    public Gradient? cloudColor;
    public Gradient? cloudBottomColor;

    /// <summary>Read at its end only, in the shell of an area.</summary>
    public AnimationCurve? starIntensity;
    public Color rainColor;
    public Vector4 rainSpeed;
    public Vector4 rainIntensity;
    public Vector4 rainTexScale;
    public Vector4 rainDepth;
    public float stormIntensity;
    public Color stormColor;

    /// <summary>Seconds until the next weather; 0 lasts until a script asks for another.</summary>
    public float timeLength;

    /// <summary>Seconds of the cross-fade from the previous weather.</summary>
    public float gradientTime;

    /// <summary>The fog takes <see cref="fogColor"/>, which runs over the cross-fade.</summary>
    public bool forceFog;
    public Gradient? fogColor;

    // Stored by authoring tools; they have no effect.
    public bool forceMainLightShadowIntensity;
    public AnimationCurve? mainLightShadowIntensity;
    public bool forceGrassColor;
    public Gradient? grassColor;
    public Gradient? heightFog;
}
