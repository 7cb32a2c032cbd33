using System.Numerics;

namespace Engine.Tests;

/// <summary>The camera shows x and y from −4 to 4. The mesh is a white unit square whose right edge follows the second bone.</summary>
public sealed class SkinningTests : GraphicsTest
{
    private readonly Camera camera;
    private readonly Material material = new(Shader.Find("Brennik/Unlit"));
    private readonly Mesh square = new()
    {
        Name = "square",
        Vertices = [new(0, 0, 0), new(0, 1, 0), new(1, 1, 0), new(1, 0, 0)],
        Triangles = [0, 1, 2, 0, 2, 3],
        BoneWeights = [Bone(0), Bone(0), Bone(1), Bone(1)],
        BindPoses = [Matrix4.Identity, Matrix4.Translation(-Vector3.UnitX)],
    };

    public SkinningTests()
    {
        SceneEnvironment.Sky = null;
        SceneEnvironment.Fog = false;
        camera = new GameObject("camera").AddComponent<Camera>();
        camera.Orthographic = true;
        camera.OrthographicSize = 4f;
        camera.BackgroundColor = Color.Black;
        camera.TargetTexture = new RenderTexture(new RenderTextureDescriptor(64, 64, DepthBits: 24));
        camera.Transform.Position = new Vector3(0, 0, -5);
    }

    [Fact]
    public void Renderers_of_one_mesh_are_drawn_in_their_own_poses_as_they_come_and_go()
    {
        var first = Create(y: 0, width: 3);
        Frame.Run();
        Assert.Equal(3, WidthAt(0));
        var second = Create(y: 2, width: 2);
        Create(y: -2, width: 1);
        Frame.Run();
        Assert.Equal((3, 2, 1), (WidthAt(0), WidthAt(2), WidthAt(-2)));
        first.Enabled = false;
        second.Bones[1]!.LocalPosition = new Vector3(4, 0, 0);
        Create(y: -4, width: 2);
        Frame.Run();
        first.Enabled = true;
        Frame.Run();
        Assert.Equal((3, 4, 1, 2), (WidthAt(0), WidthAt(2), WidthAt(-2), WidthAt(-4)));
        Assert.Equal(0, Allocated(Frame.Run));
    }

    [Fact]
    public void The_bone_array_is_copied_and_may_be_long_or_have_gaps_where_the_root_bone_stands_in()
    {
        var renderer = Create(y: 0, width: 3);
        var bones = new Transform?[100];
        bones[1] = Create(y: 0, width: 2, enabled: false).Bones[1];
        renderer.Bones = bones;
        Array.Clear(bones);
        Frame.Run();
        Assert.Equal(2, WidthAt(0));
    }

    [Fact]
    public void Too_few_bones_are_reported_once_and_broken_weights_leave_the_vertex_in_place()
    {
        var warnings = new List<string>();
        void Collect(string message, string trace, LogKind kind) => warnings.Add(message);
        square.BoneWeights = [Bone(0), Bone(0), Bone(-1), new BoneWeight { Bone0 = 1 }];
        Create(y: 0, width: 3).Bones = [];
        Log.Written += Collect;
        Frame.Run();
        Frame.Run();
        Log.Written -= Collect;
        Assert.Contains("needs 2 bones", Assert.Single(warnings));
        Assert.Equal(1, WidthAt(0));
    }

    [Fact]
    public void Bounds_follow_the_root_bone_and_the_pose_back_into_view()
    {
        var renderer = Create(y: 0, width: 3);
        Frame.Run();
        Assert.True(new Vector3(3, 1, 0).IsNear(renderer.Bounds.Max));
        renderer.RootBone!.LocalPosition = new Vector3(-50, 0, 0);
        Assert.True(new Vector3(-47, 1, 0).IsNear(renderer.Bounds.Max));
        for (var i = 0; i < 3; i++)
            Frame.Run();
        Assert.False(renderer.IsVisible);
        renderer.Bones[1]!.Position = new Vector3(2, 0, 0);
        for (var i = 0; i < 8; i++)
            Frame.Run();
        Assert.Equal(2, WidthAt(0));
    }

    [Theory]
    [InlineData(1.5f)]
    [InlineData(-1.5f)]
    public void A_baked_pose_drawn_without_scale_gives_the_same_image(float width)
    {
        var renderer = Create(y: 0, width: 2);
        renderer.Transform.LocalScale = new Vector3(width, 2f, 1f);
        material.SetFloat("_CullMode", 2f);
        renderer.Transform.LocalEulerAngles = new Vector3(0, 0, 20);
        renderer.Bones[1]!.LocalEulerAngles = new Vector3(0, 0, 30);
        Frame.Run();
        var skinned = camera.TargetTexture!.Read().Rgba;
        var ghost = new GameObject("ghost").AddComponent<MeshRenderer>();
        ghost.SharedMaterial = material;
        ghost.Transform.SetPositionAndRotation(renderer.Transform.Position, renderer.Transform.Rotation);
        renderer.BakeMesh(ghost.GetComponent<MeshFilter>()!.Mesh);
        renderer.Enabled = false;
        Frame.Run();
        Assert.Contains(skinned.Where(static (_, i) => i % 4 == 0), static red => red > 128);
        Assert.Equal(skinned, camera.TargetTexture.Read().Rgba);
    }

    [Fact]
    public void Changes_of_the_mesh_and_of_the_shader_skinning_keyword_show_in_the_next_frame()
    {
        Create(y: 0, width: 2);
        Frame.Run();
        square.BindPoses = [Matrix4.Identity, Matrix4.Identity];
        Frame.Run();
        Assert.Equal(3, WidthAt(0));
        material.EnableKeyword(SkinnedMeshRenderer.ShaderSkinningKeyword);
        Frame.Run();
        Assert.Equal(1, WidthAt(0));
    }

    /// <summary>As in a window that a script lets grow by two factors.</summary>
    [Fact]
    public void A_model_without_depth_is_not_seen_until_it_has_some()
    {
        var renderer = Create(y: 0, width: 3);
        renderer.Transform.LocalScale = new Vector3(1, 1, 0);
        Frame.Run();
        Assert.Equal(0, WidthAt(0));
        renderer.Transform.LocalScale = Vector3.One;
        for (var i = 0; i < 8; i++)
            Frame.Run();
        Assert.Equal(3, WidthAt(0));
    }

    private static BoneWeight Bone(int index) => new() { Bone0 = index, Weights = Vector4.UnitX };

    /// <summary>How many unit cells right of the origin are covered in the row above y.</summary>
    private int WidthAt(float y) => Enumerable.Range(0, 4).Count(x => At(camera.TargetTexture!, (x + 4.5f) / 8f, (y + 4.5f) / 8f).R > 128);

    private SkinnedMeshRenderer Create(float y, float width, bool enabled = true)
    {
        var renderer = new GameObject("skin").AddComponent<SkinnedMeshRenderer>();
        var (root, tip) = (new GameObject("root").Transform, new GameObject("tip").Transform);
        tip.LocalPosition = new Vector3(width, 0, 0);
        tip.Parent = root;
        root.Parent = renderer.Transform;
        renderer.Transform.Position = new Vector3(0, y, 0);
        (renderer.SharedMesh, renderer.SharedMaterial, renderer.Bones, renderer.RootBone) = (square, material, [root, tip], root);
        renderer.Enabled = enabled;
        return renderer;
    }
}
