using System.Numerics;

namespace Engine.Tests;

public sealed class SurfaceShaderTests : RenderingTest
{
    private const string Cutout = """
        shader "Test/Cutout"
        surface
            define ENABLE_ALPHA_TEST MODIFY_COLOR
            vertex
                void modifyVertex(inout Vertex v) { v.position.y += 10.0; }
            end
            fragment
                void describeSurface(inout Surface s) { alphaTest(s.position.x, 0.0); s.emission = vec3(1.0, 0.0, 0.0); }
                void modifyColor(Surface s, inout vec4 color) { color.rgb = color.grb; }
            end
        """;

    /// <summary>The surface is moved into the upper half and cut out of the left half; a wall behind it shows where it wrote no depth.</summary>
    [Theory]
    [InlineData("Forward", true)]
    [InlineData("Forward_Mid", true)]
    [InlineData("Forward_Low", true)]
    [InlineData("BaseOnly", true)]
    [InlineData("DepthOnly", false)]
    [InlineData("DepthOnly_Mid", false)]
    [InlineData("DepthOnly_Low", false)]
    [InlineData("ShadowCaster", false)]
    public void Every_pass_runs_the_same_hooks(string pass, bool drawsColor)
    {
        var material = new Material(Shader.Create(Cutout, "cutout.shader"));
        var mesh = Wall(material).GetComponent<MeshFilter>()!.SharedMesh!;
        var target = Camera.TargetTexture!;
        var commands = CommandBuffer.Get();
        commands.SetTarget(target);
        commands.Clear(depth: true, color: true, Color.Black);
        commands.SetViewAndProjection(Camera.WorldToCamera, Camera.Projection);
        commands.SetGlobalVector(Shader.Id("_MainLightColor"), Vector4.Zero);
        commands.DrawMesh(mesh, Matrix4.Scaling(new Vector3(10)), material, pass: material.FindPass(pass));
        commands.DrawMesh(mesh, Matrix4.Translation(new Vector3(0, 0, 3)) * Matrix4.Scaling(new Vector3(10)), Unlit(Blue));
        commands.Execute();

        Near(drawsColor ? Green : Black, At(target, 0.8f, 0.8f));
        Near(Blue, At(target, 0.2f, 0.8f));
        Near(Blue, At(target, 0.8f, 0.2f));
    }

    /// <summary>A sign lies 2.5 cm in front of a wall, and a pass that shows only at the very same depth goes over the sign.</summary>
    [Theory]
    [InlineData(0f, "clipPosition()")]
    [InlineData(0f, "viewProjection * vec4(toWorld(position), 1.0)")]
    [InlineData(10000f, "clipPosition()")]
    [InlineData(10000f, "clipPosition(); mat4 viewProjection = mat4(1.0)")]
    [InlineData(10000f, "viewProjection * vec4(toWorld(position), 1.0)")]
    [InlineData(10000f, "viewProjection * world")]
    [InlineData(10000f, "viewProjection * (world + vec4(0.0)).xyzw")]
    public void Thin_layers_keep_their_order_far_from_the_origin(float distance, string clipPosition)
    {
        var overlay = new Material(Shader.Create($$"""
            shader "Test/Overlay"
            pass Forward
                cull off
                depthtest equal
                vertex
                    #include "scene.glsl"
                    void main() { vec4 world = vec4(toWorld(position), 1.0); gl_Position = {{clipPosition}}; }
                end
                fragment
                    layout(location = 0) out vec4 target;
                    void main() { target = vec4(0.0, 1.0, 0.0, 1.0); }
                end
            """, "overlay.shader"));
        var mesh = Wall(overlay).GetComponent<MeshFilter>()!.SharedMesh!;
        var place = Matrix4.FromTrs(new Vector3(distance, 3, distance), Rotations.Euler(10, 30, 0), new Vector3(90));
        Camera.Near = 0.1f;
        for (var away = 20; away < 40; away += 5)
        {
            Camera.Transform.Position = new Vector3(distance + 7, 4, distance - away);
            Camera.Transform.Rotation = Rotations.Euler(5, away - 30, 0);
            var commands = CommandBuffer.Get();
            commands.SetTarget(Camera.TargetTexture!);
            commands.Clear(depth: true, color: true, Color.Black);
            commands.SetViewAndProjection(Camera.WorldToCamera, Camera.Projection);
            commands.DrawMesh(mesh, place, Unlit(Red));
            commands.DrawMesh(mesh, Matrix4.Translation(new Vector3(0, 0, 0.025f)) * place, Unlit(Blue));
            commands.DrawMesh(mesh, place, overlay);
            commands.Execute();
            Assert.All(Camera.TargetTexture!.Read().Rgba.Chunk(4), static pixel => Assert.Equal([0, 255, 0, 255], pixel));
        }
    }

