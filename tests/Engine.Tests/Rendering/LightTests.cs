using System.Numerics;

namespace Engine.Tests;

public sealed class LightTests : GraphicsTest
{
    private readonly RenderTexture target;

    public LightTests()
    {
        SceneEnvironment.Sky = null;
        SceneEnvironment.Fog = false;
        SceneEnvironment.AmbientMode = AmbientMode.Flat;
        SceneEnvironment.AmbientSky = Color.Black;
        var camera = new GameObject("camera").AddComponent<Camera>();
        camera.BackgroundColor = Color.Black;
        camera.TargetTexture = target = new RenderTexture(new RenderTextureDescriptor(64, 64, DepthBits: 24));
        camera.Transform.Position = new Vector3(0, 0, -5);
    }

    [Fact]
    public void A_spot_light_shines_within_its_cone()
    {
        Wall(Vector3.Zero, new Vector3(20, 20, 1), smoothness: 0);
        var pointLight = new GameObject("light").AddComponent<Light>();
        pointLight.Transform.Position = new Vector3(0, 0, -4);
        pointLight.Intensity = 30;
        Frame.Run();
        Assert.True(At(target, 0.1f, 0.5f).R > 50);
        pointLight.Type = LightType.Spot;
        pointLight.SpotAngle = 40;
        Frame.Run();
        Assert.True(At(target, 0.5f, 0.5f).R > 200);
        Assert.Equal(0, At(target, 0.1f, 0.5f).R);
        // Turned to the right, it leaves the middle.
        pointLight.Transform.EulerAngles = new Vector3(0, 35, 0);
        Frame.Run();
        Assert.Equal(0, At(target, 0.4f, 0.5f).R);
        Assert.True(At(target, 0.9f, 0.5f).R > 100);
    }

    [Fact]
    public void Smooth_surfaces_reflect_the_enclosing_probe_or_the_environment()
    {
        SceneEnvironment.Reflection = All(new Color32(0, 255, 0, 255));
        Wall(new Vector3(-1.5f, 0, 0), Vector3.One, smoothness: 1);
        Wall(new Vector3(1.5f, 0, 0), Vector3.One, smoothness: 1);
        var probe = new GameObject("probe").AddComponent<ReflectionProbe>();
        probe.Transform.Position = new Vector3(1.5f, 0, 0);
        probe.Size = new Vector3(2);
        probe.Texture = All(new Color32(0, 0, 255, 255));
        Frame.Run();
        var (left, right) = (At(target, 0.22f, 0.5f), At(target, 0.78f, 0.5f));
        Assert.True(left is { R: 0, G: > 240, B: 0 }, left.ToString());
        Assert.True(right is { R: 0, G: 0, B: > 240 }, right.ToString());
        SceneEnvironment.Reflection = null;
        Frame.Run();
        Assert.Equal(0, At(target, 0.22f, 0.5f).G);
    }

    private static Cubemap All(Color32 color) => new(new ImageData(4, 2, [.. Enumerable.Repeat((byte[])[color.R, color.G, color.B, color.A], 8).SelectMany(static texel => texel)]));

    private static void Wall(Vector3 position, Vector3 size, float smoothness)
    {
        var wall = new GameObject("wall", typeof(MeshRenderer));
        var material = new Material(Shader.Find("Brennik/Lit"));
        material.SetFloat("_Smoothness", smoothness);
        material.SetFloat("_Metallic", smoothness);
        wall.GetComponent<MeshFilter>()!.SharedMesh = BuiltInMeshes.Cube;
        wall.GetComponent<MeshRenderer>()!.SharedMaterials = [material];
        wall.Transform.Position = position;
        wall.Transform.LocalScale = size;
    }
}
