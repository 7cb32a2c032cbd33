using System.Numerics;
using SrpEngine;
using SrpEngine.DynLOD;

namespace Packer;

/// <summary>The objects of a scene that baked data refers to: the renderers below "Models" and the children of the other roots.</summary>
internal sealed class SceneObjects
{
    private const int ModelGroup = 0, AnimationGroup = 1, EffectGroup = 2;

    private readonly IReadOnlyList<GameObject> roots;

    /// <param name="roots">The scene's roots.</param>
    /// <param name="reach">Metres by which the bounds of animated objects and effects are grown.</param>
    public SceneObjects(IReadOnlyList<GameObject> roots, float reach)
    {
        this.roots = roots;
        Table.CleanUp();
        for (var group = 0; group < SRPSceneData.RootNames.Count; group++)
        {
            Table.transformGroups[group] = Table.transformGroups[group] with { offset = All.Count };
            if (FindRoot(SRPSceneData.RootNames[group]) is { } root)
                AddGroup(group, root, group is AnimationGroup or EffectGroup ? reach : 0f);
        }
    }

    public SRPSceneData Table { get; } = new();

    /// <summary>In the order of their scene object indices.</summary>
    public List<Entry> All { get; } = [];

    public IEnumerable<Entry> Models => InGroup(ModelGroup);

    /// <summary>The direction in which shadows fall; null if no directional light casts any.</summary>
    public Vector3? ShadowDirection => roots.SelectMany(root => root.GetComponentsInChildren<Light>(includeInactive: true))
        .FirstOrDefault(light => light.Type == LightType.Directional && light.Shadows != LightShadows.None).OrNull()?.Transform.Forward;

    public static Mesh? MeshOf(Component component) => component.GetComponent<MeshFilter>().OrNull()?.SharedMesh;

    /// <summary>The renderers that have something to draw, active or not.</summary>
    public static IEnumerable<MeshRenderer> MeshRenderersBelow(Transform root) => root.GetComponentsInChildren<MeshRenderer>(includeInactive: true)
        .Where(renderer => renderer.Transform != root && MeshOf(renderer) != null && renderer.SharedMaterial != null);

    /// <summary>A root of the scene with this name, or a child of one.</summary>
    public Transform? FindRoot(string name) =>
        roots.Select(root => root.Name == name ? root.Transform : root.Transform.Find(name)).FirstOrDefault(found => found != null);

    public DynLODAnimatorSceneData BakeAnimators(float cullScreenSize)
    {
        var animated = InGroup(AnimationGroup).Where(entry => entry.Transform.GetComponent<Animator>() != null).ToList();
        return new DynLODAnimatorSceneData
        {
            keyList = animated.ConvertAll(entry => entry.Key),
            indexAvatarMap = animated.ConvertAll(_ => 0),
            bounds = animated.ConvertAll(entry => entry.Bounds),
            avatarInfos = [new AvatarSceneInfo { cullScreenSize = cullScreenSize }],
        };
    }

    public DynLODEffectSceneData BakeEffects() => new() { keyList = [.. InGroup(EffectGroup).Select(entry => entry.Key)] };

    private static SrpTransformPath PathOf(Transform transform, Transform root)
    {
        var path = new SrpTransformPath();
        for (var current = transform; current != root; current = current.Parent!)
            path.paths.Insert(0, current.SiblingIndex);
        return path;
    }

    private static Bounds BoundsBelow(Transform transform, float reach)
    {
        var bounds = new Bounds(transform.Position, Vector3.Zero);
        foreach (var renderer in transform.GetComponentsInChildren<MeshRenderer>(includeInactive: true))
            bounds.Encapsulate(renderer.Bounds);
        return new Bounds(bounds.Center, bounds.Extents + new Vector3(reach));
    }

    private IEnumerable<Entry> InGroup(int group) => All.Where(entry => entry.Group == group);

    private void AddGroup(int group, Transform root, float reach)
    {
        var members = group == ModelGroup
            ? MeshRenderersBelow(root).Select(renderer => (renderer.Transform, renderer.Bounds))
            : Enumerable.Range(0, root.ChildCount).Select(root.GetChild).Select(child => (child, BoundsBelow(child, reach)));
        var paths = Table.transformGroups[group].transformPaths;
        foreach (var (transform, bounds) in members)
        {
            All.Add(new Entry(group, SRPSceneData.PackKey(group, paths.Count), transform, bounds));
            paths.Add(PathOf(transform, root));
        }
    }

    internal sealed record Entry(int Group, int Key, Transform Transform, Bounds Bounds);
}
