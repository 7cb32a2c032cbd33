/// <summary>What the hour-driven skies share.</summary>
internal static class SkyHours
{
    public const float Day = 24f;

    public static readonly int ColorId = Shader.Id("_Color");
    public static readonly int LightMapIntensityId = Shader.Id("_LightMapIntensity");

    /// <summary>A straight line from 0 at midnight to 1 a day later.</summary>
    public static AnimationCurve Ramp() => AnimationCurve.Linear(0f, 0f, Day, 1f);

    /// <summary>The degrees that the sky has turned in so many hours, with their sign.</summary>
    public static float Turn(float hours, float degreesPerHour) => hours * degreesPerHour * 0.5f % 360f;
}
