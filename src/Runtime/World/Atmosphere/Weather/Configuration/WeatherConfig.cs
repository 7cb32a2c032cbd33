using System.Numerics;

namespace SRPWeatherSystem;

/// <summary>A scene's weathers, the cycles that they play in, and the look of its sun, clouds, rain and stars.</summary>
public sealed class WeatherConfig : DataAsset
{
    public bool autoTime = true;
    public float updateSpeed = 1f;
    public WeatherInfo[]? weatherInfos;
    public WeatherQueue[]? weatherQueues;

    /// <summary>Seconds of the day that the curves below run over.</summary>
    public float dayLength = 30f;

    /// <summary>Above 0 it is day.</summary>
    public AnimationCurve? dayNight;

    /// <summary>The sun's intensity in weathers without a curve of their own.</summary>
    public AnimationCurve? mainLightIntensity;
    public DownSample sunLightDownSample = DownSample.Down_2;
    public float sunDirDistance = 10000f;
    public float sunRange = 5000f;
    public float sunScattered = 3.49f;
    public Gradient? sunColor;
    public bool mainLightAngleMove;

    /// <summary>The sun's elevation as a fraction of 180 degrees.</summary>
    public AnimationCurve? mainLightAngle = AnimationCurve.Linear(0f, 0f, 1f, 1f);
    public float mainLightAngleY = -224.792f;

    /// <summary>In pixels of the full-size frame.</summary>
    public float sunShaftBlurRadius = 20f;
    public Vector4 fogFlowSpeed = new(0f, -0.2f, 1f, 0f);

    /// <summary>Its end is the fog colour of weathers that don't force their own.</summary>
    public Gradient? fogColor;
    public Vector4 cloudFlow = new(0.2f, 0.1f, 0.1f, 0.1f);
    public Vector4 cloudShapParams = new(0.1f, 0f, 1f, 0.1f);

    /// <summary>The weather's thickness replaces z.</summary>
    public Vector4 cloudThicknessParams = new(2f, 2f, 1.19f, 0.41f);
    public Vector4 cloudUVScale = new(0.0002f, 0.0002f, 1.8f, 2f);
    public float cloudHeight = 1000f;

    /// <summary>The centre and the radius of the sphere that the clouds lie on.</summary>
    public Vector4 cloudSphereCenter = new(0f, -7000f, 0f, 10000f);
    public Texture2D? cloudShap;
    public Texture2D? cloudNoise;
    public Texture2D? cloudNormal1;
    public Texture2D? cloudNormal2;
    public Texture2D? rainTex;
    public Vector4 starScale = new(0.45f, 0.45f, 0f, 0f);
    public float starIntensity = 1f;
    public Texture2D? starTex;
    public WeatherHeightMask? heightMask;

    // Stored by authoring tools; they have no effect.
    public AnimationCurve? sunShaftIntensity;
    public AnimationCurve? mainLightShadowIntensity;
    public Gradient? heightFog;
    public Gradient? grassColor;
    public AnimationCurve? lightmapGradient = AnimationCurve.Linear(0f, 0f, 1f, 1f);
    public LightmapCount lightmapCount;
    public Texture2D? rainWindTex;
    public bool refreshEditor;
}
