using System.Numerics;
using System.Runtime.CompilerServices;

namespace Runtime.Tests.Actors;

/// <summary>Builds small models for the tests of actor presentation.</summary>
internal static class ActorModels
{
    public const string RoleShader = "QZSRP/Standard/QZRole_Phong";

    // Field initialisers of tests ask for shaders before any runtime code has run and registered them.
    static ActorModels() => RuntimeHelpers.RunModuleConstructor(typeof(ActorRender).Module.ModuleHandle);

    public static Material RoleMaterial(string shader = RoleShader) => new(Shader.Find(shader));

    public static Transform Child(Transform parent, string name, Vector3 position = default)
    {
        var child = new GameObject(name).Transform;
        child.SetParent(parent);
        child.LocalPosition = position;
        return child;
    }

    public static MeshRenderer Cube(Transform parent, Material material)
    {
        var renderer = Child(parent, "cube").GameObject.AddComponent<MeshRenderer>();
        renderer.GetComponent<MeshFilter>()!.SharedMesh = BuiltInMeshes.Cube;
        renderer.SharedMaterial = material;
        return renderer;
    }

    /// <summary>An actor made of one cube for each material.</summary>
    public static ActorRender CubeActor(string name, params Material[] materials)
    {
        var root = new GameObject(name);
        root.SetActive(false);
        var actor = root.AddComponent<ActorRender>();
        actor.SetRenderList([.. materials.Select(material => Item(Cube(root.Transform, material)))]);
        root.SetActive(true);
        return actor;
    }

    /// <summary>An actor with a chain of bones and one triangle, which follows the last of them.</summary>
    public static ActorRender SkinnedActor(string name, string rendererName, params string[] boneNames)
    {
        var root = new GameObject(name);
        var bones = new List<Transform>();
        foreach (var boneName in boneNames)
            bones.Add(Child(bones.Count > 0 ? bones[^1] : root.Transform, boneName));
        var skin = Child(root.Transform, rendererName).GameObject.AddComponent<SkinnedMeshRenderer>();
        skin.Bones = [.. bones];
        skin.SharedMaterial = RoleMaterial();
        skin.SharedMesh = new Mesh
        {
            Vertices = [Vector3.Zero, Vector3.UnitY, Vector3.UnitX],
            Uv = [Vector2.Zero, Vector2.UnitY, Vector2.UnitX],
            Triangles = [0, 1, 2],
            BoneWeights = [.. Enumerable.Repeat(new BoneWeight { Bone0 = bones.Count - 1, Weights = Vector4.UnitX }, 3)],
            BindPoses = [.. Enumerable.Repeat(Matrix4.Identity, bones.Count)],
        };
        var actor = root.AddComponent<ActorRender>();
        actor.SetRenderList([Item(skin)]);
        return actor;
    }

    public static Renderer First(this ActorRender actor) => actor.GetRenderers()[0]!;

    /// <summary>The material that a renderer is drawn with, looks and all.</summary>
    public static Material Shown(this Renderer renderer) => Renderer.MaterialsState.ShownValue(renderer)[0];

    /// <summary>The post effect that a renderer draws with; 0 if the stage is off.</summary>
    public static int PostEffect(this Renderer renderer) =>
        renderer.Shown().IsKeywordEnabled("ENABLE_POST_EFFECT") ? renderer.Shown().GetInt("_PostEffectType") : 0;

    public static Vector3[] BakedVertices(this SkinnedMeshRenderer skin)
    {
        var baked = new Mesh();
        skin.BakeMesh(baked);
        return baked.Vertices;
    }

    private static ActorRender.RenderItem Item(Renderer renderer) =>
        new() { renderer = renderer, normalMatrial = renderer.SharedMaterial, uiMatrial = RoleMaterial() };
}
