using System.Numerics;
using SrpEngine;

namespace SRPWeatherSystem;

/// <summary>Ray-marches clouds in the box of its transform, at a quality that it picks by the frame rate of its first frames.</summary>
public sealed class VolumeCloudSetting : Behaviour, IFeature, IFeatureTrigger
{
    private const int AdaptationFrames = 60;

    /// <summary>Lights the clouds; without it the light comes from <see cref="vLightDir"/>.</summary>
    public Light? vLight;
    public Vector3 vLightDir = new(1f, 0.02f, 0f);
    public Vector4 _Step = new(0.7f, 1.5f, 0.01f, 0f);
    public Color topColor = Color.White;
    public Color botColor = new(0.05446779f, 0.5271255f, 0.6792453f, 0f);
    public float cloudColorRemap = -0.39f;
    public float cloudColorDensity = 3.8f;
    public Texture2D? weatherTex;
    public Vector4 weatherTexFlow = new(0f, 0f, 0.001f, 0.001f);
    public Texture3D? shapeNoiseTex;
    public Vector4 shapeNoiseMove = new(0.1f, 0f, 0f, 0f);
    public Vector4 shapeNoiseScale = new(0.005f, 0.005f, 0.005f, 0f);
    public float baseShapeOffset = 10.21f;
    public float heightWeight;
    public float softLayerCloud;
    public Texture3D? detailNoiseTex;
    public Vector4 detailNoiseMove = new(0.05f, 0f, 0f, 0f);
    public Vector4 detailNoiseScale = new(0.05f, 0.05f, 0.05f, 0f);
    public float cloudAbsIntensity = 3.6f;
    public float _FilterDistance = 1f;
    public float _FilterIntensity = 1f;
    public float detailWeights = 1f;
    public float densityMultiplier = 1f;
    public SrpEngine.PassEvent passEvent = SrpEngine.PassEvent.AfterRenderingTransparents;

    /// <summary>An entry for each level; the last one stands in for missing ones.</summary>
    public QualityConfig[]? qualityConfig;

    /// <summary>Below x frames a second the quality falls, above y it rises.</summary>
    public Vector2Int qualityAD = new(25, 40);

    // Overwritten from the quality level in each frame.
    public DownSample downSample = DownSample.Down_4;
    public bool enableRadial;
    public Vector4 radialCenter;

    /// <summary>Pass 0 marches, 1 composites, 2 adds radial streaks; see the shader "Brennik/VolumeCloud".</summary>
    public Material? cloudMaterial;

    // Stored by authoring tools; they have no effect.
    public QualityConfigType forceQualityConfig;
    public bool drawBox;

    private VolumeCloudRenderPass? renderPass;
    private int counter;

    public QualityConfigType currentQuality { get; private set; }

    private bool stopDyFrame => counter >= AdaptationFrames;

    public bool OnCheckTrigger(PipelineContext pipelineContext)
    {
        if (cloudMaterial == null)
            Log.Error("请放入云材质", this);
        return cloudMaterial != null;
    }

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.DepthMap | AttributeFlag.SingleInPassEvent;

    public void Execute(SrpEngine.PassEvent passEvent, PipelineContext pipelineContext)
    {
        // A paused game says nothing about the frame rate.
        if (!stopDyFrame && Time.DeltaTime > 0f)
            AdaptQuality(1f / Time.DeltaTime);
        if (qualityConfig is not { Length: > 0 })
            qualityConfig = [Level(DownSample.Down_8, false), Level(DownSample.Down_8, true), Level(DownSample.Down_4, true), Level(DownSample.Down_4, true)];
        var level = qualityConfig[Math.Min((int)currentQuality, qualityConfig.Length - 1)];
        (downSample, enableRadial, radialCenter) = (level.downSample, level.enableRadial, level.radialCenter);
        renderPass?.Execute(pipelineContext);
    }

    protected override void OnEnable()
    {
        currentQuality = QualityConfigType.Quality_Good;
        counter = 0;
        renderPass = new VolumeCloudRenderPass(this);
        Features.Instance.AddFeature(this, CameraTagFlag.MainCamera, passEvent, isExecuteInEditMode: true, this);
    }

    protected override void OnDisable()
    {
        Features.Instance.RemoveFeature(this);
        renderPass = null;
    }

    private static QualityConfig Level(DownSample divisor, bool hasStreaks) =>
        new() { downSample = divisor, enableRadial = hasStreaks, radialCenter = new Vector4(0.5f, 0.8f, 0.01f, 0.2f) };

    private void AdaptQuality(float framesPerSecond)
    {
        if (framesPerSecond > qualityAD.Y && currentQuality < QualityConfigType.Quality_Perfect)
            currentQuality++;
        if (framesPerSecond < qualityAD.X && currentQuality > QualityConfigType.Quality_Low)
            currentQuality--;
        counter++;
    }
}
