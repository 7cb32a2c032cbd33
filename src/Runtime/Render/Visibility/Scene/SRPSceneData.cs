namespace SrpEngine;

/// <summary>The table through which a scene's baked data refers to its objects. A key packs a group and an index within it.</summary>
public sealed class SRPSceneData : DataAsset
{
    private const int GroupShift = 26;
    private const int IndexMask = unchecked((int)0x83FFFFFF);

    /// <summary>The names of the groups' roots, in the order of the groups.</summary>
    public static readonly IReadOnlyList<string> RootNames = ["Models", "Animation", "Effect", "Waters"];

    public List<SrpTransformGroup> transformGroups = [];

    public static int PackKey(int group, int index) => (group << GroupShift) | index;

    /// <summary>Follows a path; null if it is empty or leads nowhere.</summary>
    public static Transform? GetTransform(Transform root, SrpTransformPath path)
    {
        var current = root;
        foreach (var childIndex in path.paths)
        {
            if ((uint)childIndex >= (uint)current.ChildCount)
                return null;
            current = current.GetChild(childIndex);
        }
        return path.Count > 0 ? current : null;
    }

    /// <summary>Finds the object of a key below the root of its group.</summary>
    /// <returns>Its scene object index, which counts through all groups; −1, with an error in the log, if there is no such object.</returns>
    public int GetTransform(int key, Transform root, out Transform? transform) => GetTransform(key, root, out transform, isSilent: false);

    internal int GetTransform(int key, Transform root, out Transform? transform, bool isSilent)
    {
        transform = null;
        var (rootIndex, index) = (key >> GroupShift, key & IndexMask);
        if ((uint)rootIndex >= (uint)transformGroups.Count)
            return Refuse($"[SRPSceneData] rootIndex超出范围 {key} {rootIndex}");
        var group = transformGroups[rootIndex];
        if (index >= group.Count)
            return Refuse($"[SRPSceneData] index超出范围 {key} {index} {group.Count}");
        transform = GetTransform(root, group[index]);
        return transform != null ? index + group.offset : Refuse($"[SRPSceneData] 没有找到Transform {key}");

        int Refuse(string message)
        {
            if (!isSilent)
                Log.Error(message);
            return -1;
        }
    }

    /// <summary>Leaves one empty group for each root.</summary>
    public void CleanUp() => transformGroups = [.. RootNames.Select((name, index) => new SrpTransformGroup { rootName = name, rootIndex = index })];
}
