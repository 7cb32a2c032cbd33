namespace Runtime.Tests.Host;

/// <summary>The asset system driven by the root component alone.</summary>
public sealed class HostAssetTests : HostTest
{
    // The package's folder is listed only once, which is before the game is packed.
    protected override void MakePackagedFiles() => SrpEngine.FilesUtility.WriteAllText(Output + "/packaged/file_list.txt", "");

    [Fact]
    public void The_root_releases_the_prefab_of_a_destroyed_instance()
    {
        Write("props/lantern.prefab", "{}");
        Play("", packSettings: """{ "bundles": { "props": "props" } }""");
        AssetManager.OnGameStop();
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
