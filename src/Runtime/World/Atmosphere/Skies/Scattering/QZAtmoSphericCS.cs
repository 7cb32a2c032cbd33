/*
 * Turns a profile into global shader values in two groups. PublishAtmosphere sets the planet,
 * density and light constants, runs the compute kernel through ComputeTable and publishes the
 * resulting texture. PublishScattering sets the coefficients that can change without a new table.
 * OnEnable publishes both, and OnFrame repeats the first group only in EveryFrame mode. The
 * globals are overrides that OnDisable clears, and the table belongs to this component.
 */
using System.Numerics;
using SrpEngine;
using static Keys;

/// <summary>Computes the scattering sky's table of optical depths, and publishes it with the constants of a profile.</summary>
public sealed class QZAtmoSphericCS : Behaviour
{
    /// <summary>
    /// Lets profiles hold handy numbers: an rCoef component of 5 becomes 0.000005.
    /// </summary>
    private const float RayleighUnit = 1e-6f;
    private const float MieUnit = 1e-5f;

    public LUTUpdateMode lutUpdateMode = LUTUpdateMode.EveryFrame;
    public Vector2Int integrateCPDensityLUTSize = new(512, 512);

    /// <summary>Has the kernel "CSIntergalCPDensity"; a scene that names none gets the program's own.</summary>
    public ComputeShader? computerShader = ComputeShader.Find("Brennik/OpticalDepth");
    public QZAtmoSphericProfile? qZAtmoSphericProfile;

    private readonly OverrideSet overrides = new();
    private RenderTexture? m_IntegrateCPDensityLUT;

    protected override void OnEnable()
    {
        if (qZAtmoSphericProfile == null)
            return;
        // All of it, since the sky may be drawn before the first frame callback.
        PublishAtmosphere(qZAtmoSphericProfile);
        PublishScattering(qZAtmoSphericProfile);
    }

    protected override void OnDisable()
    {
        // Withdraws the global texture before the table behind it is discarded.
        overrides.Clear();
        SkyMeshes.Discard(ref m_IntegrateCPDensityLUT);
    }

    protected override void OnFrame()
    {
        var profile = qZAtmoSphericProfile;
        if (profile == null)
            return;
        // In PrecomputeOnStart mode only OnEnable publishes this group, so later edits to the
        // planet, density, sun or moon values show after the next enable.
        if (lutUpdateMode == LUTUpdateMode.EveryFrame)
            PublishAtmosphere(profile);
        PublishScattering(profile);
    }

    private void PublishScattering(QZAtmoSphericProfile profile)
    {
        // Scattering and extinction share the scaled coefficient and differ only in their
        // strengths, so changing rCoef moves both while a strength moves one.
        var rayleigh = new Vector4(profile.rCoef * RayleighUnit, 0f);
        var mie = new Vector4(profile.mCoef * MieUnit, 0f);
        overrides.SetGlobalVector(kScatteringR, rayleigh * profile.rScatterStrength);
        overrides.SetGlobalVector(kScatteringM, mie * profile.mScatterStrength);
        overrides.SetGlobalVector(kExtinctionR, rayleigh * profile.rExtinctionStrength);
        overrides.SetGlobalVector(kExtinctionM, mie * profile.mExtinctionStrength);
        overrides.SetGlobalFloat(kMieG, profile.mieG);
    }

    private void PublishAtmosphere(QZAtmoSphericProfile profile)
    {
        overrides.SetGlobalVector(kDensityScaleHeight, new Vector4(profile.rDensityScale, profile.mDensityScale, 0f, 0f));
        overrides.SetGlobalFloat(kAtmosphereHeight, profile.atmosphereHeight);
        overrides.SetGlobalFloat(kPlanetRadius, profile.planetRadius);
        overrides.SetGlobalColor(kIncomingLight, profile.lightFromOuterSpace);
        overrides.SetGlobalFloat(kSunIntensity, profile.sunIntensity);
        overrides.SetGlobalFloat(kSunMieG, profile.sunMieG);
        overrides.SetGlobalFloat(kMoonIntensity, profile.moonIntensity);
        overrides.SetGlobalFloat(kMoonMieG, profile.moonMieG);
        // The kernel reads the globals above, so it runs after them.
        if (computerShader != null)
            ComputeTable(computerShader);
        // Published even without a compute shader, in which case the table may be null.
        overrides.SetGlobalTexture(kIntergalCPDensityLUT, m_IntegrateCPDensityLUT);
    }

    private void ComputeTable(ComputeShader shader)
    {
        // Sizes of zero or less become 1, since a texture needs at least one pixel each way.
        var (width, height) = (Math.Max(integrateCPDensityLUTSize.X, 1), Math.Max(integrateCPDensityLUTSize.Y, 1));
        // The table is reused while its size stays the same, so EveryFrame mode recomputes its
        // contents without allocating.
        if (m_IntegrateCPDensityLUT == null || m_IntegrateCPDensityLUT.Width != width || m_IntegrateCPDensityLUT.Height != height)
        {
            SkyMeshes.Discard(ref m_IntegrateCPDensityLUT);
            var descriptor = new RenderTextureDescriptor(width, height, RenderTextureFormat.RGFloat) { Linear = true, RandomWrite = true };
            m_IntegrateCPDensityLUT = new RenderTexture(descriptor) { FilterMode = FilterMode.Bilinear, WrapMode = TextureWrapMode.Clamp };
        }
        var kernel = shader.FindKernel("CSIntergalCPDensity");
        var group = shader.GetGroupSize(kernel);
        shader.SetTexture(kernel, kRWintergalCPDensityLUT, m_IntegrateCPDensityLUT);
        // Rounds up so that the last partial group is covered: with groups of 8, a width of 512
        // takes 64 groups and 513 takes 65. The group size is asked of the kernel, so a change
        // there needs none here.
        shader.Dispatch(kernel, (width + group.X - 1) / group.X, (height + group.Y - 1) / group.Y, 1);
    }
}
