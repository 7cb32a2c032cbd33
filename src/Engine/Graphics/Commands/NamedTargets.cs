namespace Engine;

/// <summary>Temporary render targets that command buffers acquire under a property id, and that shaders see as global textures.</summary>
internal static class NamedTargets
{
    private static readonly Dictionary<int, RenderTexture> Acquired = [];

    public static RenderTexture? Find(int id) => Acquired.GetValueOrDefault(id);

    /// <summary>Acquires a texture for the name, releasing any that the name had.</summary>
    public static void Acquire(int id, RenderTextureDescriptor descriptor, FilterMode filter)
    {
        Release(id);
        var texture = RenderTexturePool.Rent(descriptor);
        texture.FilterMode = filter;
        Acquired[id] = texture;
        Shader.SetGlobalTexture(id, texture);
    }

    public static void Release(int id)
    {
        if (!Acquired.Remove(id, out var texture))
            return;
        RenderTexturePool.Return(texture);
        var index = ShaderValues.Global.IndexOf(id);
        if (index >= 0 && ReferenceEquals(ShaderValues.Global.At(index).Reference, texture))
            Shader.SetGlobalTexture(id, null);
    }

    /// <summary>Releases the targets that their passes didn't release.</summary>
    public static void ReleaseAll()
    {
        foreach (var (id, _) in Acquired)
            Release(id);
    }
}
