using System.Numerics;
using SrpEngine;
using SrpEngine.Feature;

namespace Runtime.Tests.Render.Post;

/// <summary>What a perfect mirror on the floor shows.</summary>
public sealed class ReflectionTests : EffectTest
{
    private const float Level = -0.9f;

    private static readonly Vector3 Panel = new(1f, 0.2f, 1f);
    private static readonly Color Green = new(0f, 1f, 0f);

    private readonly Material water = MaterialOf("Reflective");
    private readonly GameObject floor;

    public ReflectionTests()
    {
        Pipeline.srpFeaturesSetting = DataAsset.Create<SrpFeaturesProfile>();
        water.SetFloat("_Reflectivity", 1f);
        floor = Box(new Vector3(0f, Level, 0f), new Vector3(10f, 0.01f, 10f), water);
    }

    [Fact]
    public void A_plane_reflects_what_is_off_screen_but_culls_what_it_cannot_show()
    {
        UsePlanarReflection();
        floor.Transform.LocalScale = new Vector3(1f, 0.01f, 10f);
        Camera.Transform.SetPositionAndRotation(new Vector3(0f, 2f, -5f), Quaternion.CreateFromYawPitchRoll(0f, 0.6f, 0f));
        var above = new Vector3(0f, 3f, 3f);
        AddPanel(above, Flat(Green));
        Assert.True(Camera.WorldToViewport(above - Vector3.UnitY).Y > 1f);

        Render();
        Near(new Color32(0, 255, 0, 255), ColorAt(Mirrored(above)));

        var draws = DrawsOfFrame();
        AddPanel(above with { X = 6f }, Flat(new Color(1f, 0f, 1f)));
        Assert.Equal(draws, DrawsOfFrame());

        static long DrawsOfFrame()
        {
            var before = DrawCalls.Count;
            Frame.Run();
            return DrawCalls.Count - before;
        }
    }

    [Fact]
    public void A_plane_that_stops_reflecting_looks_as_it_did_before()
    {
        AddPanel(Panel, Flat(Green));
        Render();
        var own = ColorAt(Mirrored(Panel));
        // Materials may be saved with the keyword.
        water.SetKeyword("ENABLE_REFLECT", true);
        var setting = UsePlanarReflection();
        var planar = floor.GetComponent<SRPScenePlanarReflections>()!;
        (Action Stop, Action Start)[] switches =
        [
            (() => setting.maxReflectNum.Value = 0, () => setting.maxReflectNum.Value = 1),
            (() => setting.useReflectionTex.Value = false, () => setting.useReflectionTex.Value = true),
            (planar.DisableRenderPass, planar.EnableRenderPass),
        ];
        foreach (var (stop, start) in switches)
        {
            Render();
            Near(new Color32(0, 255, 0, 255), ColorAt(Mirrored(Panel)));
            stop();
            Render();
            Near(own, ColorAt(Mirrored(Panel)));
            start();
        }
    }

    [Theory]
    [InlineData(1f, 1f, 2000)]
    [InlineData(0.1f, 0.5f, 3000)]
    public void White_and_transparent_objects_look_in_a_plane_as_they_do_against_the_sky(float grey, float alpha, int queue)
    {
        UsePlanarReflection();
        AddPanel(Panel, Flat(new Color(grey, grey, grey, alpha), queue));

        Render();
        Near(ColorAt(Panel), ColorAt(Mirrored(Panel)), tolerance: 12);
        Near(new Color32(0, 0, 128, 255), ColorAt(Mirrored(Panel with { X = -3f })));
    }

    /// <summary>A silhouette, which shows where something hides it, would be drawn all over the image.</summary>
    [Theory]
    [InlineData("Forward", true)]
    [InlineData("DefaultUnlit\nblend one one", true)]
    [InlineData("Forward\ndepthtest greater", false)]
    public void A_plane_shows_what_hand_written_passes_draw(string pass, bool isShown)
    {
        UsePlanarReflection();
        AddPanel(Panel, new Material(Shader.Create($$"""
            shader "Test/Sign"
            common
            #include "scene.glsl"
            end
            pass {{pass}}
                vertex
                    void main() { gl_Position = clipPosition(); }
                end
                fragment
                    layout(location = 0) out vec4 target;
                    void main() { target = vec4(1.0, 0.0, 0.0, 1.0); }
                end
            """, "sign.shader")));

        Render();
        Assert.Equal(isShown, ColorAt(Mirrored(Panel)).R > 200);
    }

