using System.Numerics;
using SrpEngine;
using static SRPWeatherSystem.WeatherShaderID;

namespace SRPWeatherSystem;

/// <summary>Draws the sun where the sky shows, blurs it radially and adds it to the frame.</summary>
public sealed class RadialLightRenderPass(RadialLightSetting setting)
{
    // The blur radius is given for a frame of this height.
    private const float ReferenceHeight = 720f;

    private readonly OverrideSet overrides = new();

    private double time;

    public void Execute(PipelineContext context)
    {
        var material = setting.blitMaterial!;
        var (source, destination) = SkyPasses.SwapTargets(context);
        time += Time.DeltaTime;
        material.SetKeyword(DayNightLighting.Keyword, setting.enableDayNight);
        SetGlobals(context.camera, source);

        var commands = CommandBuffer.Get("Radial Light");
        commands.AcquireTarget(WeatherTexID, SkyPasses.Reduced(source, setting.sunLightDownSample, RenderTextureFormat.RGHalf));
        commands.Blit(TargetId.None, TargetId.Named(WeatherTexID), material, SkyPasses.Layer);
        var size = SkyPasses.Reduced(source, setting.radialDownSample, RenderTextureFormat.R8);
        var radius = setting.sunShaftBlurRadius / ReferenceHeight / SkyPasses.Divisor(setting.radialDownSample);
        // The first blur takes the widest radius; each following one sets its own in the command buffer.
        overrides.SetGlobalVector(BlurRadius4ID, new Vector4(2f * setting.radialCount * radius) with { Z = 0f, W = 0f });
        SkyPasses.BlurShafts(commands, material, size, setting.radialCount, radius, isRadiusGlobal: true);
        commands.Blit(source, destination, material, SkyPasses.Composite);
        commands.ReleaseTarget(WeatherTexID);
        commands.ReleaseTarget(SunTexID);
        RenderPipelineUtil.RunAndRevertTarget(context, commands);
        // Weather, clock and scattering sky have values of their own under these names.
        overrides.Clear();
    }

    private void SetGlobals(Camera camera, RenderTexture frame)
    {
        overrides.SetGlobalFloat(WeatherSystemTimeID, (float)time);
        overrides.SetGlobalVector(WeatherScreenParamsID, new Vector4(frame.Width, frame.Height, 0f, 0f));
        overrides.SetGlobalVector(CloudCameraParamsID, new Vector4(camera.ViewForward, setting.cloudHeight));
        overrides.SetGlobalFloat(DepthZID, SkyPasses.ReversedDepth);
        overrides.SetGlobalFloat(SunScatteredID, setting.sunScattered);
        overrides.SetGlobalFloat(SunIntensity, setting.mainLightIntensity);
        overrides.SetGlobalVector(CloudSphereCenterID, setting.cloudSphereCenter);
        overrides.SetGlobalVector(SunPositionID, new Vector4(setting.viewportPos, 0f));
        overrides.SetGlobalVector(SunParamsID, new Vector4(setting.sunDirDistance, setting.sunRange, 0f, 0f));
        overrides.SetGlobalVector(SunWorldPosID, new Vector4(setting.sunWorldPos, 0f));
        overrides.SetGlobalTexture(RayNoiseID, setting.fogTex);
        overrides.SetGlobalVector(RayNoiseFlowID, setting.fogFlowSpeed);
        Shader.SetGlobalMatrix(InvVPID, SkyPasses.InverseViewProjection(camera));
        overrides.SetGlobalColor(SunRadialColorID, setting.sunRadialColor * setting.mainLightIntensity);
        overrides.SetGlobalFloat(SunColorIntensityID, setting.sunColorIntensity);
        overrides.SetGlobalFloat(SunScaleID, setting.sunScale);
        if (!setting.enableDayNight)
            overrides.SetGlobalColor(SunColorID, setting.sunColor);
    }
}
