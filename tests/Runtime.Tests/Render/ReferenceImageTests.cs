using System.Numerics;
using SrpEngine;

namespace Runtime.Tests.Render;

/// <summary>A gate with its shadow, two point lights and a pane of glass, drawn with each pipeline configuration.</summary>
public sealed class ReferenceImageTests : PipelineTest
{
    private static readonly Dictionary<string, Action<QelRenderPipelineAsset>> Configurations = new()
    {
        ["plain"] = static _ => { },
        ["HDR"] = static p => p.quality.isHDR = true,
        ["depth pre-pass"] = static p => (p.optimizeSetting.preZSetting.usePreZ, p.optimizeSetting.preZSetting.onlyAlphaTest) = (true, false),
        ["depth copied"] = static p => p.depthmap = DepthMapOption.DelayBlit,
        ["depth map pre-drawn"] = static p => p.depthmap = DepthMapOption.PerDraw,
        ["two cascades"] = static p => p.shadow.shadowCascades = ShadowCascadesOption.TwoCascades,
        ["one small shadow map"] = static p => (p.shadow.shadowCascades, p.shadow.shadowResolution) = (ShadowCascadesOption.NoCascades, ShadowResolution.Size1024),
        ["low-resolution transparents"] = static p => p.quality.mainCameraTransparentResolution = RtDimensionSize.Percent50,
        ["half resolution"] = static p => p.quality.mainCameraResolution = RtDimensionSize.Percent50,
        ["screen shadow"] = static p => p.shadow.useScreenShadow = true,
        ["screen shadow with depth by compute"] = static p => (p.shadow.useScreenShadow, p.gpuDrivenFlag) = (true, GPUDrivenFlag.GenDepthMap),
        ["soft screen shadow"] = static p => (p.shadow.useScreenShadow, p.shadow.useScreenSoftShadow) = (true, true),
    };

    /// <summary>The smallest difference of a colour that counts, of 255.</summary>
    private const int VisibleDifference = 12;

    private readonly RenderTexture target;

    public ReferenceImageTests()
    {
        SceneEnvironment.AmbientSky = new Color(0.45f, 0.45f, 0.55f);
        Pipeline.shadow.isSupportShadow = true;
        Pipeline.shadow.isSupportSoftShadow = true;
        Pipeline.shadow.shadowDistance = 40;
        Camera.TargetTexture = target = new RenderTexture(new RenderTextureDescriptor(192, 108, DepthBits: 24));
        Camera.Transform.Position = new Vector3(-5, 3.2f, -10);
        Camera.Transform.EulerAngles = new Vector3(8, 25, 0);
        var sun = new GameObject("sun").AddComponent<Light>();
        sun.Type = LightType.Directional;
        sun.Shadows = LightShadows.Soft;
        sun.Transform.EulerAngles = new Vector3(40, 35, 0);
        foreach (var x in (ReadOnlySpan<float>)[-2f, 2f])
        {
            var pointLight = new GameObject("light").AddComponent<Light>();
            pointLight.Transform.Position = new Vector3(x, 1.5f, -2.5f);
            pointLight.Color = new Color(1, 0.5f, 0.2f);
            pointLight.Intensity = 3;
        }
        var (stone, lacquer) = (Lit(new Color(0.6f, 0.56f, 0.5f)), Lit(new Color(0.7f, 0.2f, 0.15f)));
        Box(new Vector3(0, -0.5f, 0), new Vector3(200, 1, 200), stone);
        Box(new Vector3(-3, 2, 0), new Vector3(0.6f, 4, 0.6f), lacquer);
        Box(new Vector3(3, 2, 0), new Vector3(0.6f, 4, 0.6f), lacquer);
        Box(new Vector3(0, 4.2f, 0), new Vector3(9, 0.5f, 1), lacquer);
        Box(new Vector3(0, 1, -1.5f), new Vector3(1.5f, 2, 0.1f), Flat(new Color(0.3f, 0.6f, 1, 0.4f), queue: 3000));
        Box(new Vector3(4, 0.5f, -2), Vector3.One, Flat(new Color(1, 0.8f, 0.3f)));
    }

