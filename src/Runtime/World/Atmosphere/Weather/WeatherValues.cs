using System.Numerics;

namespace SRPWeatherSystem;

/// <summary>Everything that a weather shows at one moment.</summary>
internal struct WeatherValues
{
    public WeatherType weatherType;
    public Color skyColor;
    public Color cloudColor;
    public Color cloudBottomColor;
    public float cloudThickness;
    public float cloudSpeed;
    public float starIntensity;

    /// <summary>Null leaves the light as it is.</summary>
    public float? mainLightIntensity;

    /// <summary>Null leaves the fog as it is.</summary>
    public Color? fogColor;

    /// <summary>0 in rain, which hides the sun's shafts and the stars.</summary>
    public float fairness;
    public bool hasRain;
    public Color rainColor;
    public Vector4 rainSpeed;
    public Vector4 rainIntensity;
    public Vector4 rainTexScale;
    public Vector4 rainDepth;
    public bool hasStorm;
    public Color stormColor;
    public float stormIntensity;

    /// <summary>The values on the way from one weather to another. Rain and storm go on until they have faded away.</summary>
    /// <param name="from">The values at weight 0.</param>
    /// <param name="to">The values at weight 1.</param>
    /// <param name="weight">From 0 to 1.</param>
    /// <param name="scene">The light and the fog that the scene has without a weather.</param>
    public static WeatherValues Lerp(WeatherValues from, WeatherValues to, float weight, (float Light, Color Fog) scene)
    {
        if (weight >= 1f)
            return to;
        if (from.hasRain && !to.hasRain)
            to.TakeFadedRain(from);
        else if (to.hasRain && !from.hasRain)
            from.TakeFadedRain(to);
        var intensity = Vector4.Lerp(from.rainIntensity, to.rainIntensity, weight);
        return to with
        {
            skyColor = Color.Lerp(from.skyColor, to.skyColor, weight),
            cloudColor = Color.Lerp(from.cloudColor, to.cloudColor, weight),
            cloudBottomColor = Color.Lerp(from.cloudBottomColor, to.cloudBottomColor, weight),
            cloudThickness = Maths.Lerp(from.cloudThickness, to.cloudThickness, weight),
            cloudSpeed = Maths.Lerp(from.cloudSpeed, to.cloudSpeed, weight),
            starIntensity = Maths.Lerp(from.starIntensity, to.starIntensity, weight),
            mainLightIntensity = from.mainLightIntensity is null && to.mainLightIntensity is null ? null
                : Maths.Lerp(from.mainLightIntensity ?? scene.Light, to.mainLightIntensity ?? scene.Light, weight),
            fogColor = from.fogColor is null && to.fogColor is null ? null
                : Color.Lerp(from.fogColor ?? scene.Fog, to.fogColor ?? scene.Fog, weight),
            fairness = Maths.Lerp(from.fairness, to.fairness, weight),
            hasRain = to.hasRain || from.hasRain && intensity != Vector4.Zero,
            rainColor = Color.Lerp(from.rainColor, to.rainColor, weight),
            rainSpeed = Vector4.Lerp(from.rainSpeed, to.rainSpeed, weight),
            rainIntensity = intensity,
            rainDepth = Vector4.Lerp(from.rainDepth, to.rainDepth, weight),
            hasStorm = from.hasStorm || to.hasStorm,
            stormColor = !to.hasStorm ? from.stormColor : from.hasStorm ? Color.Lerp(from.stormColor, to.stormColor, weight) : to.stormColor,
            stormIntensity = Maths.Lerp(from.stormIntensity, to.stormIntensity, weight),
        };
    }

    // Rain that begins or ends looks the same all the time and only grows stronger or weaker.
    private void TakeFadedRain(in WeatherValues rain) =>
        (rainColor, rainSpeed, rainTexScale, rainDepth, rainIntensity) = (rain.rainColor, rain.rainSpeed, rain.rainTexScale, rain.rainDepth, Vector4.Zero);
}
