using System.Numerics;

namespace SrpEngine.SrpFeatures;

/// <summary>Draws the sun's disc where the sky shows.</summary>
public class Sun(SrpSunObject? sunObject) : IFeature
{
    private static readonly int DirectionId = Shader.Id("_ClimoraSunDirectionDown");
    private static readonly int ColorId = Shader.Id("_ClimoraSunColor");
    private static readonly int TintId = Shader.Id("_ClimoraSunTintColor");

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.DepthMap;

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        if (sunObject == null || sunObject.meshFilter == null || sunObject.meshFilter.SharedMesh == null || sunObject.material == null)
            return;
        var (material, light, tint) = (sunObject.material, sunObject.light, sunObject.TintColor);
        material.SetVector(DirectionId, new Vector4(sunObject.Transform.Forward, 0f));
        material.SetVector(ColorId, light != null ? light.Color.ToVector() with { W = light.Intensity } : Vector4.One);
        material.SetVector(TintId, tint.ToVector() with { W = tint.A * sunObject.TintIntensity });
        var commands = CommandBuffer.Get("DrawSun");
        commands.DrawMesh(sunObject.meshFilter.SharedMesh, sunObject.Transform.LocalToWorld, material);
        pipelineContext.Run(commands);
    }
}
