namespace Engine;

/// <summary>Pools temporary render textures, so that steady frames create no new ones.</summary>
internal static class RenderTexturePool
{
    private const int FramesKept = 30;

    private static readonly List<(RenderTexture Texture, long Frame)> Free = [];

    /// <summary>How many textures were handed out and not returned; it grows when something leaks them.</summary>
    public static int RentedCount { get; private set; }

    public static RenderTexture Rent(RenderTextureDescriptor descriptor)
    {
        RentedCount++;
        descriptor = descriptor with { Width = Math.Max(descriptor.Width, 1), Height = Math.Max(descriptor.Height, 1) };
        // Most recently returned first, so that a pass gets the same texture in every frame.
        for (var i = Free.Count - 1; i >= 0; i--)
        {
            var texture = Free[i].Texture;
            if (texture == null || texture.Descriptor != descriptor)
                continue;
            Free.RemoveAt(i);
            texture.Create();
            texture.ForgetContent();
            texture.IsPremultiplied = false;
            texture.Anisotropy = 1;
            texture.MipMapBias = 0f;
            texture.FilterMode = FilterMode.Bilinear;
            texture.WrapMode = TextureWrapMode.Clamp;
            return texture;
        }
        return new RenderTexture(descriptor) { Name = "Temporary" };
    }

    public static void Return(RenderTexture? texture)
    {
        if (texture == null)
            return;
        foreach (var (free, _) in Free)
        {
            if (ReferenceEquals(free, texture))
                return;
        }
        RentedCount--;
        texture.ReturnLentDepth();
        Free.Add((texture, Time.FrameCount));
    }

    /// <summary>Destroys textures that have not been used for a while.</summary>
    public static void Trim()
    {
        for (var i = Free.Count - 1; i >= 0; i--)
        {
            if (Time.FrameCount - Free[i].Frame <= FramesKept)
                continue;
            EngineObject.DestroyNow(Free[i].Texture);
            Free.RemoveAt(i);
        }
    }
}
