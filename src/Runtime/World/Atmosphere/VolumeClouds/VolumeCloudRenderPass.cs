using System.Numerics;
using SrpEngine;
using static SRPWeatherSystem.WeatherShaderID;

namespace SRPWeatherSystem;

/// <summary>Marches a cloud box into a reduced target and composites that over the frame.</summary>
public sealed class VolumeCloudRenderPass(VolumeCloudSetting setting)
{
    private const int MarchPass = 0;
    private const int CompositePass = 1;
    private const int RadialPass = 2;
    private const float TilesPerMove = 0.1f;

    private static readonly int RadialTargetId = Shader.Id("_CloudRadialTex");
    private static readonly int FilterDistanceId = Shader.Id("_FilterDistance");
    private static readonly int FilterIntensityId = Shader.Id("_FilterIntensity");
    private static readonly int WeatherDriftId = Shader.Id("_WeatherDrift");
    private static readonly int ShapeDriftId = Shader.Id("_ShapeDrift");
    private static readonly int DetailDriftId = Shader.Id("_DetailDrift");

    private Vector4 weatherDrift;
    private Vector4 shapeDrift;
    private Vector4 detailDrift;

    public void Execute(PipelineContext context)
    {
        var material = setting.cloudMaterial!;
        SetShape(material);
        SetDrift(material);
        SetLighting(material);
        material.SetFloat(DepthZID, SkyPasses.ReversedDepth);
        material.SetMatrix(InvVPID, SkyPasses.InverseViewProjection(context.camera));

        var (source, destination) = SkyPasses.SwapTargets(context);
        var commands = CommandBuffer.Get("VolumeCloud");
        commands.AcquireTarget(CloudTexID, SkyPasses.Reduced(source, setting.downSample, RenderTextureFormat.RGHalf));
        commands.Blit(source, TargetId.Named(CloudTexID), material, MarchPass);
        if (setting.enableRadial)
        {
            commands.AcquireTarget(RadialTargetId, source.Descriptor);
            commands.Blit(source, TargetId.Named(RadialTargetId), material, CompositePass);
            commands.Blit(TargetId.Named(RadialTargetId), destination, material, RadialPass);
            commands.ReleaseTarget(RadialTargetId);
        }
        else
        {
            commands.Blit(source, destination, material, CompositePass);
        }
        commands.ReleaseTarget(CloudTexID);
        RenderPipelineUtil.RunAndRevertTarget(context, commands);
    }

    private void SetShape(Material material)
    {
        var (center, extents) = (setting.Transform.Position, setting.Transform.LocalScale / 2f);
        material.SetVector(BoundsMinID, new Vector4(center - extents, 0f));
        material.SetVector(BoundsMaxID, new Vector4(center + extents, 0f));
        material.SetVector(StepID, setting._Step);
        material.SetTexture(VWeatherTexID, setting.weatherTex);
        material.SetVector(VWeatherTexFlowID, setting.weatherTexFlow);
        material.SetTexture(ShapeNoiseTexID, setting.shapeNoiseTex);
        material.SetVector(ShapeNoiseMoveID, setting.shapeNoiseMove);
        material.SetVector(ShapeNoiseScaleID, setting.shapeNoiseScale);
        material.SetFloat(BaseShapeOffsetID, setting.baseShapeOffset);
        material.SetFloat(HeightWeightID, setting.heightWeight);
        material.SetFloat(SoftLayerCloudID, setting.softLayerCloud);
        material.SetTexture(DetailNoiseTexID, setting.detailNoiseTex);
        material.SetVector(DetailNoiseMoveID, setting.detailNoiseMove);
        material.SetVector(DetailNoiseScaleID, setting.detailNoiseScale);
        material.SetFloat(DetailWeightsID, setting.detailWeights);
        material.SetFloat(DensityMultiplierID, setting.densityMultiplier);
    }

    private void SetDrift(Material material)
    {
        var flow = setting.weatherTexFlow;
        weatherDrift = SkyPasses.Scroll(weatherDrift, new Vector4(flow.Z, flow.W, 0f, 0f), Time.DeltaTime);
        shapeDrift = SkyPasses.Scroll(shapeDrift, setting.shapeNoiseMove * TilesPerMove, Time.DeltaTime);
        detailDrift = SkyPasses.Scroll(detailDrift, setting.detailNoiseMove * TilesPerMove, Time.DeltaTime);
        material.SetVector(WeatherDriftId, weatherDrift);
        material.SetVector(ShapeDriftId, shapeDrift);
        material.SetVector(DetailDriftId, detailDrift);
    }

    private void SetLighting(Material material)
    {
        material.SetColor(TopColorID, setting.topColor);
        material.SetColor(BotColorID, setting.botColor);
        material.SetFloat(CloudColorRemapID, setting.cloudColorRemap);
        material.SetFloat(CloudColorDensityID, setting.cloudColorDensity);
        material.SetFloat(VCloudAbsIntensityID, setting.cloudAbsIntensity);
        material.SetFloat(FilterDistanceId, setting._FilterDistance);
        material.SetFloat(FilterIntensityId, setting._FilterIntensity);
        material.SetVector(RadialCenterID, setting.radialCenter);
        material.SetVector(VirtualLightDirID, new Vector4(setting.vLight != null ? -setting.vLight.Transform.Forward : setting.vLightDir, 0f));
    }
}
