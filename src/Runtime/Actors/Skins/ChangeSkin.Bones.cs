using Brennik;

// Caches by model name, which spare each instance of a prefab the walk through its skeleton.
public sealed partial class ChangeSkin
{
    private const int PooledBoneCount = 100;

    private static readonly PerGame<Stack<Transform?[]>> useBonesPool = new(static () => []);

    /// <summary>For each model, the path from its root to each bone.</summary>
    private static readonly PerGame<Dictionary<string, Dictionary<string, string>>> initialDic = new(static () => []);
    private static readonly PerGame<Dictionary<(string Model, SkinType Type), List<string>>> partBoneNames = new(static () => []);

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

    [ScriptMember]
    public static List<string>? GetPartBoneNameArray(string key, SkinType partType, ActorRender part)
    {
        if (!Enum.IsDefined(partType))
            return null;
        if (!partBoneNames.Value.TryGetValue((key, partType), out var names) || names.Count == 0)
            partBoneNames.Value[(key, partType)] = names = part.TryGetBonesNameList();
        return names;
    }

    [ScriptMember]
    public static void ClearCacheDic() => initialDic.Value.Clear();

    [ScriptMember]
    public static void ClearBoneArray() => useBonesPool.Value.Clear();

    private static Transform?[] GetUseBonesArray(int length) =>
        length <= PooledBoneCount && useBonesPool.Value.TryPop(out var pooled) ? pooled : new Transform?[Math.Max(length, PooledBoneCount)];

    private static void ReleaseUseBonesArray(Transform?[] bones)
    {
        if (bones.Length > PooledBoneCount)
            return;
        Array.Clear(bones);
        useBonesPool.Value.Push(bones);
    }
}
