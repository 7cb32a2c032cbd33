namespace Engine;

/// <summary>Render textures that command buffers take under a property id; all shaders see them under that name.</summary>
internal static class NamedTargets
{
    private static readonly Dictionary<int, RenderTexture> Held = [];

    public static RenderTexture? Find(int id) => Held.GetValueOrDefault(id);

    /// <summary>Takes a texture for the name. One that is held under it already goes back.</summary>
    public static void Take(int id, RenderTextureDescriptor descriptor, FilterMode filter)
    {
        Release(id);
        var texture = RenderTexturePool.Take(descriptor);
        texture.FilterMode = filter;
        Held[id] = texture;
        Shader.SetGlobalTexture(id, texture);
    }

    public static void Release(int id)
    {
        if (!Held.Remove(id, out var texture))
            return;
        RenderTexturePool.Return(texture);
        var index = ShaderValues.Global.IndexOf(id);
        if (index >= 0 && ReferenceEquals(ShaderValues.Global.At(index).Reference, texture))
            Shader.SetGlobalTexture(id, null);
    }

    /// <summary>Gives back what its takers have forgotten.</summary>
    public static void ReleaseAll()
    {
        while (Held.Count > 0)
            Release(Held.First().Key);
    }
}