    /// <summary>Whoever composites the target counts on it.</summary>
    [Theory]
    [InlineData("blend off", 255)]
    [InlineData("blend _Source _Target", 255)]
    [InlineData("blend sourcealpha oneminussourcealpha", 128)]
    [InlineData("blend sourcealpha oneminussourcealpha zero one", 128)]
    [InlineData("blend sourcealpha one", 0)]
    [InlineData("blend one oneminussourcecolor", 0)]
    [InlineData("blend targetcolor zero", 0)]
    [InlineData("blend zero sourcealpha", 0)]
    public void The_targets_alpha_is_how_much_a_surface_covers(string blend, int alpha)
    {
        Camera.BackgroundColor = Color.Clear;
        Wall(new Material(Shader.Create($$"""
            shader "Test/Glass"
            property float _Source = 1
            property float _Target = 0
            surface color
                {{blend}}
                fragment
                    void describeSurface(inout Surface s) { s.alpha = 0.5; }
                end
            """, "glass.shader")));
        Assert.Equal(alpha, Draw().A, 1f);
    }

    [Theory]
    [InlineData("blend sourcealpha oneminussourcealpha", 128)]
    [InlineData("blend sourcealpha oneminussourcealpha zero one", 128)]
    [InlineData("blend sourcealpha oneminussourcealpha one one", 128)]
    [InlineData("blend sourcealpha oneminussourcealpha zero zero", 0)]
    [InlineData("blend one one", 0)]
    [InlineData("blend sourcealpha oneminussourcealpha zero one\ndepthtest less", 128)]
    public void A_hand_written_pass_covers_unless_it_has_other_plans_for_alpha(string blend, int alpha)
    {
        Camera.BackgroundColor = Color.Clear;
        Wall(Pane(blend));
        Assert.Equal(alpha, Draw().A, 1f);
    }

    /// <summary>Scripts wipe the fog off a map this way, or fill a mask, with a camera that goes on where it was in the frame before.</summary>
    [Theory]
    [InlineData("blend zero oneminussourcealpha", 1f, 128, 64)]
    [InlineData("blend zero sourcecolor", 1f, 255, 128)]
    [InlineData("blend targetcolor zero", 1f, 255, 128)]
    [InlineData("blend targetalpha zero", 0.5f, 64, 32)]
    [InlineData("blend one one", 0f, 0, 128)]
    [InlineData("blend one one zero one", 0f, 0, 0)]
    [InlineData("blend sourcealpha oneminussourcealpha", 0f, 128, 191)]
    public void Brushes_wipe_a_texture_and_add_to_what_it_holds(string blend, float background, int cleared, int kept)
    {
        Camera.BackgroundColor = new Color(0f, 0f, 0f, background);
        Wall(Pane(blend));
        Assert.Equal(cleared, Draw().A, 1f);
        Camera.ClearMode = CameraClear.Nothing;
        Assert.Equal(kept, Draw().A, 1f);
    }

    /// <summary>Smaller transparents are laid over the screen by their alpha.</summary>
    [Fact]
    public void What_darkens_the_screen_covers_it()
    {
        (Camera.BackgroundColor, Camera.TargetTexture) = (Color.Clear, null);
        Wall(Pane("blend zero oneminussourcealpha"));
        Frame.Run();
        Assert.Equal(128, At(Display.Screen, 0.5f, 0.5f).A, 1f);
    }

