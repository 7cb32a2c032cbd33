namespace Engine;

/// <summary>Render textures that command buffers take under a property id; all shaders see them under that name.</summary>
internal static class NamedTargets
{
    private static readonly Dictionary<int, RenderTexture> Acquired = [];

    public static RenderTexture? Find(int id) => Acquired.GetValueOrDefault(id);

    /// <summary>Takes a texture for the name. One that is held under it already goes back.</summary>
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

    /// <summary>Gives back what its takers have forgotten.</summary>
    public static void ReleaseAll()
    {
        while (Acquired.Count > 0)
            Release(Acquired.First().Key);
    }
}
