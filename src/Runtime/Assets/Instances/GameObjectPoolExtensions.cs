using System.Collections;

namespace Brennik;

/// <summary>Spawns with a callback, which gets the instance, or null after an error.</summary>
public static class GameObjectPoolExtensions
{
    [ScriptMember]
    public static void SpawnAsset(this GameObjectPool pool, string bundleName, string assetName, Action<GameObject?> complete) =>
        pool.SpawnAssetWithQueue(new AssetID(bundleName, assetName), null, 0, complete);

    [ScriptMember]
    public static void SpawnAsset(this GameObjectPool pool, AssetID assetID, Action<GameObject?> complete) =>
        pool.SpawnAssetWithQueue(assetID, null, 0, complete);

    [ScriptMember]
    public static void SpawnAssetWithQueue(
        this GameObjectPool pool, string bundleName, string assetName, InstantiateQueue? queue, int instantiatePriority, Action<GameObject?> complete) =>
        pool.SpawnAssetWithQueue(new AssetID(bundleName, assetName), queue, instantiatePriority, complete);

    [ScriptMember]
    public static void SpawnAssetWithQueue(
        this GameObjectPool pool, AssetID assetID, InstantiateQueue? queue, int instantiatePriority, Action<GameObject?> complete)
    {
        Scheduler.RunCoroutine(Run());

        IEnumerator Run()
        {
            var waiting = pool.SpawnAssetWithQueue(assetID, queue, instantiatePriority);
            yield return waiting;
            complete(waiting.Error is null ? waiting.Instance : null);
        }
    }
}
