namespace SrpEngine;

/// <summary>Halves an image until the taps of a wide blur lie so close together in it that no grid shows.</summary>
internal static class Shrink
{
    private static readonly int[] Ids = [Shader.Id("_ShrinkTexture1"), Shader.Id("_ShrinkTexture2"), Shader.Id("_ShrinkTexture3"), Shader.Id("_ShrinkTexture4")];

    /// <param name="commands">Where the passes are recorded.</param>
    /// <param name="source">The image to be blurred.</param>
    /// <param name="image">Its size and format; afterwards those of the result.</param>
    /// <param name="tapDistance">The distance between the taps of the blur, in texels of the source.</param>
    /// <returns>The source itself, or a temporary target that is released with the camera.</returns>
    public static TargetId Record(CommandBuffer commands, TargetId source, ref RenderTextureDescriptor image, float tapDistance)
    {
        foreach (var id in Ids)
        {
            if (tapDistance < 2f)
                break;
            tapDistance /= 2f;
            image = image with { Width = Math.Max(image.Width / 2, 1), Height = Math.Max(image.Height / 2, 1), DepthBits = 0 };
            commands.AcquireTarget(id, image);
            commands.Blit(source, TargetId.Named(id));
            source = TargetId.Named(id);
        }
        return source;
    }
}
