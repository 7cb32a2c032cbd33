namespace Engine;

/// <summary>A sampler uniform of a program, with the fallback for a missing or mismatched texture.</summary>
internal sealed class SamplerSlot(int id, int unit, TextureDimension kind, bool isShadow, string fallback)
{
    public int Id { get; } = id;

    public void Bind(in PropertyValue value)
    {
        var texture = value.Reference as Texture;
        var fits = texture != null && texture.Handle != 0 && texture.Dimension == kind
            && texture is RenderTexture { Format: RenderTextureFormat.Shadowmap } == isShadow;
        TextureUnits.Bind(unit, fits ? texture!.Handle : FallbackTextures.Get(kind, isShadow, fallback));
    }
}
