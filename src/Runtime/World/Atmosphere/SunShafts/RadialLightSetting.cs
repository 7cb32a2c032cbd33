using System.Numerics;
using SrpEngine;

namespace SRPWeatherSystem;

/// <summary>Draws light shafts that stream from the sun while it is on the main camera's screen.</summary>
public sealed class RadialLightSetting : Behaviour, IFeature, IFeatureTrigger
{
    // From the centre of the sun's square to its corners.
    private const float Diagonal = 1.42f;

    /// <summary>The sun's colour comes from the day/night clock instead of <see cref="sunColor"/>.</summary>
    public bool enableDayNight;
    public Light? sun;
    public Color sunColor = Color.White;
    public float sunScale = 0.1f;
    public Color sunRadialColor;
    public float sunColorIntensity = 1f;
    public float mainLightIntensity;
    public DownSample sunLightDownSample = DownSample.Down_2;
    public DownSample radialDownSample = DownSample.Down_8;
    public float sunDirDistance = 1000000f;
    public float sunRange = 500000f;
    public float sunScattered = 3.49f;
    public float sunShaftBlurRadius = 5f;

    /// <summary>The number of blur iterations; without any, only the sun's disc shows.</summary>
    public int radialCount = 2;
    public Vector4 fogFlowSpeed = new(0f, -0.2f, 1f, 0f);
    public Texture2D? fogTex;
    public float cloudHeight = 1000f;
    public Vector4 cloudSphereCenter = new(0f, -7000f, 0f, 10000f);

    /// <summary>Pass 0 composites, 1 blurs, 2 draws the sun; see the shader "Brennik/SunShafts".</summary>
    public Material? blitMaterial;
    public SrpEngine.PassEvent passEvent = SrpEngine.PassEvent.AfterRenderingTransparents;

    private RadialLightRenderPass? renderPass;

    public Vector3 sunWorldPos { get; private set; }
    public Vector3 viewportPos { get; private set; }
    public bool isSunInView { get; private set; }

    public bool OnCheckTrigger(PipelineContext pipelineContext) => blitMaterial != null && sun != null && renderPass is not null;

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) =>
        isSunInView ? AttributeFlag.DepthMap | AttributeFlag.SingleInPassEvent : AttributeFlag.None;

    public void Execute(SrpEngine.PassEvent passEvent, PipelineContext pipelineContext)
    {
        // A camera's needs are collected before the sun test, so the frame in which the sun appears may have no depth texture yet.
        if (isSunInView && (pipelineContext.curCameraAtrributeFlag & AttributeFlag.DepthMap) != 0)
            renderPass?.Execute(pipelineContext);
    }

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep != ProcessStep.CameraRenderBegin || sun == null || !(pipelineContext.isMainCamera || pipelineContext.isEditModeCamera))
            return;
        var camera = pipelineContext.camera;
        sunWorldPos = -sun.Transform.Forward * sunDirDistance;
        viewportPos = camera.WorldToViewport(sunWorldPos);
        var view = camera.WorldToCamera;
        var toCorner = (view.Row(0) + view.Row(1)).Xyz().Normalized() * (sunRange * Diagonal);
        var low = camera.WorldToViewport(sunWorldPos - toCorner);
        var high = camera.WorldToViewport(sunWorldPos + toCorner);
        isSunInView = !(high.Y < 0f || low.X > 1f || low.Y > 1f || high.X < 0f);
    }

    protected override void OnEnable()
    {
        renderPass = new RadialLightRenderPass(this);
        Features.Instance.AddFeature(this, CameraTagFlag.MainCamera, passEvent, isExecuteInEditMode: true, this);
    }

    protected override void OnDisable()
    {
        Features.Instance.RemoveFeature(this);
        renderPass = null;
    }
}
