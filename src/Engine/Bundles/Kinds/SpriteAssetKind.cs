namespace Engine;

/// <summary>Sprites: a rectangle of a texture that is stored under the same asset name or in an atlas.</summary>
internal sealed class SpriteAssetKind() : AssetKind<StoredSprite, Sprite>("sprite")
{
    protected override StoredSprite Read(byte[] content, AssetSource source) => SavedData.Read<StoredSprite>(content);

    protected override Sprite Make(StoredSprite decoded, AssetSource source)
    {
        var texture = source.Find<Texture2D>(decoded.Texture).OrNull() ?? throw new InvalidDataException("its texture is missing");
        return new Sprite(texture, decoded.Rect, decoded.Border, decoded.Pivot, decoded.PixelsPerUnit) { Name = source.ObjectName };
    }
}
