/*
 * Tests what a camera does beyond drawing plain objects: replacement shaders, cameras rendered
 * inside others, sky, projectors and level-of-detail groups. The scenes come from the helpers of
 * RenderingTest, whose Camera stands at z = -5 and looks along z at walls in the plane z = 0. Draw
 * runs a whole frame before it reads a pixel, while At only reads what a target already holds.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class CameraFeatureTests : RenderingTest
{
    /// <summary>
    /// The colour tells which technique ran. The cutout one shows its own green; the opaque one
    /// swaps the red and blue of _MainColor, so a red wall turns blue only if the material's value
    /// arrives, as the default would stay black.
    /// </summary>
    private const string Replacement = """
        shader "Test/Replacement"
        property color _Own = #00ff00
        property color _MainColor = #000000
        technique
        tag RenderType TransparentCutout
        surface color
            define UNLIT
            fragment
                void describeSurface(inout Surface s) { s.color = _Own.rgb; }
            end
        technique
        tag RenderType Opaque
        surface color
            define UNLIT
            fragment
                void describeSurface(inout Surface s) { s.color = _MainColor.bgr; }
            end
        """;

    [Fact]
    public void A_replacement_shader_is_chosen_by_tag_and_sees_the_materials_values()
    {
        Wall(Unlit(Red), -2, 1);
        Wall(Unlit(Red, queue: 2450), 0, 1);
        Wall(Unlit(Red, queue: 3000), 2, 1);
        var shader = Shader.Create(Replacement, "replacement.shader");

        Camera.SetReplacementShader(shader, "RenderType");
        // The walls differ only in place and queue, and the tag goes with the queue: 2000 matches
        // Opaque, 2450 TransparentCutout, and 3000 neither technique, so the last wall leaves the
        // black background.
        Assert.Equal([Blue, Green, Black], [Draw(0.1f), Draw(0.5f), Draw(0.9f)]);

        Camera.SetReplacementShader(null, "");
        Camera.RenderWithShader(shader, "");
        // The right wall, left out a moment ago, now gets the first technique. Its red in the next
        // Draw shows that RenderWithShader doesn't outlast the call.
        Near(Green, At(Camera.TargetTexture!, 0.9f, 0.5f));
        Near(Red, Draw(0.9f));
    }

    [Fact]
    public void A_camera_rendered_inside_another_leaves_the_outer_ones_target_view_and_lights()
    {
        var wall = Wall(Matte());
        var light = new GameObject("light").AddComponent<Light>();
        (light.Color, light.Intensity, light.Transform.Position) = (new Color(0, 1, 0), 20f, new Vector3(0, 0, -2));
        var inner = AddCamera();
        (inner.Enabled, inner.Transform.Position) = (false, new Vector3(100, 0, -5));
        Wall(Matte(), x: 100);
        var innerLight = new GameObject("inner light").AddComponent<Light>();
        (innerLight.Color, innerLight.Intensity, innerLight.Transform.Position) = (new Color(1, 0, 0), 20f, new Vector3(100, 0, -2));
        Camera? currentAfterwards = null;
        // This hook runs in the middle of the outer camera's rendering, so the inner one has to
        // put back target, view, lights and Camera.Current before the wall itself is drawn.
        wall.GameObject.AddComponent<Hooks>().Visible = () =>
        {
            inner.Render();
            currentAfterwards = Camera.Current;
        };

        Near(Green, Draw());
        Near(Red, At(inner.TargetTexture!, 0.5f, 0.5f));
        Assert.Same(Camera, currentAfterwards);

        // A mirror that sees itself must not recurse for ever.
        inner.Transform.Position = Camera.Transform.Position;
        // The inner camera now sees the wall whose hook renders it. The outer draw starts it once,
        // its own pass calls the hook again, and that second call ends in the single error
        // expected.
        Near(Green, Draw());
        Assert.Contains("its own rendering", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void A_camera_rendered_while_another_draws_a_part_of_its_image_leaves_it_to_that_part()
    {
        var inner = AddCamera();
        inner.Enabled = false;
        var (begin, draw) = (new CommandBuffer(), new CommandBuffer());
        begin.SetTarget(Camera.TargetTexture!);
        begin.EnableScissor(new Rect(0, 0, 16, 32));
        // Identity matrices turn the cube's corners into clip coordinates from -2 to 2, more than
        // the whole target. Only the scissor set before inner.Render keeps the red in the left 16
        // pixels: 0.25 is pixel 8, 0.75 is pixel 24.
        draw.SetViewAndProjection(Matrix4.Identity, Matrix4.Identity);
        draw.DrawMesh(BuiltInMeshes.Cube, Matrix4.Scaling(new Vector3(4, 4, 1)), Unlit(Red));
        Camera.GameObject.AddComponent<Hooks>().After = () =>
        {
            begin.Execute();
            inner.Render();
            draw.Execute();
        };
        Assert.Equal((Red, Black), (Draw(0.25f), Draw(0.75f)));
    }

    [Fact]
    public void The_sky_has_its_top_above()
    {
        SceneEnvironment.Sky = new Material(Shader.Find("Brennik/GradientSky"));
        SceneEnvironment.Sky.SetColor("_TopColor", Blue.ToColor());
        SceneEnvironment.Sky.SetColor("_BottomColor", Red.ToColor());
        Camera.ClearMode = CameraClear.Sky;
        Camera.Transform.EulerAngles = new Vector3(-90, 0, 0);
        Near(Blue, Draw(), 3);
        Camera.Transform.EulerAngles = new Vector3(90, 0, 0);
        Near(Red, Draw(), 3);
    }

    [Fact]
    public void The_skys_glow_has_its_own_colour_and_fades_with_the_suns_light()
    {
        SceneEnvironment.Sky = new Material(Shader.Find("Brennik/GradientSky"));
        foreach (var name in (string[])["_TopColor", "_HorizonColor", "_BottomColor"])
            SceneEnvironment.Sky.SetColor(name, Color.Black);
        SceneEnvironment.Sky.SetColor("_SunGlow", Color.White);
        Camera.ClearMode = CameraClear.Sky;
        Near(Black, Draw(), 3);

        var sun = new GameObject("sun").AddComponent<Light>();
        sun.Type = LightType.Directional;
        // Light travels along the object's z axis, so half a turn sends it towards the camera and
        // puts the sun in mid-view.
        sun.Transform.EulerAngles = new Vector3(0, 180, 0);
        Near(White, Draw());
        // Multiplied by a warm light, a warm glow would turn pink.
        sun.Color = new Color(1, 0.4f, 0.2f);
        Near(White, Draw());
        sun.Color = Color.White;
        // By dusk and by moonlight it is dim already when the light goes out.
        sun.Intensity = 0.1f;
        Assert.InRange(Draw().R, 20, 80);
        sun.Intensity = 0.02f;
        Near(Black, Draw(), 12);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_projector_draws_its_texture_on_the_receivers_in_its_frustum(bool isOrthographic)
    {
        Wall(Unlit(White));
        var projector = new GameObject("projector").AddComponent<Projector>();
        (projector.Orthographic, projector.OrthographicSize, projector.FieldOfView) = (isOrthographic, 2f, 90f);
        projector.Transform.Position = new Vector3(0, 0, -2);
        projector.Material = new Material(Shader.Find("Brennik/Projector"));
        projector.Material.SetTexture("_ShadowTex", Row(Red, Green));

        // The wall is 2 units from the projector. A field of 90 degrees reaches 2 * tan 45 = 2 to
        // either side, as does the orthographic size of 2, so both cases cover x from -2 to 2 and
        // the outer samples stay white.
        Assert.Equal([White, Red, Green, White], [Draw(0.05f), Draw(0.3f), Draw(0.7f), Draw(0.95f)]);

        // It grows fainter on its way.
        projector.Material.SetFloat("_Falloff", 1f);
        Assert.InRange(Draw(0.3f).G, 1, 160);

        // A reach of 1.5 ends before the wall, 2 units away. Afterwards Far is back at 10, so only
        // IgnoreLayers can keep the wall white.
        projector.Far = 1.5f;
        Near(White, Draw(0.3f));
        (projector.Far, projector.IgnoreLayers) = (10f, 1);
        Near(White, Draw(0.3f));
    }

    [Theory]
    [InlineData(-40)]
    [InlineData(0)]
    [InlineData(40)]
    public void Each_house_of_a_lod_group_shows_in_full_to_who_stands_before_it(float x)
    {
        var group = new GameObject("row").AddComponent<LodGroup>();
        (group.Size, Camera.Transform.Position) = (4, new Vector3(x, 0, -5));
        // The group itself stays at the origin, about 40 units from a camera at x = 40, while the
        // house before that camera is 5 away. The level holds only if the distance is taken to the
        // house.
        group.Levels = [new() { ScreenHeight = 0.5f, Renderers = [Wall(Unlit(Red), -40, 2), Wall(Unlit(Red), 0, 2), Wall(Unlit(Red), 40, 2)] }];
        Near(Red, Draw());
        // One that is gone doesn't count.
        EngineObject.DestroyNow(group.Levels[0].Renderers[0]);
        Camera.Transform.Position = new Vector3(40, 0, -5);
        Near(Red, Draw());
    }

    [Fact]
    public void A_lod_group_shows_one_level_for_each_camera()
    {
        var group = new GameObject("group").AddComponent<LodGroup>();
        var (detailed, coarse) = (Wall(Unlit(Red)), Wall(Unlit(Green)));
        group.Size = 4;
        group.Levels = [new() { ScreenHeight = 0.5f, Renderers = [detailed] }, new() { ScreenHeight = 0.1f, Renderers = [coarse] }];
        var distant = AddCamera();
        distant.Transform.Position = new Vector3(0, 0, -20);

        Near(Red, Draw());
        Near(Green, At(distant.TargetTexture!, 0.5f, 0.5f));

        Camera.Transform.Position = new Vector3(0, 0, -90);
        Near(Black, Draw());
        // An isometric view shows things as large from far away.
        Camera.Projection = Matrix4.Orthographic(-3, 3, -3, 3, 0.3f, 100);
        // A size of 4 in a view 6 units high gives about 0.67 before QualitySettings.LodBias,
        // whatever the distance.
        Near(Red, Draw());
        Camera.ResetProjection();
        Near(Black, Draw());
        // So are things that are scaled up.
        group.Transform.LocalScale = new Vector3(20);
        // A size of 4 * 20 = 80 seen from 90 units looks about as large as 4 from 5.
        Near(Red, Draw());
        group.Transform.LocalScale = Vector3.One;
        Near(Black, Draw());
        // The size counts where the model stands, which may be far from its object.
        (Camera.Transform.Position, group.Transform.Position) = (new Vector3(0, 0, -5), new Vector3(0, 0, 500));
        Near(Red, Draw());
        Camera.Transform.Position = new Vector3(0, 0, -90);
        Near(Black, Draw());
        group.Enabled = false;
        // Without the group both walls are drawn in the same plane, so the colour that wins is
        // left open.
        Assert.NotEqual(Black, Draw());
    }

    [Fact]
    public void Smoke_that_drifts_does_not_switch_the_level()
    {
        var smoke = new GameObject("smoke").AddComponent<ParticleSystem>();
        smoke.Transform.EulerAngles = new Vector3(90, 0, 0);
        var group = smoke.GameObject.AddComponent<LodGroup>();
        // Half a metre further away it would be too small.
        var renderer = smoke.GetComponent<ParticleSystemRenderer>()!;
        // At distance d a thing one unit high fills |M11| / 2 / d of the view. The system stands 5
        // units away and the threshold is taken at 5.5, so a tenth more measured distance would
        // switch the level off.
        group.Levels = [new() { ScreenHeight = QualitySettings.LodBias * MathF.Abs(Camera.Projection.M11) / 2f / 5.5f, Renderers = [renderer] }];
        for (var i = 0; i < 200; i++)
        {
            Frame.Run();
            Assert.False(renderer.ForceRenderingOff);
        }
    }
}
