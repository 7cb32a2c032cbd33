using System.Numerics;
using SrpEngine;
using static SRPWeatherSystem.WeatherShaderID;

namespace SRPWeatherSystem;

/// <summary>Draws the sun where the sky shows, blurs it radially and adds it to the frame.</summary>
public sealed class RadialLightRenderPass(RadialLightSetting setting)
{
    // The blur radius is given for a frame of this height.
    private const float ReferenceHeight = 720f;

    /// <summary>The globals that it leaves set.</summary>
    internal static readonly int[] Globals =
    [
        WeatherSystemTimeID, WeatherScreenParamsID, CloudCameraParamsID, DepthZID, SunScatteredID, CloudSphereCenterID, SunPositionID, SunParamsID,
        SunWorldPosID, RayNoiseID, RayNoiseFlowID, InvVPID, SunRadialColorID, SunColorIntensityID, SunScaleID, SunColorID, BlurRadius4ID,
    ];

    private float time;

    public void Execute(PipelineContext context)
    {
        var material = setting.blitMaterial!;
        var (source, destination) = SkyPasses.SwapTargets(context);
        time += Time.DeltaTime;
        material.SetKeyword(DayNightLighting.Keyword, setting.enableDayNight);
        // The scattering sky keeps a value of its own under this name.
        var skySunIntensity = Shader.SaveGlobal(SunIntensity);

        var commands = CommandBuffer.Get("Radial Light");
        SetGlobals(commands, context.camera, source);
        commands.AcquireTarget(WeatherTexID, SkyPasses.Reduced(source, setting.sunLightDownSample, RenderTextureFormat.RGHalf));
        commands.Blit(TargetId.None, TargetId.Named(WeatherTexID), material, SkyPasses.Layer);
        var size = SkyPasses.Reduced(source, setting.radialDownSample, RenderTextureFormat.R8);
        var radius = setting.sunShaftBlurRadius / ReferenceHeight / SkyPasses.Divisor(setting.radialDownSample);
        SkyPasses.BlurShafts(commands, material, size, setting.radialCount, radius, isRadiusGlobal: true);
        commands.Blit(source, destination, material, SkyPasses.Composite);
        commands.ReleaseTarget(WeatherTexID);
        commands.ReleaseTarget(SunTexID);
        RenderPipelineUtil.RunAndRevertTarget(context, commands);
        skySunIntensity.Restore();
    }

    private void SetGlobals(CommandBuffer commands, Camera camera, RenderTexture frame)
    {
        commands.SetGlobalFloat(WeatherSystemTimeID, time);
        commands.SetGlobalVector(WeatherScreenParamsID, new Vector4(frame.Width, frame.Height, 0f, 0f));
        commands.SetGlobalVector(CloudCameraParamsID, new Vector4(camera.Transform.Forward, setting.cloudHeight));
        commands.SetGlobalFloat(DepthZID, SkyPasses.ReversedDepth);
        commands.SetGlobalFloat(SunScatteredID, setting.sunScattered);
        commands.SetGlobalFloat(SunIntensity, setting.mainLightIntensity);
        commands.SetGlobalVector(CloudSphereCenterID, setting.cloudSphereCenter);
        commands.SetGlobalVector(SunPositionID, new Vector4(setting.viewportPos, 0f));
        commands.SetGlobalVector(SunParamsID, new Vector4(setting.sunDirDistance, setting.sunRange, 0f, 0f));
        commands.SetGlobalVector(SunWorldPosID, new Vector4(setting.sunWorldPos, 0f));
        commands.SetGlobalTexture(RayNoiseID, setting.fogTex);
        commands.SetGlobalVector(RayNoiseFlowID, setting.fogFlowSpeed);
        commands.SetGlobalMatrix(InvVPID, SkyPasses.InverseViewProjection(camera));
        commands.SetGlobalColor(SunRadialColorID, setting.sunRadialColor * setting.mainLightIntensity);
        commands.SetGlobalFloat(SunColorIntensityID, setting.sunColorIntensity);
        commands.SetGlobalFloat(SunScaleID, setting.sunScale);
        if (!setting.enableDayNight)
            commands.SetGlobalColor(SunColorID, setting.sunColor);
    }
}
