namespace Engine;

/// <summary>
/// Temporary render targets that command buffers acquire under a property id, and that shaders see as global textures. Each belongs
/// to the camera that acquired it; those of a nested camera hide the outer camera's until it is done.
/// </summary>
internal static class NamedTargets
{
    private static readonly List<(int Id, RenderTexture Texture, int CameraDepth)> Acquired = [];

    /// <summary>How many cameras are rendering inside one another; 0 outside all cameras.</summary>
    private static int cameraDepth;

    public static RenderTexture? Find(int id) => IndexOf(id) is >= 0 and var index ? Acquired[index].Texture : null;

    /// <summary>Acquires a texture for the name, releasing any that the name had.</summary>
    public static void Acquire(int id, RenderTextureDescriptor descriptor, FilterMode filter)
    {
        Release(id);
        var texture = RenderTexturePool.Rent(descriptor);
        texture.FilterMode = filter;
        Acquired.Add((id, texture, cameraDepth));
        Shader.SetGlobalTexture(id, texture);
    }

    /// <summary>Releases a target, unless it belongs to an outer camera.</summary>
    public static void Release(int id)
    {
        var index = IndexOf(id);
        if (index >= 0 && (Acquired[index].CameraDepth == cameraDepth || Acquired[index].CameraDepth == 0))
            ReleaseAt(index);
    }

    public static void BeginCamera() => cameraDepth++;

    /// <summary>Releases the targets that the camera's passes didn't release.</summary>
    public static void EndCamera()
    {
        while (Acquired.Count > 0 && Acquired[^1].CameraDepth == cameraDepth)
            ReleaseAt(Acquired.Count - 1);
        cameraDepth = Math.Max(cameraDepth - 1, 0);
    }

    /// <summary>Releases whatever is left at the end of a render call.</summary>
    public static void ReleaseAll()
    {
        while (Acquired.Count > 0)
            ReleaseAt(Acquired.Count - 1);
        cameraDepth = 0;
    }

    private static int IndexOf(int id)
    {
        var index = Acquired.Count - 1;
        while (index >= 0 && Acquired[index].Id != id)
            index--;
        return index;
    }

    private static void ReleaseAt(int index)
    {
        var (id, texture, _) = Acquired[index];
        Acquired.RemoveAt(index);
        RenderTexturePool.Return(texture);
        if (ReferenceEquals(Shader.GetGlobalTexture(id), texture))
            Shader.SetGlobalTexture(id, Find(id));
    }
}
