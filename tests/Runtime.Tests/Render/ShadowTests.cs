using System.Numerics;
using SrpEngine;

namespace Runtime.Tests.Render;

public sealed class ShadowTests : PipelineTest
{
    /// <summary>Each distance lies in another cascade.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(7)]
    [InlineData(16)]
    [InlineData(40)]
    public void Shadows_fall_only_on_receivers(float distance)
    {
        SceneEnvironment.AmbientSky = Color.Black;
        Pipeline.shadow.isSupportShadow = true;
        var sun = new GameObject("sun").AddComponent<Light>();
        sun.Type = LightType.Directional;
        sun.Shadows = LightShadows.Hard;
        // The object may have the sun's disc too.
        sun.Transform.LocalScale = new Vector3(10000);
        var wall = Box(new Vector3(0, 0, distance), new Vector3(200, 200, 1), Lit(Color.White)).GetComponent<MeshRenderer>()!;
        // Stands between the sun and the wall, behind the camera.
        Box(new Vector3(0, 0, -9), new Vector3(distance, distance, 1) / 2f, Lit(Color.White));
        Assert.True(Draw(0.5f, 0.5f).R < 5);
        Assert.True(At(Display.Screen, 0.1f, 0.5f).R > 200);
        wall.ReceiveShadows = false;
        Assert.True(Draw(0.5f, 0.5f).R > 200);
    }

    /// <summary>The camera of a model in the UI looks the shadow up, and leaves nothing behind for those that don't.</summary>
    [Fact]
    public void Models_in_the_UI_have_shadows_also_if_the_worlds_are_resolved_on_the_screen()
    {
        SceneEnvironment.AmbientSky = Color.Black;
        (Pipeline.shadow.isSupportShadow, Pipeline.shadow.useScreenShadow) = (true, true);
        var sun = new GameObject("sun").AddComponent<Light>();
        (sun.Type, sun.Shadows) = (LightType.Directional, LightShadows.Hard);
        Box(new Vector3(0, 0, 7), new Vector3(200, 200, 1), Lit(Color.White));
        Box(new Vector3(0, 0, -9), new Vector3(4, 4, 1), Lit(Color.White));
        RenderTexture[] images = [.. new[] { "UISceneCamera", "Untagged" }.Select((tag, i) =>
        {
            var camera = AddCamera(tag, depth: i - 2, CameraClear.Color);
            camera.Transform.Position = Camera.Transform.Position;
            return camera.TargetTexture = new RenderTexture(new RenderTextureDescriptor(64, 64, DepthBits: 24));
        })];
        Frame.Run();
        Frame.Run();
        Assert.Equal([true, false], images.Select(static image => At(image, 0.5f, 0.5f).R < 128));
    }

    /// <summary>Bias along the normal of the side away from the sun would leave it striped.</summary>
    [Fact]
    public void Cloth_doesnt_shade_itself_where_the_sun_shines_on_its_back()
    {
        SceneEnvironment.AmbientSky = Color.Black;
        Pipeline.shadow.isSupportShadow = true;
        var sun = new GameObject("sun").AddComponent<Light>();
        (sun.Type, sun.Shadows, sun.Transform.Rotation) = (LightType.Directional, LightShadows.Hard, Quaternion.CreateFromYawPitchRoll(0.5f, 0.4f, 0f));
        var cloth = Lit(Color.White);
        cloth.SetFloat("_CullMode", 0f);
        var flag = Box(Vector3.Zero, new Vector3(4f, 4f, 0f), cloth);
        flag.GetComponent<MeshFilter>()!.SharedMesh = new Mesh
        {
            Vertices = [new(-1, -1, 0), new(1, -1, 0), new(1, 1, 0), new(-1, 1, 0)],
            Normals = [Vector3.UnitZ, Vector3.UnitZ, Vector3.UnitZ, Vector3.UnitZ],
            Triangles = [0, 1, 2, 0, 2, 3],
        };
        Frame.Run();
        for (var x = 0.4f; x < 0.6f; x += 0.01f)
            Assert.True(At(Display.Screen, x, 0.5f).R > 150, $"at {x}");
    }

