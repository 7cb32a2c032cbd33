namespace Brennik;

/// <summary>Tracks which game object keeps which prefab or sprite loaded, and releases assets whose holders are gone.</summary>
public static class ReferenceDict
{
    /// <summary>Seconds of game time between two searches for collected references.</summary>
    private const float GCInterval = 5f;

    private static readonly ReferenceTable<PrefabReference, GameObject> Prefabs = new(static prefab => PrefabPool.Instance.Free(prefab));
    private static readonly ReferenceTable<SpriteReference, Sprite> Sprites = new(static sprite => SpritePool.Instance.Free(sprite));

    private static readonly PerGame<float> lastGCTime = new();

    /// <summary>Keeps a prefab loaded as long as its instance lives.</summary>
    public static PrefabReference AddPrefabReference(GameObject instance, GameObject prefab)
    {
        var reference = Prefabs.Get(instance);
        reference.SetPrefab(prefab);
        return reference;
    }

    /// <summary>Keeps a sprite loaded as long as the image shows it.</summary>
    public static SpriteReference AddSpriteReference(Component image, Sprite sprite)
    {
        var reference = Sprites.Get(image);
        reference.SetSprite(sprite);
        return reference;
    }

    /// <summary>Releases a prefab in the next frame; thread-safe.</summary>
    public static void ReleasePrefab(GameObject prefab) => Prefabs.Release(prefab);

    /// <summary>Releases a sprite in the next frame; thread-safe.</summary>
    public static void ReleaseSprite(Sprite sprite) => Sprites.Release(sprite);

    /// <summary>Runs once per frame; the host calls it.</summary>
    public static void Update()
    {
        Sprites.Drain();
        Prefabs.Drain();
        if (Time.Now - lastGCTime.Value < GCInterval)
            return;
        lastGCTime.Value = Time.Now;
        Sprites.GC();
        Prefabs.GC();
    }
}
