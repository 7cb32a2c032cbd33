/*
 * Connects the retain-and-release logic of AssetReference to PrefabPool for one prefab.
 */
namespace Brennik;

/// <summary>Keeps the prefab of an instance loaded.</summary>
public sealed class PrefabReference : AssetReference<GameObject>
{
    public void SetPrefab(GameObject prefab) => Set(prefab);

    private protected override bool TryRetain(GameObject next) => PrefabPool.Instance.Retain(next);

    private protected override void Free(GameObject last) => PrefabPool.Instance.Free(last);

    /// <summary>
    /// May run on the finalizer thread, so PrefabPool isn't touched here.
    /// </summary>
    private protected override void Queue(GameObject last) => ReferenceDict.ReleasePrefab(last);
}
