using System.Numerics;
using SrpEngine;
using static SRPWeatherSystem.WeatherShaderID;

namespace SRPWeatherSystem;

/// <summary>Hands the weather's values to the scene and the shaders, draws the sky layer and composites it with its sun shafts.</summary>
public sealed class WeatherRenderPass(WeatherSetting setting)
{
    private const int BlurIterations = 2;

    private static readonly int CloudDriftId = Shader.Id("_CloudDrift");
    private static readonly int SunShaftIntensityId = Shader.Id("_SunShaftIntensity");
    private static readonly int StormStrikeArrayId = Shader.Id("_StormStrikeArray");

    private WeatherSystem Weather => setting.weatherSystem!;

    private WeatherConfig Config => setting.weatherConfig!;

    public void Execute(PipelineContext context)
    {
        var material = setting.blitMaterial!;
        var (source, destination) = SkyPasses.SwapTargets(context);
        var inverseViewProjection = SkyPasses.InverseViewProjection(context.camera);
        setting.ApplyToSun();
        setting.ApplyToFog();
        setting.Globals.SetGlobalFloat(WeatherSystemTimeID, Weather.weatherSystemTime);
        material.SetVector(WeatherScreenParamsID, new Vector4(source.Width, source.Height, 0f, 0f));
        material.SetFloat(DepthZID, SkyPasses.ReversedDepth);
        material.SetMatrix(InvVPID, inverseViewProjection);
        SetEffects(material);
        SetClouds(material, context.camera);
        SetSunAndStars(material, context.camera);
        if (Weather.EnableRain && Weather.rainMaterial != null)
            SetRain(Weather.rainMaterial, inverseViewProjection);

        var commands = CommandBuffer.Get("WeatherSystem");
        commands.AcquireTarget(WeatherTexID, SkyPasses.Reduced(source, DownSample.Down_0, RenderTextureFormat.ARGB32));
        // With the camera's depth buffer attached, the depth test skips every pixel that isn't sky.
        commands.SetTarget(TargetId.Named(WeatherTexID), RenderTarget.Instance.GetIntermediateDepthRT());
        commands.Clear(depth: false, color: true, Color.Clear);
        commands.Blit(TargetId.None, TargetId.Current, material, SkyPasses.Layer);
        if (Weather.sunShaftIntensity > 0f)
        {
            var size = SkyPasses.Reduced(source, Config.sunLightDownSample, RenderTextureFormat.R8);
            var radius = Config.sunShaftBlurRadius / SkyPasses.Divisor(Config.sunLightDownSample) / size.Width;
            SkyPasses.BlurShafts(commands, material, size, BlurIterations, radius, isRadiusGlobal: false);
        }
        commands.Blit(source, destination, material, SkyPasses.Composite);
        commands.ReleaseTarget(WeatherTexID);
        if (Weather.sunShaftIntensity > 0f)
            commands.ReleaseTarget(SunTexID);
        RenderPipelineUtil.RunAndRevertTarget(context, commands);
    }

    private void SetEffects(Material material)
    {
        material.SetKeyword("ENABLE_SUN_SHAFT", Weather.sunShaftIntensity > 0f);
        material.SetFloat(SunShaftIntensityId, Weather.sunShaftIntensity);
        material.SetKeyword("ENABLE_NIGHT", Weather.EnableNight);
        material.SetKeyword("ENABLE_RAIN", Weather.EnableRain);
        material.SetKeyword("ENABLE_RAIN_STORM", Weather.EnableRainStorm);
        material.SetKeyword("ENABLE_SNOW", Weather.EnableSnow);
        if (!Weather.EnableRainStorm || Weather.GetWeather(WeatherType.rainStorm) is not WeatherRainStorm storm)
            return;
        material.SetFloat(StormIntensityID, Weather.stormIntensity);
        material.SetColor(StormColorID, Weather.stormColor);
        material.SetVectorArray(StormPosArrayID, storm.GetStormPosArrary());
        material.SetFloatArray(StormBrightnessArrayID, storm.GetStormBrightnessArrary());
        material.SetFloatArray(StormStrikeArrayId, storm.GetStrikes());
    }

    private void SetClouds(Material material, Camera camera)
    {
        material.SetVector(CloudCameraParamsID, new Vector4(camera.ViewForward, Config.cloudHeight));
        material.SetColor(SkyColorID, Weather.skyColor);
        material.SetColor(CloudColorID, Weather.cloudColor);
        material.SetColor(CloudBottomColorID, Weather.cloudBottomColor);
        material.SetVector(CloudFlowID, Config.cloudFlow * Weather.cloudSpeed);
        material.SetVector(CloudDriftId, Weather.cloudDrift);
        material.SetVector(CloudShapParamsID, Config.cloudShapParams);
        material.SetVector(CloudUVScaleID, Config.cloudUVScale);
        material.SetVector(CloudThicknessParamsID, Config.cloudThicknessParams with { Z = Weather.cloudThickness });
        material.SetVector(CloudSphereCenterID, Config.cloudSphereCenter);
        material.SetTexture(CloudTexID, Config.cloudShap);
        material.SetTexture(CloudNoiseID, Config.cloudNoise);
        material.SetTexture(CloudNormal1ID, Config.cloudNormal1);
        material.SetTexture(CloudNormal2ID, Config.cloudNormal2);
    }

    private void SetSunAndStars(Material material, Camera camera)
    {
        var position = -setting.sun!.Transform.Forward * Config.sunDirDistance;
        material.SetFloat(StarIntensityID, Weather.starIntensity * Weather.starVisibility);
        material.SetVector(StarScaleID, Config.starScale);
        material.SetTexture(StarTexID, Config.starTex);
        material.SetFloat(SunScatteredID, Config.sunScattered);
        material.SetFloat(SunIntensity, Weather.mainLightIntensity);
        material.SetVector(SunPositionID, new Vector4(camera.WorldToViewport(position), 0f));
        material.SetVector(SunParamsID, new Vector4(Config.sunDirDistance, Config.sunRange, 0f, 0f));
        material.SetVector(SunWorldPosID, new Vector4(position, 0f));
        material.SetVector(RayNoiseFlowID, Config.fogFlowSpeed);
        material.SetColor(SunColorID, Weather.sunColor * Weather.mainLightIntensity);
    }

    private void SetRain(Material rain, in Matrix4 inverseViewProjection)
    {
        rain.SetColor(RainColorID, Weather.rainColor);
        rain.SetVector(RainSpeedID, Weather.rainSpeed);
        rain.SetVector(RainIntensityID, Weather.rainIntensity);
        rain.SetVector(RainTexScaleID, Weather.rainTexScale);
        rain.SetVector(RainDepthID, Weather.rainDepth);
        rain.SetVector(RainTimeID, Weather.rainTime);
        rain.SetTexture(RainTexID, Config.rainTex);
        rain.SetKeyword("ENABLE_RAIN_HEIGHTMASK", Config.heightMask != null);
        if (Config.heightMask == null)
            return;
        rain.SetVector(RainHeightMaskMinID, Weather.rainHeightMaskMinPos);
        rain.SetVector(RainHeightMaskMaxID, Weather.rainHeightMaskMaxPos);
        rain.SetMatrix(InvVPID, inverseViewProjection);
        rain.SetTexture(TerrainHeightTexID, Config.heightMask.terrainHeightMap);
    }
}
