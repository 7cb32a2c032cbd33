namespace Brennik;

/// <summary>Rebinds the skinned meshes of a character's parts to one skeleton by bone name, and can merge them into one draw.</summary>
public sealed partial class SkinnedMeshBinder
{
    private static readonly Logger logger = LogSystem.GetLogger("SkinnedMeshBinder");

    private readonly List<CombineItem> combineItems = [];
    private readonly OrderedDictionary<string, Transform> boneTable = [];

    /// <param name="bones">The part's own bones, whose names are looked up.</param>
    /// <param name="root">A bone at which the mesh is placed when it is merged; null leaves it where it is.</param>
    public void AddRenderer(SkinnedMeshRenderer renderer, Transform?[] bones, Transform? root) => combineItems.Add(new CombineItem(renderer, bones, root));

    public void AddRenderer(SkinnedMeshRenderer renderer, Transform? root) => AddRenderer(renderer, renderer.Bones, root);

    public void Bind(Transform rootBone)
    {
        boneTable.Clear();
        BuildBoneTable(rootBone);
        foreach (var item in combineItems)
        {
            item.Renderer.Bones = [.. item.Bones.Select(FindBone)];
            item.Renderer.RootBone = rootBone;
        }
    }

    /// <summary>Adds a bone and its descendants. Of two bones with one name, the first counts.</summary>
    public void BuildBoneTable(Transform bone)
    {
        boneTable.TryAdd(bone.Name, bone);
        for (var i = 0; i < bone.ChildCount; i++)
            BuildBoneTable(bone.GetChild(i));
    }

    private Transform? FindBone(Transform? original)
    {
        if (original == null)
            return null;
        if (!boneTable.TryGetValue(original.Name, out var bone))
            logger.LogWarning("Can not find the bone: " + original.Name);
        return bone;
    }

    private readonly record struct CombineItem(SkinnedMeshRenderer Renderer, Transform?[] Bones, Transform? Root);
}
