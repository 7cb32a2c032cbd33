/// <summary>The shader property ids of the scattering sky.</summary>
public static class Keys
{
    /// <summary>
    /// The table as the kernel writes it; bound to the kernel only.
    /// </summary>
    public static readonly int kRWintergalCPDensityLUT = Shader.Id("_RWintegralCPDensityLUT");
    /// <summary>
    /// The same table as a global texture for reading, published once the kernel has been
    /// dispatched.
    /// </summary>
    public static readonly int kIntergalCPDensityLUT = Shader.Id("_IntegralCPDensityLUT");
    public static readonly int kAtmosphereHeight = Shader.Id("_AtmosphereHeight");
    public static readonly int kPlanetRadius = Shader.Id("_PlanetRadius");
    /// <summary>
    /// X holds the Rayleigh scale and Y the Mie scale; Z and W are zero.
    /// </summary>
    public static readonly int kDensityScaleHeight = Shader.Id("_DensityScaleHeight");
    public static readonly int kScatteringR = Shader.Id("_ScatteringR");
    public static readonly int kScatteringM = Shader.Id("_ScatteringM");
    public static readonly int kExtinctionR = Shader.Id("_ExtinctionR");
    public static readonly int kExtinctionM = Shader.Id("_ExtinctionM");
    /// <summary>
    /// Refreshed each frame with the scattering values, whereas kSunMieG and kMoonMieG follow the
    /// table's update mode.
    /// </summary>
    public static readonly int kMieG = Shader.Id("_MieG");
    public static readonly int kSunIntensity = Shader.Id("_SunIntensity");
    public static readonly int kSunMieG = Shader.Id("_SunMieG");
    public static readonly int kMoonIntensity = Shader.Id("_MoonIntensity");
    public static readonly int kMoonMieG = Shader.Id("_MoonMieG");
    public static readonly int kIncomingLight = Shader.Id("_LightFromOuterSpace");
}