    /// <summary>A differing image is saved, so that it can be inspected and, if it is right, replace the reference.</summary>
    [Theory]
    [InlineData("plain", "gate", 0.05)]
    [InlineData("HDR", "gate", 0.05)]
    [InlineData("depth pre-pass", "gate", 0.05)]
    [InlineData("depth copied", "gate", 0.05)]
    [InlineData("depth map pre-drawn", "gate", 0.05)]
    [InlineData("two cascades", "gate", 0.3)]
    [InlineData("one small shadow map", "gate", 0.3)]
    [InlineData("low-resolution transparents", "gate", 0.4)]
    [InlineData("half resolution", "gate", 4.0)]
    [InlineData("screen shadow", "gate-screen-shadow", 0.05)]
    [InlineData("screen shadow with depth by compute", "gate-screen-shadow", 0.05)]
    [InlineData("soft screen shadow", "gate-screen-shadow", 0.8)]
    public void Matches_the_reference_image(string configuration, string reference, double tolerance)
    {
        Configurations[configuration](Pipeline);
        Frame.Run();
        Frame.Run();
        var actual = target.Read();
        var expected = ImageFile.Decode(File.ReadAllBytes($"{AppContext.BaseDirectory}/Render/ReferenceImages/{reference}.png"))!;
        var difference = 100.0 * actual.Rgba.Zip(expected.Rgba).Count(static pair => Math.Abs(pair.First - pair.Second) > VisibleDifference) / expected.Rgba.Length;
        if (difference <= tolerance)
            return;
        var file = Path.Combine(Path.GetTempPath(), $"{reference}, {configuration}.png");
        File.WriteAllBytes(file, ImageFile.EncodePng(actual));
        Assert.Fail($"{difference:0.00} % of the image differs: {file}");
    }

    [Fact]
    public void A_depth_pre_pass_leaves_out_objects_with_many_small_triangles_but_the_image_does_not()
    {
        var cube = BuiltInMeshes.Cube;
        var triangles = Enumerable.Repeat(cube.Triangles, 1000).SelectMany(static indices => indices);
        var mesh = new Mesh { Vertices = cube.Vertices, Normals = cube.Normals, Triangles = [.. triangles] };
        var material = Lit(new Color(0.2f, 0.7f, 0.3f));
        GameObject[] dense = [Box(new Vector3(-3.3f, 1, -1), Vector3.One, material), Box(new Vector3(3.3f, 1, 1), Vector3.One, material)];
        foreach (var box in dense)
            box.GetComponent<MeshFilter>()!.SharedMesh = mesh;

        Frame.Run();
        var (expected, drawsWithoutPrePass) = (target.Read().Rgba, DrawsOf(dense));
        Configurations["depth pre-pass"](Pipeline);
        Frame.Run();
        Assert.Equal(expected, target.Read().Rgba);
        Assert.Equal(drawsWithoutPrePass, DrawsOf(dense));
    }

    [Fact]
    public void Soft_shadows_give_shaders_the_offsets_of_a_four_tap_filter()
    {
        Pipeline.shadow.shadowResolution = ShadowResolution.Size1024;
        Pipeline.shadow.shadowCascades = ShadowCascadesOption.TwoCascades;
        Frame.Run();
        // Two cascades stand side by side in an atlas of 1024 x 512.
        const float u = 0.5f / 1024, v = 0.5f / 512;
        Assert.Equal(
            [new(-u, -v, 0, 0), new(u, -v, 0, 0), new(-u, v, 0, 0), new Vector4(u, v, 0, 0)],
            Enumerable.Range(0, 4).Select(static tap => Shader.GetGlobalVector(Shader.Id($"_MainLightShadowOffset{tap}"))));
    }

    private static long DrawsOf(GameObject[] objects)
    {
        var start = DrawCalls.Count;
        Frame.Run();
        var all = DrawCalls.Count - start;
        Array.ForEach(objects, static x => x.SetActive(false));
        start = DrawCalls.Count;
        Frame.Run();
        Array.ForEach(objects, static x => x.SetActive(true));
        return all - (DrawCalls.Count - start);
    }
}
