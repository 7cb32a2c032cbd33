namespace Runtime.Tests.Host;

/// <summary>The asset system driven by the root component alone.</summary>
public sealed class HostAssetTests : HostTest
{
    [Fact]
    public void The_root_releases_the_prefab_of_a_destroyed_instance()
    {
        Write("props/lantern.prefab", "{}");
        Play("");
        AssetManager.LoadLocalManifest("AssetBundle");
        Frame.Run();
        GameObject? prefab = null;
        PrefabPool.Instance.Load(new AssetID("props", "lantern"), loaded => prefab = loaded);
        RunUntil(() => prefab != null);
        EngineObject.Destroy(PrefabPool.Instance.Instantiate(prefab));
        PrefabPool.Instance.Free(prefab);
        RunSeconds(0.1f);
        PrefabPool.Instance.ClearAllUnused();
        AssetManager.UnloadAllUnUsedAssetBundle();
        Assert.False(prefab);
    }
}
