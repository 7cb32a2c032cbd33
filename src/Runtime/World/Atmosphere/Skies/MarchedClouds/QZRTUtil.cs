/// <summary>Keeps pooled render targets over several frames.</summary>
public static class QZRTUtil
{
    /// <summary>Replaces a target that is missing or differs from the description.</summary>
    /// <returns>Whether the target is a new one.</returns>
    public static bool EnsureRenderTarget(ref RenderTexture? target, int width, int height, RenderTextureFormat format, FilterMode filter, string name, int depthBits = 0)
    {
        if (target != null && target.Width == width && target.Height == height && target.Format == format && target.FilterMode == filter)
            return false;
        RenderTexture.ReleaseTemporary(target);
        target = RenderTexture.GetTemporary(width, height, depthBits, format);
        target.Name = name;
        target.FilterMode = filter;
        target.WrapMode = TextureWrapMode.Repeat;
        return true;
    }
}
