/*
 * Renders small scenes with the built-in shaders and checks single pixels, draw calls and
 * visibility. The constructor sets the shared scene environment to plain white ambient light
 * without sky or fog, and places a camera at z = -5 that looks along +z into a texture of 64 by 64
 * pixels. Cube and Unlit build the usual contents, tests change them between calls of Frame.Run,
 * and a pixel of (0, 0, 128) means that only the background is there.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class BuiltInPathTests : GraphicsTest
{
    private readonly Camera camera;

    public BuiltInPathTests()
    {
        SceneEnvironment.Sky = null;
        SceneEnvironment.Fog = false;
        SceneEnvironment.AmbientMode = AmbientMode.Flat;
        SceneEnvironment.AmbientSky = Color.White;
        camera = new GameObject("camera").AddComponent<Camera>();
        camera.BackgroundColor = new Color(0, 0, 0.5f);
        camera.TargetTexture = new RenderTexture(new RenderTextureDescriptor(64, 64, DepthBits: 24));
        camera.Transform.Position = new Vector3(0, 0, -5);
    }

    [Fact]
    public void Cubes_in_view_are_drawn_in_one_call_the_others_not_at_all()
    {
        var material = Unlit(new Color(1, 0, 0));
        Cube(new Vector3(-1, 0, 0), material);
        Cube(new Vector3(1, 0, 0), material);
        var behind = Cube(new Vector3(0, 0, -20), material);
        // A first frame keeps one-time setup work out of the count.
        Frame.Run();
        var before = DrawCalls.Count;
        Frame.Run();
        Assert.Equal(1, DrawCalls.Count - before);
        Near(new Color32(255, 0, 0, 255), At(camera.TargetTexture!, 0.33f, 0.5f));
        // The cubes end at x = -0.5 and 0.5, so the middle of the picture shows the gap between
        // them.
        Near(new Color32(0, 0, 128, 255), At(camera.TargetTexture!, 0.5f, 0.5f));
        Assert.False(behind.GetComponent<Renderer>()!.IsVisible);
    }

    [Fact]
    public void A_minimised_window_is_drawn_again_once_it_is_restored()
    {
        // Without a texture the camera draws to the screen, which is what pausing affects.
        camera.TargetTexture = null;
        Frame.Run();
        var before = DrawCalls.Count;
        camera.BackgroundColor = new Color(1, 0, 0);
        // Created after the last drawn frame, so neither the cube nor the new background may
        // appear until the pause ends.
        var cube = Cube(Vector3.Zero, Unlit(new Color(0, 1, 0)));
        Application.SetPaused(true);
        Frame.Run();
        Frame.Run();
        Assert.Equal(0, DrawCalls.Count - before);
        // Nothing is drawn during the pause, yet the renderer has to count as visible.
        Assert.True(cube.GetComponent<Renderer>()!.IsVisible, "An animator would pause.");
        // Still the picture from before the pause, with the old background.
        Near(new Color32(0, 0, 128, 255), At(Display.Screen, 0.5f, 0.5f));
        Application.SetPaused(false);
        Frame.Run();
        Near(new Color32(0, 255, 0, 255), At(Display.Screen, 0.5f, 0.5f));
        Near(new Color32(255, 0, 0, 255), At(Display.Screen, 0.1f, 0.5f));
    }

    [Fact]
    public void Nearer_objects_hide_farther_ones_and_transparent_ones_blend_over_them()
    {
        Cube(new Vector3(0, 0, 3), Unlit(new Color(0, 1, 0)));
        Cube(new Vector3(0, 0, 0), Unlit(new Color(1, 0, 0)));
        var glass = new Material(Shader.Find("Brennik/Unlit"));
        glass.SetColor("_MainColor", new Color(0, 0, 1, 0.5f));
        // Culls the far side of the glass. Otherwise both sides would blend and the blue would
        // count twice.
        glass.SetFloat("_CullMode", 2);
        Cube(new Vector3(0, 0, -2), glass);
        Frame.Run();
        // Half red and half blue in linear light, each read back as 188. Green must be absent,
        // because the red cube hides it.
        Near(new Color32(188, 0, 188, 255), At(camera.TargetTexture!, 0.5f, 0.5f), 4);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_sky_with_a_shader_that_is_missing_or_not_made_for_skies_stays_behind_everything(bool isMissing)
    {
        SceneEnvironment.Sky = isMissing ? new Material(Shader.Error) : Unlit(new Color(1, 0, 1));
        (camera.ClearMode, camera.Near) = (CameraClear.Sky, 2);
        Cube(new Vector3(0, 0, 3), Unlit(new Color(0, 1, 0)));
        // A wide, thin box close to the far plane: a sky drawn at any nearer depth would cover it.
        // It is sampled at 0.6, beside the small cube.
        Cube(new Vector3(0, 0, 0.9f * camera.Far), Unlit(new Color(0, 1, 0))).Transform.LocalScale = new Vector3(0.5f * camera.Far, 0.5f * camera.Far, 1);
        Frame.Run();
        Near(new Color32(0, 255, 0, 255), At(camera.TargetTexture!, 0.5f, 0.5f));
        Near(new Color32(0, 255, 0, 255), At(camera.TargetTexture!, 0.6f, 0.5f));
        var sky = At(camera.TargetTexture!, 0.1f, 0.9f);
        // Blue is left out of the comparison; red without green is enough to tell the sky from the
        // cubes and from the background.
        Assert.Equal((255, 0), (sky.R, sky.G));
    }

    [Fact]
    public void Negative_scale_flips_the_winding_order()
    {
        // Wound so that its front faces the camera, and open at the back, so culling alone decides
        // whether it shows.
        var sheet = new Mesh { Vertices = [new(-1, -1, 0), new(-1, 1, 0), new(1, 1, 0), new(1, -1, 0)], Triangles = [0, 1, 2, 0, 2, 3] };
        sheet.RecalculateBounds();
        var material = Unlit(new Color(1, 0, 0));
        material.SetFloat("_CullMode", 2);
        var mirrored = Cube(Vector3.Zero, material);
        mirrored.GetComponent<MeshFilter>()!.SharedMesh = sheet;
        // One negative axis mirrors the triangles and reverses their winding. The renderer must
        // make up for it, or the front would be culled.
        mirrored.Transform.LocalScale = new Vector3(-1, 1, 1);
        Frame.Run();
        Near(new Color32(255, 0, 0, 255), At(camera.TargetTexture!, 0.5f, 0.5f));
        // Two negative axes cancel out and amount to half a turn about y, so the sheet now shows
        // its culled back.
        mirrored.Transform.LocalScale = new Vector3(-1, 1, -1);
        Frame.Run();
        Near(new Color32(0, 0, 128, 255), At(camera.TargetTexture!, 0.5f, 0.5f));
    }

    [Fact]
    public void Changes_during_the_frame_are_drawn_in_that_frame()
    {
        var cube = Cube(Vector3.Zero, Unlit(new Color(1, 0, 0)));
        Frame.Run();
        Near(new Color32(255, 0, 0, 255), At(camera.TargetTexture!, 0.5f, 0.5f));
        cube.GetComponent<Renderer>()!.SharedMaterial = Unlit(new Color(0, 1, 0));
        // Just one frame after each change, so a change that arrives a frame late fails the next
        // check.
        Frame.Run();
        Near(new Color32(0, 255, 0, 255), At(camera.TargetTexture!, 0.5f, 0.5f));
        cube.Transform.Position = new Vector3(3, 0, 0);
        Frame.Run();
        Near(new Color32(0, 0, 128, 255), At(camera.TargetTexture!, 0.5f, 0.5f));
        cube.Transform.Position = Vector3.Zero;
        cube.Layer = 5;
        // The mask leaves out layer 5 only, and the cube is back in the middle, so the background
        // proves that the layer was skipped.
        camera.CullingMask = ~(1u << 5);
        Frame.Run();
        Near(new Color32(0, 0, 128, 255), At(camera.TargetTexture!, 0.5f, 0.5f));
    }

    [Fact]
    public void The_sun_lights_the_side_that_faces_it()
    {
        // No ambient light remains, so brightness can come only from the lights added here.
        SceneEnvironment.AmbientSky = Color.Black;
        var sun = new GameObject("sun").AddComponent<Light>();
        sun.Type = LightType.Directional;
        var material = new Material(Shader.Find("Brennik/Lit"));
        material.SetFloat("_Smoothness", 0);
        Cube(Vector3.Zero, material);
        Frame.Run();
        Assert.True(At(camera.TargetTexture!, 0.5f, 0.5f).R > 200);
        // Half a turn makes the sun shine on the far side, so the face towards the camera gets
        // nothing.
        sun.Transform.EulerAngles = new Vector3(0, 180, 0);
        Frame.Run();
        Near(new Color32(0, 0, 0, 255), At(camera.TargetTexture!, 0.5f, 0.5f));
        var pointLight = new GameObject("light").AddComponent<Light>();
        pointLight.Color = new Color(1, 0, 0);
        // Between the camera and the near face at z = -0.5. The sun still shines from behind, so
        // red here comes from this light alone.
        pointLight.Transform.Position = new Vector3(0, 0, -2);
        Frame.Run();
        var lit = At(camera.TargetTexture!, 0.5f, 0.5f);
        Assert.True(lit.R > 100 && lit.G < 5, lit.ToString());
    }

    [Fact]
    public void Screen_and_world_points_are_each_others_inverse()
    {
        camera.Transform.EulerAngles = new Vector3(20, 30, 0);
        // One ordinary point, one behind the camera and one very far away; the conversion must
        // survive the round trip for each.
        foreach (var point in new Vector3[] { new(1, 2, 3), new(0, 0, -50), new(400, 10, 9000) })
        {
            var back = camera.ScreenToWorld(camera.WorldToScreen(point));
            // The allowed error grows with the distance from the origin: about 0.004 for the first
            // point, 0.05 for the second and 9 for the last.
            Assert.True(Vector3.Distance(point, back) < point.Length() * 1e-3f, $"{point} came back as {back}");
        }
        // The centre of the 64 by 64 target must look straight ahead.
        var middle = camera.ScreenToRay(new Vector2(32, 32));
        Assert.True(Vector3.Distance(middle.Direction, camera.Transform.Forward) < 1e-4f);
    }

    [Fact]
    public void Renderers_whose_assets_were_destroyed_draw_nothing_and_do_not_affect_others()
    {
        var shader = Shader.Create("""
            shader "Test/Gone"
            common
            #include "scene.glsl"
            end
            pass Forward
                vertex
                    void main() { gl_Position = clipPosition(); }
                end
                fragment
                    layout(location = 0) out vec4 target;
                    void main() { target = vec4(1.0); }
                end
            """, "gone.shader");
        // The white cube stands in front of the red one, so red can appear only when the white one
        // is no longer drawn.
        Cube(Vector3.Zero, new Material(shader));
        Cube(new Vector3(0, 0, 2), Unlit(new Color(1, 0, 0)));
        Frame.Run();
        Near(new Color32(255, 255, 255, 255), At(camera.TargetTexture!, 0.5f, 0.5f));
        // Destroys just the shader; the material and the renderer that refer to it live on and are
        // met in the next frames.
        EngineObject.DestroyNow(shader);
        for (var i = 0; i < 3; i++)
            Frame.Run();
        Near(new Color32(255, 0, 0, 255), At(camera.TargetTexture!, 0.5f, 0.5f));
    }

    /// <summary>
    /// Lets a test run its own code at the moment before a camera collects what it sees.
    /// </summary>
    private sealed class BeforeCull : Behaviour
    {
        public Action? Act;

        protected override void OnBeforeCull() => Act?.Invoke();
    }

    [Fact]
    public void Components_may_change_cameras_while_these_are_drawn()
    {
        var drawn = 0;
        var second = new GameObject("second").AddComponent<Camera>();
        second.GameObject.AddComponent<BeforeCull>().Act = () => drawn++;
        camera.GameObject.AddComponent<BeforeCull>().Act = () =>
        {
            // The first camera changes its own target and destroys the second one while the frame
            // is being drawn. The count stays at 0 only if the first camera comes first and the
            // destroyed one is then passed over.
            camera.TargetTexture = null;
            EngineObject.DestroyNow(second.GameObject);
        };
        Frame.Run();
        Assert.Equal(0, drawn);
    }

    private static GameObject Cube(Vector3 position, Material material)
    {
        var cube = new GameObject("cube", typeof(MeshRenderer));
        cube.GetComponent<MeshFilter>()!.SharedMesh = BuiltInMeshes.Cube;
        cube.GetComponent<MeshRenderer>()!.SharedMaterials = [material];
        cube.Transform.Position = position;
        return cube;
    }

    private static Material Unlit(Color color)
    {
        // The queue and depth writing make the material opaque. The glass in the blending test
        // leaves both at the shader's defaults.
        var material = new Material(Shader.Find("Brennik/Unlit")) { RenderQueue = 2000 };
        material.SetColor("_MainColor", color);
        material.SetFloat("_ZWrite", 1);
        return material;
    }
}
