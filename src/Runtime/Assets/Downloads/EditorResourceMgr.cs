namespace Brennik;

/// <summary>The editor's hook for loading assets from loose files. The player has no loose files, so callers fall back to bundles.</summary>
[ScriptType]
public static class EditorResourceMgr
{
    [ScriptMember] public static bool IsExistsAsset(string? bundleName, string? assetName) => false;

    [ScriptMember] public static GameObject? LoadGameObject(string? bundleName, string? assetName) => null;

    [ScriptMember] public static EngineObject? LoadObject(string? bundleName, string? assetName, Type? type) => null;

    [ScriptMember] public static bool LoadLevelSync(string? bundleName, string? assetName, SceneLoadMode loadSceneMode) => false;

    [ScriptMember] public static AsyncOperation? LoadLevelAsync(string? bundleName, string? assetName, SceneLoadMode loadSceneMode) => null;

    [ScriptMember]
    public static void CacheOrginalInstanceMapping(GameObject? instance, GameObject? prefab)
    {
    }

    [ScriptMember]
    public static void SweepOriginalInstanceIdMap()
    {
    }

    public static int GetOriginalInstanceId(GameObject instance) => 0;

    [ScriptMember] public static string GetAssetPath(EngineObject? asset) => "";

    [ScriptMember]
    public static void OutputAssetPathMap()
    {
    }

    [ScriptMember] public static bool IsCanLoadAssetInGameObj(GameObject? instance, string? bundleName, string? assetName) => true;
}