    /// <summary>Force fields glow where they touch something, and soft particles fade there. The camera's depth isn't that of the mirror.</summary>
    [Theory]
    [InlineData("Forward")]
    [InlineData("BaseOnly")]
    public void A_plane_shows_what_fades_near_other_things_as_if_it_were_alone(string pass)
    {
        UsePlanarReflection();
        (Pipeline.depthmap, Pipeline.gpuDrivenFlag) = (DepthMapOption.DelayBlit, GPUDrivenFlag.GenDepthMap);
        AddPanel(Panel, new Material(Shader.Create($$"""
            shader "Test/Field"
            common
            #include "scene.glsl"
            end
            pass {{pass}}
                vertex
                    out vec3 at;
                    void main() { gl_Position = clipPosition(); at = toWorld(position); }
                end
                fragment
                    uniform sampler2D _CameraDepthTexture;
                    in vec3 at;
                    layout(location = 0) out vec4 target;
                    void main()
                    {
                        float depth = texture(_CameraDepthTexture, gl_FragCoord.xy / viewRange.zw).r;
                        vec4 behind = inverseProjection * vec4(0.0, 0.0, depth * 2.0 - 1.0, 1.0);
                        float gap = -behind.z / behind.w + (view * vec4(at, 1.0)).z;
                        target = vec4(0.0, clamp(gap, 0.0, 1.0), 0.0, 1.0);
                    }
                end
            """, "field.shader")));

        Render();
        Render();
        Near(new Color32(0, 255, 0, 255), ColorAt(Mirrored(Panel)));
    }

    [Fact]
    public void Clear_water_shows_the_ground_below_it()
    {
        UsePlanarReflection().useRefractionTex.Value = true;
        var bed = new Vector3(1f, -0.95f, -2f);
        Box(bed, new Vector3(1f, 0.02f, 1f), Flat(Green));
        water.RenderQueue = 3000;
        water.SetFloat("_Reflectivity", 0f);
        water.SetColor("_MainColor", Color.Clear);
        water.SetKeyword("ENABLE_REFLACT", true);

        Render();
        Assert.True(ColorAt(bed) is { G: > 220, R: < 30 }, $"{ColorAt(bed)}");
    }

    [Theory]
    [InlineData(0f)]
    [InlineData(1.2f)]
    [InlineData(MathF.PI)]
    public void The_screen_space_reflection_keeps_the_nearest_object_in_every_frame(float roll)
    {
        Allow<SSPRSetting>().rtSize.Value = RTDowmSample.DownSample_1;
        floor.AddComponent<SSPRFeature>();
        water.RenderQueue = 3000;
        water.SetKeyword("SCREEN_REFLECTION", true);
        Camera.Transform.Rotation = Quaternion.CreateFromYawPitchRoll(0f, 0f, roll);
        AddPanel(Panel, Flat(Green));
        Box(new Vector3(0f, 3f, 4f), new Vector3(20f, 8f, 0.1f), Flat(new Color(1f, 0f, 0f)));

        var first = Render();
        Near(new Color32(0, 255, 0, 255), ColorAt(Mirrored(Panel with { Y = 0.6f })));
        Near(new Color32(255, 0, 0, 255), ColorAt(Mirrored(Panel with { X = 2.4f })));
        for (var i = 0; i < 10; i++)
            Assert.Equal(0, Difference(first, Render()));
    }

    private static Vector3 Mirrored(Vector3 point) => point with { Y = 2f * Level - point.Y };

    private static void AddPanel(Vector3 position, Material material) =>
        Box(position, new Vector3(1.4f, 1.6f, 0.01f), material).GetComponent<MeshRenderer>()!.RenderingLayerMask =
            (uint)(RenderingLayerMask.Default | RenderingLayerMask.Reflection);

    private SRPScenePlanarReflectionsSetting UsePlanarReflection()
    {
        floor.AddComponent<SRPScenePlanarReflections>().AddPlanar(floor, isCull: true);
        var setting = Allow<SRPScenePlanarReflectionsSetting>();
        setting.useReflectionTex.Value = true;
        return setting;
    }
}
