/*
 * Supplies the SpritePool calls through which AssetReference retains and releases a sprite.
 */
namespace Brennik;

/// <summary>Keeps the sprite that an image shows loaded.</summary>
public sealed class SpriteReference : AssetReference<Sprite>
{
    public void SetSprite(Sprite sprite) => Set(sprite);

    private protected override bool TryRetain(Sprite next) => SpritePool.Instance.Retain(next);

    private protected override void Free(Sprite last) => SpritePool.Instance.Free(last);

    /// <summary>
    /// Only queues the sprite; a later ReferenceDict.Update frees it.
    /// </summary>
    private protected override void Queue(Sprite last) => ReferenceDict.ReleaseSprite(last);
}