    /// <summary>Each effect turns the bottom of a red wall green and leaves its top alone.</summary>
    [Theory]
    [InlineData("ENABLE_HEIGHT_FOG")]
    [InlineData("ENABLE_VERTICAL_FOG")]
    [InlineData("ENABLE_SCENE_GRADIENT")]
    public void Scene_effects_follow_their_keyword(string keyword)
    {
        Wall(Unlit(Red));
        var green = new Vector4(0, 1, 0, 1);
        foreach (var (name, value) in new[] { ("Density", 1f), ("Rate", 1), ("HightStart", -1), ("HightEnd", 1), ("HightRate", 1), ("DepthEnd", 1), ("DepthRate", 1) })
            Shader.SetGlobalFloat("_Fog" + name, value);
        Shader.SetGlobalVector("_FogHightColor", green);
        Shader.SetGlobalVector("_VerticalFogColor", green);
        Shader.SetGlobalVector("_VerticalFogParam", new Vector4(1, 1, -1, 0));
        Shader.SetGlobalVector("_SceneGradCenter", new Vector4(0, -3, 0, 0));
        Shader.SetGlobalVector("_SceneGradRangeData", new Vector4(3, 0.1f, 1, 1));
        Shader.SetGlobalVector("_SceneGradColor", green * 5f);
        Near(Red, Draw(0.5f, 0.1f));

        EnableKeyword(keyword);

        Near(Green, Draw(0.5f, 0.1f));
        Near(Red, Draw(0.5f, 0.9f));
    }

    [Theory]
    [InlineData(FogMode.Linear, 0.25f)]
    [InlineData(FogMode.Exponential, 0.632f)]
    [InlineData(FogMode.ExponentialSquared, 0.632f)]
    public void Distance_fog_covers_opaque_surfaces_and_fades_additive_ones(FogMode mode, float opacity)
    {
        var material = Unlit(Red);
        Wall(material);
        (SceneEnvironment.Fog, SceneEnvironment.FogMode, SceneEnvironment.FogColor) = (true, mode, new Color(0, 1, 0));
        (SceneEnvironment.FogEnd, SceneEnvironment.FogDensity) = (20f, 0.2f);
        Near(Color32.From(new Color(1 - opacity, opacity, 0).ToSrgb()), Draw());

        material.SetFloat("_DstBlend", 1);
        Near(Color32.From(new Color(1 - opacity, 0, 0).ToSrgb()), Draw());
    }

    [Fact]
    public void Vegetation_bends_away_from_the_touch_position()
    {
        const string grass = """
            shader "Test/Grass"
            surface color
                define UNLIT
                vertex
                    void modifyVertex(inout Vertex v) { v.position += touchBend(v.position, 100.0, 2.0); }
                end
            """;
        Wall(new Material(Shader.Create(grass, "grass.shader")), halfSize: 1.2f);
        Shader.SetGlobalFloat("terrainEffect_TouchCount", 1);
        Shader.SetGlobalVectorArray(Shader.Id("terrainEffect_TouchPositions"), [new Vector4(-3, 0, 0, 0)]);
        Assert.Equal([White, Black], [Draw(0.5f, 0.4f), Draw(0.85f, 0.4f)]);

        EnableKeyword("ENABLE_TERRAIN_EFFECT_TOUCH");

        Assert.Equal([Black, White], [Draw(0.5f, 0.4f), Draw(0.85f, 0.4f)]);
    }

