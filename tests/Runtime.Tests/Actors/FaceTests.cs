using System.Numerics;
using Runtime.Tests.Render;
using SrpEngine.PinchFace;

namespace Runtime.Tests.Actors;

public sealed class FaceTests : PipelineTest
{
    private readonly AnimData data = DataAsset.Create<AnimData>();
    private readonly Material skin = new(Shader.Find("QZSRP/Standard/QZRole_Face"));
    private readonly Material eye = new(Shader.Find("QZSRP/Standard/QZRole_Eye"));

    /// <summary>Two bones. In the clip "nod" the second is 2 metres up in its second frame.</summary>
    public FaceTests()
    {
        var rest = Matrix4.Identity;
        data.boneCount = 2;
        data.bindPoses = [rest, rest];
        data.animClipDatas =
        [
            new() { animName = "still", frameLength = 1, size = new(4, 2), bonesTRS = [rest, rest] },
            new()
            {
                animName = "nod",
                animIndex = 1,
                frameLength = 2,
                frameRate = 10f,
                size = new(4, 3),
                bonesTRS = [rest, rest, rest, Matrix4.Translation(new(0, 2, 0))],
            },
        ];
        Camera.BackgroundColor = Color.Black;
    }

    /// <summary>A square of one metre, facing the camera.</summary>
    private static Mesh Square()
    {
        var mesh = new Mesh
        {
            Vertices = [new(-0.5f, -0.5f, 0), new(-0.5f, 0.5f, 0), new(0.5f, 0.5f, 0), new(0.5f, -0.5f, 0)],
            Normals = [.. Enumerable.Repeat(-Vector3.UnitZ, 4)],
            Uv = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)],
            Triangles = [0, 1, 2, 0, 2, 3],
            BoneWeights = [.. Enumerable.Repeat(new BoneWeight { Bone0 = 1, Weights = Vector4.UnitX }, 4)],
            BindPoses = [Matrix4.Identity, Matrix4.Identity],
        };
        mesh.RecalculateBounds();
        return mesh;
    }

    private PinchFace Face()
    {
        var renderer = new GameObject("Face").AddComponent<SkinnedMeshRenderer>();
        renderer.SharedMesh = Square();
        renderer.Bones = [renderer.Transform, renderer.Transform];
        renderer.SharedMaterials = [skin];
        return new PinchFace(data, renderer.GameObject, skin, eye, BonesInfCount.Four, "unknown");
    }

    private Color32 Pixel(float x, float y)
    {
        var point = Camera.WorldToViewport(new Vector3(x, y, 0));
        return At(Display.Screen, point.X, point.Y);
    }

    [Fact]
    public void The_shader_applies_offsets_clips_and_lips()
    {
        var face = Face();
        Frame.Run();
        Assert.True(Pixel(0, 0).G > 100);
        face.SetBone(1, new(2, 0, 0), Vector3.Zero, new(1, 0, 0));
        face.SetBone(2, new(9, 9, 9), Vector3.Zero, Vector3.Zero);
        face.SetLipsTexture(Texture2D.White);
        face.SetLipsColor(new Color(1, 0, 0));
        face.Update();
        Frame.Run();
        Assert.True(Pixel(0, 0).R == 0 && Pixel(2.8f, 0).R > 100 && Pixel(2.8f, 0).G < 90);
        face.PlayAnim("nod");
        for (var frame = 0; frame < 5; frame++)
            Frame.Run();
        Assert.True(Pixel(2, 0).R == 0 && Pixel(2, 2).R > 100);
    }

    [Fact]
    public void The_iris_has_its_colour_size_and_place()
    {
        var face = Face();
        var eyeball = Box(new Vector3(0, 0, -0.1f), new Vector3(4, 4, 1), eye);
        eyeball.GetComponent<MeshFilter>()!.SharedMesh = Square();
        face.SetEyePupilColor(new Color(0, 1, 0));
        face.SetEyeOffset(new Vector2(0.2f, 0f));
        Frame.Run();
        Assert.True(Pixel(0.8f, 0).G < 90 && Pixel(1.4f, 0) is { R: < 90, G: > 150 } && Pixel(-0.6f, 0).R > 150);
        face.SetEyeScale(0.4f);
        Frame.Run();
        Assert.True(Pixel(1.4f, 0).R > 150);
    }

    [Fact]
    public void An_export_bakes_the_offsets_and_keeps_the_timing()
    {
        var clip = PinchFace.OutPutAnimInfo(data, [new BoneData(0), new BoneData(1, new(5, 0, 0), Vector3.Zero, Vector3.Zero)])[1];
        Assert.Equal((1, 2, 10f), (clip.animIndex, clip.frameLength, clip.frameRate));
        Assert.True(clip.colors[0].ToVector().IsNear(new Vector4(0.55f, 0.5f, 0.5f, 0.5f)));
        Assert.True(clip.colors[3].ToVector().IsNear(new Vector4(0.55f, 0.5f, 0.5f, 0.75f)));
        Assert.Empty(data.animClipDatas[1].colors);
    }

    [Fact]
    public void Data_that_doesnt_fit_is_reported()
    {
        Assert.Equal(new Color(1f, 0f, 0.5f, 1f), PinchFaceUtil.Vector2Color(new(10.5f, -20f, 0f, 10f)));
        Assert.Single(TakeErrors());
        data.animClipDatas[1].size = new(2, 2);
        Assert.Contains("nod", Assert.Throws<InvalidDataException>(Face).Message);
    }

    [Fact]
    public void A_baked_texture_holds_three_rows_for_each_bone_and_frame()
    {
        var texture = PinchFaceUtil.CreateAnimTex(data, data.animClipDatas[1]);
        // The second row of the fourth matrix, whose translation of 2 metres is a fifth of the range.
        var texel = PinchFaceUtil.GetCoord(3 * 3 + 1, texture.Width);
        Assert.True(texture.GetPixel(texel.X, texel.Y).ToVector().IsNear(new Vector4(0.5f, 0.55f, 0.5f, 0.6f)));
    }

    [Fact]
    public void The_newest_customisation_screen_is_the_active_one_while_it_lives()
    {
        new GameObject("old").AddComponent<PinchFaceUIBase>();
        var newest = new GameObject("new").AddComponent<PinchFaceUIBase>();
        Assert.Same(newest, PinchFaceManager.Instance.GetCurrentActiveObject());

        EngineObject.DestroyNow(newest);
        Assert.Null(PinchFaceManager.Instance.GetCurrentActiveObject());
    }

    [Fact]
    public void A_slider_configuration_follows_its_bone_count()
    {
        var config = DataAsset.Create<BoneConfig>();
        config.boneCount = 5;
        config.RefreshBoneCount();
        Assert.Equal([0, 1, 2, 3, 4], config.boneConfigs.Select(static bone => bone.index));
        config.boneCount = 1;
        config.RefreshBoneCount();
        Assert.Equal(new Vector2(-10f, 10f), config.GetBoneConfigData(1).rangeEulerY);
        Assert.Equal(["未找到骨骼配置 Bone Index :1"], TakeErrors());
    }
}
