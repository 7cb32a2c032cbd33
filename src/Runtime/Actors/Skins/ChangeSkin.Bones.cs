// Caches by model name, which spare each instance of a prefab the walk through its skeleton.
public sealed partial class ChangeSkin
{
    /// <summary>For each model, the path from its root to each bone.</summary>
    private static readonly PerGame<Dictionary<string, Dictionary<string, string>>> initialDic = new(static () => []);

    /// <summary>The bone paths of a model by bone name, collected below <paramref name="tf"/> when the key is new.</summary>
    [ScriptMember]
    public static Dictionary<string, string> TryGetInitialBoneDic(string key, Transform tf)
    {
        if (!initialDic.Value.ContainsKey(key))
            TryBuildNodeDicPath(tf, "", key, isFirst: true);
        return initialDic.Value.GetValueOrDefault(key) ?? [];
    }

    /// <param name="path">The path of the node's parent.</param>
    /// <param name="isFirst">True for the model's root, which is not part of the paths.</param>
    [ScriptMember]
    public static void TryBuildNodeDicPath(Transform root, string path, string rootKey, bool isFirst)
    {
        var ownPath = "";
        if (!isFirst)
        {
            ownPath = string.IsNullOrEmpty(path) ? root.Name : $"{path}/{root.Name}";
            CacheBone(rootKey, root.Name, ownPath);
        }

        for (var i = 0; i < root.ChildCount; i++)
            TryBuildNodeDicPath(root.GetChild(i), ownPath, rootKey, isFirst: false);
    }

    /// <summary>Records a bone's path, unless the model already has one of that name.</summary>
    [ScriptMember]
    public static void CacheBone(string rootKey, string name, string path)
    {
        if (name == rootKey)
            return;
        if (!initialDic.Value.TryGetValue(rootKey, out var paths))
            initialDic.Value[rootKey] = paths = [];
        paths.TryAdd(name, path);
    }

    /// <param name="key">Ignored, since folders may hold parts of the same name.</param>
    [ScriptMember]
    public static List<string>? GetPartBoneNameArray(string key, SkinType partType, ActorRender part) =>
        Enum.IsDefined(partType) ? part.TryGetBonesNameList() : null;

    [ScriptMember]
    public static void ClearCacheDic() => initialDic.Value.Clear();

    /// <summary>Scripts still call this; no arrays are kept.</summary>
    [ScriptMember]
    public static void ClearBoneArray()
    {
    }
}
