namespace Engine;

/// <summary>Sprites: the settings of the texture that is stored under the same asset name.</summary>
internal sealed class SpriteAssetKind() : AssetKind<TextureSettings, Sprite>("sprite")
{
    protected override TextureSettings Read(byte[] content, AssetSource source) => SavedData.Read<TextureSettings>(content);

    protected override Sprite Make(TextureSettings decoded, AssetSource source)
    {
        var texture = source.Find<Texture2D>(source.AssetName).OrNull() ?? throw new InvalidDataException("its texture is missing");
        return new Sprite(texture, new Rect(0f, 0f, texture.Width, texture.Height), decoded.Border, decoded.Pivot, decoded.PixelsPerUnit);
    }
}
