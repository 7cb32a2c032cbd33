namespace Brennik;

/// <summary>Sprites from bundles, and the images that show them.</summary>
public sealed class SpritePool : AssetPool<SpritePool, Sprite>
{
    public SpritePool() : base(new PoolRules("Sprite", typeof(Sprite))
    {
        Extensions = [".png"],
        MaxLoadingCount = 4,
        StartsFromPoolDelay = true,
        SweepInterval = 1f,
        MaxUnloadsPerSweep = 5,
    })
    {
    }

    /// <param name="assetID">The sprite; ".png" may be left out.</param>
    /// <param name="complete">Gets the sprite, or null if it can't be loaded; called synchronously if it is already loaded.</param>
    /// <param name="isSync">Completes within a frame if the files are on disk.</param>
    public void Load(AssetID assetID, Action<Sprite?> complete, bool isSync = false) => LoadAsset(assetID, complete, isSync);

    /// <summary>How many sprites load concurrently while the queue is short.</summary>
    public void SetMaxLoadingCount(int count) => MaxLoadingCount = count;

    /// <summary>Adds a reference to a sprite; false if it isn't one of this pool's.</summary>
    public bool Retain(Sprite? sprite) => Retain(sprite, "sprite");

    /// <summary>Shows a sprite on an image and keeps it loaded as long as the image shows it. Nothing happens if one of them isn't there.</summary>
    public void SetImageSprite(Image? image, Sprite? sprite)
    {
        if (image == null || sprite == null)
            return;
        var reference = ReferenceDict.AddSpriteReference(image, sprite);
        image.Sprite = sprite;
        image.GetOrAddComponent<SpriteReferenceHolder>().SetSpriteReference(reference);
    }
}
