namespace Engine;

/// <summary>Packs textures into an atlas on the GPU, so they needn't be readable. It uses shelf packing, tallest first, without padding.</summary>
public static class TexturePacker
{
    /// <summary>Creates an 8-bit RGBA atlas that is not readable; colour space and mips follow the first texture.</summary>
    /// <param name="textures">At least one. If they don't fit, all are halved until they do.</param>
    /// <param name="maxSize">The largest width and height of the atlas.</param>
    /// <param name="regions">The texture coordinates of each texture in the atlas, in the order given.</param>
    public static Texture2D Pack(IReadOnlyList<Texture2D> textures, int maxSize, out Rect[] regions)
    {
        if (textures.Count == 0 || textures.Count > (long)maxSize * maxSize || maxSize < 1)
            throw new ArgumentException($"{textures.Count} textures can't be packed into an atlas of size {maxSize}.");
        var areas = new Rect[textures.Count];
        var (width, height) = Arrange(textures, maxSize, areas);
        var first = textures[0];
        var target = RenderTexture.GetTemporary(new RenderTextureDescriptor(width, height) { Linear = first.IsLinear });
        var before = Targets.Save();
        Targets.Bind(target, default);
        Targets.Clear(clearDepth: false, clearColor: true, default);
        for (var i = 0; i < areas.Length; i++)
        {
            Targets.SetViewport(areas[i]);
            DrawCalls.Blit(textures[i], TargetId.Current, null);
        }

        Targets.Restore(before);
        var atlas = new Texture2D(width, height, TextureFormat.RGBA32, first.MipCount > 1, first.IsLinear);
        atlas.DropCpuCopy();
        new TextureCopy(target, 0, 0, atlas, 0, 0).Run();
        atlas.GenerateMips();
        RenderTexture.ReleaseTemporary(target);
        regions = [.. areas.Select(area => new Rect(area.X / width, area.Y / height, area.Width / width, area.Height / height))];
        return atlas;
    }

    /// <summary>Finds the least reduction, then the narrowest atlas, that is no taller than wide.</summary>
    private static (int Width, int Height) Arrange(IReadOnlyList<Texture2D> textures, int maxSize, Rect[] areas)
    {
        for (var halvings = 0; ; halvings++)
        {
            (int Width, int Height)[] sizes = [.. textures.Select(texture => texture.SizeOf(halvings)).Select(size => (size.Width, size.Height))];
            if (ShelfPacker.Pack(sizes, maxSize) is not var (width, height, positions))
                continue;
            for (var i = 0; i < areas.Length; i++)
                areas[i] = new Rect(positions[i].X, positions[i].Y, sizes[i].Width, sizes[i].Height);
            return (width, height);
        }
    }
}
