namespace Engine;

/// <summary>A sampler uniform of a program, with the fallback for a missing or mismatched texture.</summary>
internal sealed class SamplerSlot(int id, int unit, TextureDimension kind, bool isShadow, string fallback)
{
    public int Id { get; } = id;

    public void Bind(in PropertyValue value)
    {
        if (value.Reference is Texture { Handle: not 0 } texture && texture.Dimension == kind
            && texture is RenderTexture { Format: RenderTextureFormat.Shadowmap } == isShadow)
        {
            texture.FollowQualitySettings();
            TextureUnits.Bind(unit, texture.Handle);
        }
        else
        {
            TextureUnits.Bind(unit, FallbackTextures.Get(kind, isShadow, fallback));
        }
    }
}
