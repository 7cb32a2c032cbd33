using System.Numerics;
using SrpEngine;

namespace SRPWeatherSystem;

/// <summary>Hosts a scene's weather: advances and draws it after the main camera's opaque objects.</summary>
[ScriptType]
public sealed class WeatherSetting : Behaviour, IFeature, IFeatureTrigger
{
    public Light? sun;

    /// <summary>Pass 0 composites, 1 blurs the sun shafts, 2 draws the sky; see the shader "Brennik/Weather".</summary>
    public Material? blitMaterial;
    public WeatherConfig? weatherConfig;
    public MeshRenderer? rainMeshRenderer;
    public WeatherSpecialAreaAgent?[] weatherSpecialAreaAgents = [];

    private WeatherRenderPass? renderPass;

    /// <summary>The state machine; null while the host is disabled or incomplete.</summary>
    public WeatherSystem? weatherSystem { get; private set; }

    // Over those of a clock, whichever came first: rain darkens the day.
    private readonly Override<Light, float> sunIntensity = new(Light.IntensityState, rank: 1);
    private readonly Override<Transform, Quaternion> sunRotation = new(Transform.LocalRotationState, rank: 1);

    private readonly Override<Color> fogColor = new(SceneEnvironment.FogColorState);

    internal OverrideSet Globals { get; } = new();

    /// <inheritdoc cref="WeatherSystem.ChangeWeather"/>
    [ScriptMember] public void ChangeWeather(int weatherID) => weatherSystem?.ChangeWeather(weatherID);

    /// <summary>Sets the weather's time of day in seconds, so that it can follow a day/night clock.</summary>
    [ScriptMember]
    public void SetTime(float time)
    {
        weatherSystem?.SetTime(time);
        // The weather runs after the opaque objects, which would be drawn once more in the light of the old hour.
        if (sunIntensity.IsSet && sun != null)
            ApplyToSun(isEarly: true);
    }

    public bool OnCheckTrigger(PipelineContext pipelineContext)
    {
        if (blitMaterial != null && sun != null)
            return renderPass is not null;
        Log.Warning(blitMaterial == null ? "请放入SunShaft材质" : "请放入太阳", this);
        return false;
    }

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.DepthMap | AttributeFlag.SingleInPassEvent;

    public void Execute(SrpEngine.PassEvent passEvent, PipelineContext pipelineContext)
    {
        if (passEvent != SrpEngine.PassEvent.AfterRenderingOpaques || weatherSystem is null || weatherConfig == null)
            return;
        ReadScene(weatherSystem);
        weatherSystem.Update(pipelineContext, weatherConfig.autoTime ? Time.DeltaTime * weatherConfig.updateSpeed : 0f);
        sunIntensity.Renew();
        sunRotation.Renew();
        fogColor.Renew();
        renderPass?.Execute(pipelineContext);
    }

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        // One pipeline may give way to another, whose first frame would be drawn in the light of the scene's own sun.
        if (processStep == ProcessStep.PipelineDispose && (GraphicsSettings.PipelineAsset == null || !pipelineContext.srpFeaturesSettings.IsQualityEnable(typeof(WeatherSetting))))
            LeaveScene();
    }

    internal void ApplyToSun(bool isEarly = false)
    {
        sunIntensity.Set(sun!, weatherSystem!.mainLightIntensity, isEarly);
        if (weatherSystem.mainLightAngleMove)
            sunRotation.Set(sun!.Transform, sun.Transform.ToLocal(DayNightLighting.SunRotation(weatherSystem.mainLightAngle, weatherSystem.mainLightAngleY)), isEarly);
    }

    /// <summary>Beside a clock, the weather's colour would reach only the transparents, which would then stand out of the fog.</summary>
    internal void ApplyToFog()
    {
        if (DayNightLighting.HasSetFogThisFrame)
            fogColor.Clear();
        else
            fogColor.Set(weatherSystem!.fogColor);
    }

    protected override void OnEnable()
    {
        if (weatherConfig == null)
            Log.Error("请放入天气配置", this);
        else if (rainMeshRenderer == null)
            Log.Error("请放入雨的棱锥体 RainMesh", this);
        else
            SetUp(weatherConfig, rainMeshRenderer);
        Features.Instance.AddFeature(this, CameraTagFlag.MainCamera, SrpEngine.PassEvent.AfterRenderingOpaques, isExecuteInEditMode: true, this);
    }

    protected override void OnDisable()
    {
        Features.Instance.RemoveFeature(this);
        weatherSystem?.Clear();
        weatherSystem = null;
        renderPass = null;
        LeaveScene();
    }

    private void LeaveScene()
    {
        rainMeshRenderer.OrNull()?.ForceRenderingOff = true;
        sunIntensity.Clear();
        sunRotation.Clear();
        fogColor.Clear();
        Globals.Clear();
    }

    private void ReadScene(WeatherSystem weather) => weather.SetScene(
        sun != null ? sunIntensity.ValueBelow(sun) : 1f,
        fogColor.ValueBelow());

    private void SetUp(WeatherConfig config, MeshRenderer rain)
    {
        weatherSystem = new WeatherSystem();
        ReadScene(weatherSystem);
        weatherSystem.InitWeatherCycle(config, rain, 0f);
        if (!weatherSystem.IsRunning)
            return;
        foreach (var agent in weatherSpecialAreaAgents)
        {
            if (agent != null)
                weatherSystem.AddWeatherSpecialArea(agent.Area);
        }
        renderPass = new WeatherRenderPass(this);
    }
}
