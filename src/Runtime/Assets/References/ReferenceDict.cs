namespace Brennik;

/// <summary>Knows which scene object keeps which template or sprite loaded, and gives back what none keeps any more.</summary>
public static class ReferenceDict
{
    /// <summary>Seconds of game time between two searches for references that have gone.</summary>
    private const float GCInterval = 5f;

    private static readonly ReferenceTable<PrefabReference, GameObject> Prefabs = new(static prefab => PrefabPool.Instance.Free(prefab));
    private static readonly ReferenceTable<SpriteReference, Sprite> Sprites = new(static sprite => SpritePool.Instance.Free(sprite));

    private static float lastGCTime;

    /// <summary>Keeps a template loaded as long as its copy lives.</summary>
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

    /// <summary>Gives a template back in the next frame; may be called from any thread.</summary>
    public static void ReleasePrefab(GameObject prefab) => Prefabs.Release(prefab);

    /// <summary>Gives a sprite back in the next frame; may be called from any thread.</summary>
    public static void ReleaseSprite(Sprite sprite) => Sprites.Release(sprite);

    /// <summary>Does the work of one frame; the host calls it.</summary>
    public static void Update()
    {
        Sprites.Drain();
        Prefabs.Drain();
        if (Time.Now - lastGCTime < GCInterval)
            return;
        lastGCTime = Time.Now;
        Sprites.GC();
        Prefabs.GC();
    }
}
