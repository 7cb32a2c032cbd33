/*
 * Decodes the sprite's record on a worker thread, then finds its texture on the main thread and
 * checks the record against it before the sprite is made.
 */
namespace Engine;

/// <summary>Sprites: a rectangle of a texture that is stored under the same asset name or in an atlas.</summary>
internal sealed class SpriteAssetKind() : AssetKind<StoredSprite, Sprite>("sprite")
{
    protected override StoredSprite Read(byte[] content, AssetSource source) => SavedData.Read<StoredSprite>(content);

    protected override Sprite Make(StoredSprite decoded, AssetSource source)
    {
        var texture = source.Find<Texture2D>(decoded.Texture).OrNull() ?? throw new InvalidDataException("its texture is missing");
        var rect = decoded.Rect;
        // Written as a negated "all is well" so that NaN, which fails every comparison, is refused
        // too. In a texture 64 texels wide, X = 60 with a width of 8 ends at 68 and is refused.
        if (!(rect.X >= 0f && rect.Y >= 0f && rect.Width >= 1f && rect.Height >= 1f && rect.Max.X <= texture.Width && rect.Max.Y <= texture.Height))
            throw new InvalidDataException("its rectangle isn't a region of its texture");
        if (!Sprite.IsValidScale(decoded.PixelsPerUnit))
            throw new InvalidDataException($"it has {decoded.PixelsPerUnit} pixels per unit");
        return new Sprite(texture, rect, decoded.Border, decoded.Pivot, decoded.PixelsPerUnit) { Name = source.ObjectName };
    }
}
