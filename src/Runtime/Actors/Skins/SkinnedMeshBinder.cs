using System.Numerics;

namespace Brennik;

/// <summary>Rebinds the skinned meshes of a character's parts to one skeleton by bone name, and can merge them into one draw.</summary>
public sealed class SkinnedMeshBinder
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

    /// <summary>Replaces the parts by one renderer on the target. Call <see cref="Bind"/> first, with the skeleton in its bind pose.</summary>
    public void CombineSkinedMeshes(GameObject target)
    {
        if (boneTable.Count == 0)
            throw new InvalidOperationException("The parts must be bound to a skeleton before they are merged.");
        var parts = PlaceParts();
        if (parts.Count == 0)
            return;
        var mesh = Mesh.Combine([.. parts.Select(static part => (part.Mesh, part.Placement))]);
        mesh.Name = "Combined Skin Mesh";
        mesh.HideFlags = HideFlags.DontSaveInEditor | HideFlags.DontSave | HideFlags.DontUnload;
        mesh.BoneWeights = [.. parts.SelectMany(RemapWeights)];
        mesh.BindPoses = [.. boneTable.Values.Select(static bone => bone.WorldToLocal)];

        var renderer = target.AddComponent<SkinnedMeshRenderer>();
        renderer.SharedMaterial = MergeTextures(parts, mesh);
        renderer.Bones = [.. boneTable.Values];
        renderer.SharedMesh = mesh;
        foreach (var part in parts)
            EngineObject.Destroy(part.Item.Renderer.GameObject);
    }

    /// <summary>Moves the UVs of the textured parts into their regions of an atlas, and returns the material that draws with it.</summary>
    private static Material? MergeTextures(List<Part> parts, Mesh mesh)
    {
        var textured = parts.FindAll(static part => part.Texture != null);
        if (textured.Count == 0)
            return parts[0].Item.Renderer.SharedMaterial;
        TextureCombiner.Instance.Combine([.. textured.Select(static part => part.Texture!)], out var atlas, out var regions);
        var uvs = mesh.Uv;
        for (var i = 0; i < textured.Count && uvs.Length > 0; i++)
        {
            foreach (ref var uv in uvs.AsSpan(textured[i].FirstVertex, textured[i].Mesh.VertexCount))
                uv = uv * regions[i].Size + regions[i].Min;
        }

        mesh.Uv = uvs;
        return new Material(textured[0].Item.Renderer.SharedMaterial!) { MainTexture = atlas };
    }

    private Transform? FindBone(Transform? original)
    {
        if (original == null)
            return null;
        if (!boneTable.TryGetValue(original.Name, out var bone))
            logger.LogWarning("Can not find the bone: " + original.Name);
        return bone;
    }

    private List<Part> PlaceParts()
    {
        var parts = new List<Part>();
        var vertexCount = 0;
        foreach (var item in combineItems)
        {
            if (item.Renderer == null || item.Renderer.SharedMesh == null || PlacementOf(item) is not { } placement)
                continue;
            var mesh = SkinnedMeshRenderer.MeshState.OwnValue(item.Renderer)!;
            var texture = item.Renderer.SharedMaterial.OrNull()?.MainTexture as Texture2D;
            parts.Add(new Part(item, mesh, placement, texture, vertexCount));
            vertexCount += mesh.VertexCount;
        }

        return parts;
    }

    private Matrix4? PlacementOf(CombineItem item)
    {
        if (item.Root == null)
            return item.Renderer.Transform.LocalToWorld;
        if (boneTable.TryGetValue(item.Root.Name, out var bone))
            return Matrix4.FromTrs(bone.Position, item.Renderer.Transform.Rotation, Vector3.One);
        logger.LogError("The bone {0} is not existed.", item.Root.Name);
        return null;
    }

    private IEnumerable<BoneWeight> RemapWeights(Part part)
    {
        var weights = part.Mesh.BoneWeights;
        if (weights.Length == 0)
            return Enumerable.Repeat(new BoneWeight { Bone0 = IndexOf(part.Item.Root), Weights = Vector4.UnitX }, part.Mesh.VertexCount);
        int[] indices = [.. part.Item.Renderer.Bones.Select(IndexOf)];
        return weights.Select(weight => weight with
        {
            Bone0 = indices.ElementAtOrDefault(weight.Bone0),
            Bone1 = indices.ElementAtOrDefault(weight.Bone1),
            Bone2 = indices.ElementAtOrDefault(weight.Bone2),
            Bone3 = indices.ElementAtOrDefault(weight.Bone3),
        });
    }

    /// <summary>A bone's index in the merged skeleton; the root stands in for a missing one, as it did before the merge.</summary>
    private int IndexOf(Transform? bone) => bone != null ? Math.Max(boneTable.IndexOf(bone.Name), 0) : 0;

    private readonly record struct CombineItem(SkinnedMeshRenderer Renderer, Transform?[] Bones, Transform? Root);

    private sealed record Part(CombineItem Item, Mesh Mesh, Matrix4 Placement, Texture2D? Texture, int FirstVertex);
}
