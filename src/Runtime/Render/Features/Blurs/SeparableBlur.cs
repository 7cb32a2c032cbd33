using System.Numerics;

namespace SrpEngine;

/// <summary>Records a vertical and a horizontal pass of the pipeline's blur material.</summary>
internal readonly struct SeparableBlur(PipelineContext context, float radius, float aspect)
{
    private const float UvPerRadiusUnit = 1f / 512f;

    private static readonly int OffsetsId = Shader.Id("_Offsets");

    // The offsets are globals, because a value on the shared material would hide them from its other users.
    public void Record(CommandBuffer cmd, TargetId source, TargetId intermediate, TargetId destination)
    {
        var material = context.resources.featureMaterials.blur;
        SetVertical(cmd);
        cmd.Blit(source, intermediate, material);
        SetHorizontal(cmd);
        cmd.Blit(intermediate, destination, material);
    }

    public void SetVertical(CommandBuffer cmd) => cmd.SetGlobalVector(OffsetsId, new Vector4(0f, radius * UvPerRadiusUnit, 0f, 0f));

    public void SetHorizontal(CommandBuffer cmd) => cmd.SetGlobalVector(OffsetsId, new Vector4(radius / aspect * UvPerRadiusUnit, 0f, 0f, 0f));
}
