using System.Numerics;

namespace Engine;

/// <summary>The scene's sky, sun, ambient light, fog and lightmaps. Later draws see every change.</summary>
public static class SceneEnvironment
{
    private static readonly int FogColorId = Shader.Id("fogColor");
    private static readonly int FogRangeId = Shader.Id("fogRange");
    private static readonly int LightmapId = Shader.Id("lightmapTexture");
    private static readonly int ShadowMaskId = Shader.Id("shadowMaskTexture");
    private static readonly int ReflectionsKeyword = KeywordSet.Id("_REFLECTIONS");

    private static Light? sun;
    private static int boundLightmap = -1;
    private static ReflectionProbe? boundProbe;

    /// <summary>The light that counts as the main one; the strongest directional light unless it is set.</summary>
    public static Light? Sun
    {
        get => sun != null ? sun : LightTable.BrightestDirectionalLight();
        set => sun = value;
    }

    public static Material? Sky { get; set; }

    public static AmbientMode AmbientMode { get; set; } = AmbientMode.Trilight;

    public static float AmbientIntensity { get; set; } = 1f;

    /// <summary>From above; the only colour of flat ambient light.</summary>
    public static Color AmbientSky { get; set; } = new(0.45f, 0.5f, 0.6f);

    public static Color AmbientEquator { get; set; } = new(0.35f, 0.37f, 0.4f);

    public static Color AmbientGround { get; set; } = new(0.2f, 0.19f, 0.18f);

    /// <summary>The light of <see cref="AmbientMode.Custom"/>.</summary>
    public static SphericalHarmonics CustomAmbient { get; set; }

    /// <summary>The <see cref="Cubemap"/> reflected outside all probes. Without one, surfaces reflect the ambient light.</summary>
    public static Texture? Reflection { get; set; }

    public static float ReflectionIntensity { get; set; } = 1f;

    public static Color SubtractiveShadowColor { get; set; } = new(0.42f, 0.48f, 0.63f);

    public static bool Fog { get; set; }

    public static Color FogColor { get; set; } = new(0.5f, 0.5f, 0.5f);

    /// <summary>Distance at which the fog begins, in metres.</summary>
    public static float FogStart { get; set; }

    /// <summary>Distance from which on nothing but fog is seen, in metres.</summary>
    public static float FogEnd { get; set; } = 300f;

    public static Lightmap[] Lightmaps
    {
        get;
        set
        {
            field = value;
            boundLightmap = int.MinValue;
        }
    } = [];

    /// <summary>The ambient light as spherical harmonics.</summary>
    public static SphericalHarmonics AmbientProbe
    {
        get
        {
            if (AmbientMode == AmbientMode.Custom)
                return CustomAmbient;
            var probe = new SphericalHarmonics();
            var (up, side, down) = (AmbientSky.ToLinear(), AmbientEquator.ToLinear(), AmbientGround.ToLinear());
            if (AmbientMode == AmbientMode.Flat)
            {
                probe.AddAmbient(up * AmbientIntensity);
                return probe;
            }
            for (var c = 0; c < 3; c++)
            {
                var (u, s, d) = (Channel(up, c), Channel(side, c), Channel(down, c));
                // The quadratic in y through the three colours; its square is (1 − zz − (xx − yy)) / 2 on the unit sphere.
                var curvature = ((u + d) * 0.5f - s) * AmbientIntensity;
                probe[c, 0] = s * AmbientIntensity + curvature / 3f;
                probe[c, 1] = (u - d) * 0.5f * AmbientIntensity;
                probe[c, 6] = -curvature / 6f;
                probe[c, 8] = -curvature / 2f;
            }
            return probe;
        }
    }

    /// <summary>The light probe at a position. Scenes hold no baked probes, so this is the ambient probe everywhere.</summary>
    public static SphericalHarmonics ProbeAt(Vector3 position) => AmbientProbe;

    /// <summary>Sets the current values as shader globals.</summary>
    internal static void Publish()
    {
        Span<Vector4> vectors = stackalloc Vector4[7];
        AmbientProbe.Write(vectors);
        Shader.SetGlobalVectorArray(PerObjectProperties.LightProbe, vectors);
        SetReflection(Reflection, new Vector4(ReflectionIntensity, 1f, 0f, 0f));
        boundProbe = null;
        Shader.SetGlobalColor(FogColorId, FogColor);
        // The fog factor is distance × x + y.
        var length = MathF.Max(FogEnd - FogStart, 0.001f);
        Shader.SetGlobalVector(FogRangeId, Fog ? new Vector4(1f / length, -FogStart / length, 0f, 0f) : Vector4.Zero);
    }

    /// <summary>Binds the lightmap with this index for the following draws.</summary>
    internal static void UseLightmap(int index)
    {
        if (index == boundLightmap)
            return;
        boundLightmap = index;
        var map = index >= 0 && index < Lightmaps.Length ? Lightmaps[index] : null;
        Shader.SetGlobalTexture(LightmapId, map?.Color);
        Shader.SetGlobalTexture(ShadowMaskId, map?.ShadowMask);
    }

    /// <summary>Enables the costlier shader variant that samples a reflection cubemap only when there is one.</summary>
    internal static void SetReflectionsKeyword(bool hasProbes) => ShaderValues.GlobalKeywords.Set(ReflectionsKeyword, hasProbes || Reflection != null);

    /// <summary>Binds a probe's cubemap for the following draws; null binds the scene's own reflection.</summary>
    internal static void UseReflection(ReflectionProbe? probe)
    {
        if (ReferenceEquals(probe, boundProbe))
            return;
        boundProbe = probe;
        if (ReferenceEquals(probe, null))
            SetReflection(Reflection, new Vector4(ReflectionIntensity, 1f, 0f, 0f));
        else
            SetReflection(probe.Texture, probe.HdrDecode);
    }

    private static void SetReflection(Texture? cubemap, Vector4 decode)
    {
        var ids = PerObjectProperties.Reflections[0];
        Shader.SetGlobalTexture(ids.Cube, cubemap);
        Shader.SetGlobalVector(ids.Decode, cubemap != null ? decode : Vector4.Zero);
        Shader.SetGlobalVector(ids.BoxMin, Vector4.UnitW);
    }

    private static float Channel(Color color, int index) => index switch { 0 => color.R, 1 => color.G, _ => color.B };
}