    /// <summary>The normal leans to the right and, less, upwards in the image.</summary>
    [Theory]
    [InlineData(1f, 1f, 1f, 0f, 0.64f, 0.48f)]
    [InlineData(1f, 1f, 1f, 90f, -0.48f, 0.64f)]
    [InlineData(5f, 5f, 5f, 0f, 0.64f, 0.48f)]
    [InlineData(1f, -1f, 1f, 0f, 0.64f, -0.48f)]
    [InlineData(1f, 1f, 0f, 0f, 0.64f, 0.48f)]
    public void A_normal_map_turns_with_its_object_whatever_its_size(float width, float height, float depth, float roll, float x, float y)
    {
        var wall = Wall(new Material(Shader.Create("""
            shader "Test/Bumps"
            property float _OwnTransform = 0
            surface
                cull off
                vertex
                    void modifyVertex(inout Vertex v)
                    {
                        mat4 localToWorld = transpose(mat4(objectRows[0], objectRows[1], objectRows[2], vec4(0.0, 0.0, 0.0, 1.0)));
                        if (_OwnTransform == 1.0)
                            transformVertex(v, localToWorld, position, normal, tangent);
                    }
                end
                fragment
                    void describeSurface(inout Surface s)
                    {
                        applyNormalMap(s, vec3(0.82, 0.74, 0.8), 1.0);
                        s.emission = s.normal * 0.5 + 0.5;
                    }
                end
            """, "bumps.shader")));
        (wall.Transform.LocalScale, wall.Transform.EulerAngles) = (new Vector3(width, height, depth), new Vector3(0, 0, roll));
        var expected = Color32.From(new Color(x / 2f + 0.5f, y / 2f + 0.5f, 0.2f).ToSrgb());
        // A mesh without tangents has them along x, as most floors and walls that scripts make need them.
        Near(expected, Draw(), 3);
        var mesh = wall.GetComponent<MeshFilter>()!.SharedMesh!;
        mesh.Uv = mesh.Uv2;
        mesh.RecalculateTangents();
        Near(expected, Draw(), 3);
        wall.SharedMaterial!.SetFloat("_OwnTransform", 1f);
        Near(expected, Draw(), 3);
        if (depth == 0f)
            return; // a skinned mesh needs the way back from its bones
        (mesh.BoneWeights, mesh.BindPoses) = ([.. Enumerable.Repeat(new BoneWeight { Weights = Vector4.UnitX }, 4)], [Matrix4.Identity]);
        var skin = wall.GameObject.AddComponent<SkinnedMeshRenderer>();
        (skin.SharedMesh, skin.Bones, skin.SharedMaterial, wall.Enabled) = (mesh, [wall.Transform], wall.SharedMaterial, false);
        Near(expected, Draw(), 3);
        wall.GetComponent<MeshFilter>()!.SharedMesh = Mesh.Combine([(mesh, wall.Transform.LocalToWorld)]);
        (wall.Transform.LocalScale, wall.Transform.EulerAngles, skin.Enabled, wall.Enabled) = (Vector3.One, Vector3.Zero, false, true);
        Near(expected, Draw(), 3);
    }

    [Fact]
    public void Cloth_is_lit_on_the_side_that_is_seen()
    {
        var cloth = new Material(Shader.Find("Brennik/Lit"));
        cloth.SetFloat("_CullMode", 0f);
        var wall = Wall(cloth);
        new GameObject("sun").AddComponent<Light>().Type = LightType.Directional;
        var front = Draw();
        Assert.True(front.R > 100);
        wall.Transform.EulerAngles = new Vector3(0, 180, 0);
        Near(front, Draw());
    }

    /// <summary>Gradient ambient light has a cheaper shader variant than a general probe; both must agree.</summary>
    [Theory]
    [InlineData(60f)]
    [InlineData(0f)]
    [InlineData(-45f)]
    public void Gradient_ambient_light_equals_its_spherical_harmonics(float pitch)
    {
        Wall(Matte()).Transform.EulerAngles = new Vector3(pitch, 20, 0);
        SceneEnvironment.AmbientMode = AmbientMode.Trilight;
        (SceneEnvironment.AmbientSky, SceneEnvironment.AmbientGround) = (new Color(0.2f, 0.5f, 1), new Color(0.9f, 0.3f, 0));
        var gradient = Draw();

        (SceneEnvironment.CustomAmbient, SceneEnvironment.AmbientMode) = (SceneEnvironment.AmbientProbe, AmbientMode.Custom);

        Assert.NotEqual(Black, gradient);
        Near(gradient, Draw(), 1);
    }

    [Fact]
    public void Environment_values_set_around_one_camera_affect_only_it_even_if_their_setter_is_disabled_meanwhile()
    {
        Wall(Matte());
        var later = AddCamera();
        later.Depth = 1;
        var hooks = Camera.GameObject.AddComponent<Hooks>();
        hooks.Before = () => (SceneEnvironment.AmbientLight, hooks.Enabled) = (new Color(0, 1, 0), false);
        hooks.After = () => SceneEnvironment.AmbientLight = Color.Black;

        Near(Green, Draw());
        Near(Black, At(later.TargetTexture!, 0.5f, 0.5f));
    }

    /// <summary>A hand-written pass whose colour and alpha are a half.</summary>
    private static Material Pane(string states) => new(Shader.Create($$"""
        shader "Test/Pane"
        common
        #include "scene.glsl"
        end
        pass Forward
            {{states}}
            vertex
                void main() { gl_Position = clipPosition(); }
            end
            fragment
                layout(location = 0) out vec4 target;
                void main() { target = vec4(0.5); }
            end
        """, "pane.shader"));
}