    /// <summary>Its alpha comes from the material and from the mesh.</summary>
    [Theory]
    [InlineData(1f, 255, false)]
    [InlineData(0f, 255, true)]
    [InlineData(1f, 0, true)]
    public void A_blended_surface_casts_no_shadow_where_it_is_transparent(float alpha, byte vertexAlpha, bool isLit)
    {
        SceneEnvironment.AmbientSky = Color.Black;
        Pipeline.shadow.isSupportShadow = true;
        var sun = new GameObject("sun").AddComponent<Light>();
        (sun.Type, sun.Shadows) = (LightType.Directional, LightShadows.Hard);
        Box(new Vector3(0, 0, 7), new Vector3(200, 200, 1), Lit(Color.White));
        var glass = Lit(Color.White with { A = alpha });
        (glass.RenderQueue, glass.EnabledKeywords) = (3000, ["ENABLE_ALPHA_BLEND", "ENABLE_VERTEX_ALPHA"]);
        glass.SetFloat("_SrcBlend", 5);
        glass.SetFloat("_DstBlend", 10);
        var mesh = Box(new Vector3(0, 0, -9), new Vector3(4, 4, 1), glass).GetComponent<MeshFilter>()!.Mesh!;
        mesh.Colors = [.. mesh.Vertices.Select(_ => Color32.White with { A = vertexAlpha })];
        Assert.Equal(isLit, Draw(0.5f, 0.5f).R > 128);
    }

    /// <summary>Noise thins out soft shadows, which hard ones would show as a pattern.</summary>
    [Theory]
    [InlineData(LightShadows.Hard, ShaderQuality.Default, 0.5f, 0, 5)]
    [InlineData(LightShadows.Hard, ShaderQuality.Default, 0.4f, 250, 255)]
    [InlineData(LightShadows.Soft, ShaderQuality.Mid, 0.5f, 0, 5)]
    [InlineData(LightShadows.Soft, ShaderQuality.Default, 0.5f, 100, 240)]
    public void Half_transparent_surfaces_cast_even_shadows(LightShadows shadows, ShaderQuality quality, float alpha, byte darkest, byte brightest)
    {
        SceneEnvironment.AmbientSky = Color.Black;
        (Pipeline.shadow.isSupportShadow, Pipeline.shadow.isSupportSoftShadow, Pipeline.quality.shaderQuality) = (true, true, quality);
        var sun = new GameObject("sun").AddComponent<Light>();
        (sun.Type, sun.Shadows) = (LightType.Directional, shadows);
        Box(new Vector3(0, 0, 7), new Vector3(200, 200, 1), Lit(Color.White));
        var glass = Lit(Color.White with { A = alpha });
        glass.EnabledKeywords = ["ENABLE_ALPHA_BLEND"];
        glass.SetFloat("_DstBlend", 10);
        Box(new Vector3(0, 0, -9), new Vector3(40, 40, 1), glass);
        Frame.Run();
        var shades = Display.Screen.Read().Rgba.Chunk(4).Select(static pixel => pixel[0]).ToArray();
        Assert.InRange(shades.Min(), darkest, brightest);
        Assert.InRange(shades.Max(), darkest, brightest);
    }

