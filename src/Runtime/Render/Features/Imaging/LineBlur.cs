namespace SrpEngine;

/// <summary>
/// Records the passes that smear an image along the lines of a blur material: a short smear, and a long one of that, both at half size.
/// Together they have so many samples that the eye can't tell them apart. The material's first pass then blends the result in.
/// </summary>
internal static class LineBlur
{
    private const int ShortPass = 1;
    private const int LongPass = 2;

    private static readonly int ShortSmearId = Shader.Id("_ShortSmearTexture");
    private static readonly int SmearId = Shader.Id("_SmearTexture");

    public static void Record(CommandBuffer commands, RenderTexture source, Material material)
    {
        // A game's own shader may do it all in one pass.
        if (material.Shader.PassCount <= LongPass)
            return;
        var half = new RenderTextureDescriptor(source.Width / 2, source.Height / 2, source.Format);
        commands.AcquireTarget(ShortSmearId, half);
        commands.AcquireTarget(SmearId, half);
        commands.Blit(source, TargetId.Named(ShortSmearId), material, ShortPass);
        commands.Blit(TargetId.Named(ShortSmearId), TargetId.Named(SmearId), material, LongPass);
        commands.ReleaseTarget(ShortSmearId);
    }
}
