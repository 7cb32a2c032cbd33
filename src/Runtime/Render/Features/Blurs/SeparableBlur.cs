namespace SrpEngine;

/// <summary>Records a vertical and a horizontal pass of the pipeline's blur material.</summary>
internal readonly struct SeparableBlur(PipelineContext context, float radius, int width, int height)
{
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

    public void SetVertical(CommandBuffer cmd) => cmd.SetGlobalVector(OffsetsId, PostMaths.VerticalBlurOffsets(radius));

    public void SetHorizontal(CommandBuffer cmd) => cmd.SetGlobalVector(OffsetsId, PostMaths.HorizontalBlurOffsets(radius, width, height));
}
