/// <summary>Fades the lightmaps in and out for a window of hours.</summary>
[Saved]
public sealed class QZDayAndNightItem
{
    public float lightMapStartHour = 18f;
    public float lightMapEndHour = 6f;

    // The lengths of the fades in hours.
    public float appearLightMapTime = 2f;
    public float disappearLightMapTime = 2f;

    public float lightMapMaxIntensity = 1f;
    public float lightMapIntensity;

    public float startLMHours => lightMapStartHour;

    /// <summary>The hour at which the fade-out begins.</summary>
    public float endLMHours => lightMapEndHour - disappearLightMapTime;

    public void UpdateLightMapIntensity1(float hours)
    {
        var isLit = startLMHours <= endLMHours
            ? hours > startLMHours && hours < endLMHours
            : hours < endLMHours || (hours > startLMHours && hours < SkyHours.Day);
        // Counted through midnight, or a window that is entered after it would stay dark.
        var sinceStart = (hours - startLMHours + SkyHours.Day) % SkyHours.Day;
        if (isLit && lightMapIntensity < lightMapMaxIntensity)
            Fade(sinceStart, appearLightMapTime);
        else if (!isLit && lightMapIntensity > 0f)
            Fade(lightMapEndHour - hours, disappearLightMapTime);
    }

    private void Fade(float hours, float length)
    {
        lightMapIntensity = hours > 0f ? lightMapMaxIntensity * Maths.Clamp01(hours / length) : 0f;
        Shader.SetGlobalFloat(SkyHours.LightMapIntensityId, lightMapIntensity);
    }
}