    /// <summary>A texel of the map covers several pixels, and its rows run aslant to the edge.</summary>
    [Theory]
    [InlineData(10)]
    [InlineData(30)]
    public void The_edge_of_a_soft_shadow_has_no_steps(float roll)
    {
        SceneEnvironment.AmbientSky = Color.Black;
        (Pipeline.shadow.isSupportShadow, Pipeline.shadow.isSupportSoftShadow) = (true, true);
        (Pipeline.shadow.shadowCascades, Pipeline.shadow.shadowResolution) = (ShadowCascadesOption.NoCascades, ShadowResolution.Size1024);
        Pipeline.shadow.shadowDistance = 100;
        var sun = new GameObject("sun").AddComponent<Light>();
        (sun.Type, sun.Shadows, sun.Transform.Rotation) = (LightType.Directional, LightShadows.Soft, Rotations.Euler(0, 0, roll));
        Box(new Vector3(0, 0, 4), new Vector3(200, 200, 1), Lit(Color.White));
        Box(new Vector3(10, 0, -9), new Vector3(20, 40, 0.1f), Lit(Color.White));
        Camera.FieldOfView = 14;
        Frame.Run();
        var image = Display.Screen.Read();
        var stride = image.Width * 4;
        Assert.Contains(image.Rgba, static shade => shade is > 100 and < 150);
        Assert.InRange(Enumerable.Range(0, image.Rgba.Length - stride).Max(i => Math.Abs(image.Rgba[i] - image.Rgba[i + stride])), 0, 40);
    }

    /// <summary>Casters stand all around the camera. While another camera sees the world too, all of them are drawn.</summary>
    [Theory]
    [InlineData(60, 20)]
    [InlineData(15, 100)]
    [InlineData(15, 200)]
    [InlineData(89, 0)]
    [InlineData(60, 20, "projection")]
    [InlineData(60, 20, "view")]
    public void No_shadow_in_view_lacks_its_caster(float elevation, float heading, string ownMatrix = "")
    {
        var map = AddColumnsAndMap(elevation, heading);
        if (ownMatrix == "projection")
            Camera.Projection = Matrix4.Orthographic(-12, 12, -8, 8, 0.3f, 100);
        for (var yaw = 0; yaw < 360; yaw += 45)
        {
            Camera.Transform.Rotation = Rotations.Euler(20, yaw, 0);
            if (ownMatrix == "view")
                Camera.WorldToCamera = Matrix4.View(new Vector3(12, 9, -5), Camera.Transform.Rotation);
            map.Enabled = true;
            RunFrames(2);
            var expected = Display.Screen.Read().Rgba;
            map.Enabled = false;
            RunFrames(3);
            Assert.Equal(expected, Display.Screen.Read().Rgba);
        }
    }

    /// <summary>The map shows what lies around the main camera, in a single image or in one now and then.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_map_that_is_drawn_once_lacks_no_shadow(bool inFrame)
    {
        var map = AddColumnsAndMap(35, 60);
        map.Transform.SetPositionAndRotation(new Vector3(0, 30, -5), Rotations.Euler(90, 0, 0));
        RunFrames(3);
        var expected = map.TargetTexture!.Read().Rgba;
        map.Enabled = false;
        RunFrames(3);
        map.Enabled = inFrame;
        if (inFrame)
            Frame.Run();
        else
            map.Render();
        Assert.Equal(expected, map.TargetTexture.Read().Rgba);
    }

    private Camera AddColumnsAndMap(float elevation, float heading)
    {
        SceneEnvironment.AmbientSky = Color.Black;
        (Pipeline.shadow.isSupportShadow, Pipeline.shadow.shadowDistance) = (true, 60);
        var sun = new GameObject("sun").AddComponent<Light>();
        (sun.Type, sun.Shadows, sun.Transform.Rotation) = (LightType.Directional, LightShadows.Hard, Rotations.Euler(elevation, heading, 0));
        Box(new Vector3(0, -2, 0), new Vector3(400, 1, 400), Lit(Color.White));
        for (var i = 0; i < 144; i++)
            Box(new Vector3(i % 12 * 8 - 44, i % 5 * 3, i / 12 * 8 - 44), new Vector3(0.5f, 3, 0.5f), Lit(Color.White));
        var map = AddCamera("Map", depth: -1, CameraClear.Color);
        map.TargetTexture = new RenderTexture(new RenderTextureDescriptor(256, 256, DepthBits: 24));
        return map;
    }
}
