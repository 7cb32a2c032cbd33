using System.Numerics;
using SrpEngine;

namespace Runtime.Tests.Render;

/// <summary>What one camera, pass or pipeline sets up must not leak into the next.</summary>
public sealed class CameraStateTests : PipelineTest
{
    private static readonly Color32 Green = new(0, 255, 0, 255);

    [Fact]
    public void Screen_space_shadows_of_the_main_camera_leave_the_transparents_of_other_cameras()
    {
        AddShadows();
        Pipeline.shadow.useScreenShadow = true;
        Camera.CullingMask = 1;
        AddCamera("Untagged", 1, CameraClear.Depth).CullingMask = 2;
        Box(new Vector3(0, 0, 5), Vector3.One, Flat(new Color(0, 1, 0), queue: 3000)).Layer = 1;

        Near(Green, Draw(0.5f, 0.5f));
    }

    [Fact]
    public void Transparents_are_sorted_for_the_view_that_a_script_gives_the_camera()
    {
        Box(new Vector3(0, 0, 3), Vector3.One, Flat(new Color(1, 0, 0), queue: 3000));
        Box(Vector3.Zero, Vector3.One, Flat(new Color(0, 1, 0), queue: 3000));
        Camera.WorldToCamera = Camera.WorldToCamera;
        Camera.Transform.SetPositionAndRotation(new Vector3(0, 0, 20), Rotations.Euler(0, 180, 0));

        Near(Green, Draw(0.5f, 0.5f));
    }

    [Fact]
    public void Additive_transparents_at_low_resolution_keep_the_background()
    {
        Pipeline.quality.mainCameraTransparentResolution = RtDimensionSize.Percent50;
        var glow = Flat(new Color(1, 0, 0), queue: 3000);
        glow.SetFloat("_DstBlend", 1);
        Box(Vector3.Zero, Vector3.One, glow);

        Near(new Color32(255, 0, 128, 255), Draw(0.5f, 0.5f));
    }

    /// <summary>The feature clears the frame and draws it again, like a reflection does; a nested camera runs in between.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_second_culling_pass_is_lit_by_the_cameras_lights(bool rendersNestedCamera)
    {
        SceneEnvironment.AmbientSky = Color.Black;
        new GameObject("sun") { Transform = { EulerAngles = new Vector3(0, 180, 0) } }.AddComponent<Light>().Type = LightType.Directional;
        var light = new GameObject("light").AddComponent<Light>();
        (light.Color, light.Intensity, light.Transform.Position) = (new Color(0, 1, 0), 20f, new Vector3(0, 0, -2));
        Box(Vector3.Zero, Vector3.One, Lit(Color.White));
        var nested = AddCamera("Untagged", 0, CameraClear.Color);
        (nested.Enabled, nested.Transform.Position) = (false, new Vector3(0, 0, 100));
        nested.TargetTexture = new RenderTexture(new RenderTextureDescriptor(8, 8, DepthBits: 24));
        var feature = new Redraw(rendersNestedCamera ? nested : null);
        Feature.Allow(Pipeline, feature);
        Features.Instance.AddFeature(feature, CameraTagFlag.MainCamera, PassEvent.AfterRenderingOpaques);

        Near(Green, Draw(0.5f, 0.5f));
    }

    [Fact]
    public void The_built_in_path_has_no_shadows_left_over_from_the_pipeline()
    {
        AddShadows();
        Frame.Run();
        Assert.True(Shader.IsKeywordEnabled(ShaderKeywordStrings.MainLightShadows));

        GraphicsSettings.PipelineAsset = null;

        Assert.False(Shader.IsKeywordEnabled(ShaderKeywordStrings.MainLightShadows));
    }

    /// <summary>Half-transparent black lies over a colour of 2: an HDR target keeps 1 of it, another only half of 1.</summary>
    [Theory]
    [InlineData(true, 255)]
    [InlineData(false, 188)]
    public void A_camera_can_forbid_hdr(bool allowHdr, byte red)
    {
        (Pipeline.quality.isHDR, Pipeline.depthmap, Camera.AllowHdr) = (true, DepthMapOption.DelayBlit, allowHdr);
        var bright = Flat(new Color(1, 0, 0));
        bright.SetFloat("_Strength", 2);
        Box(Vector3.Zero, Vector3.One, bright);
        var veil = Flat(new Color(0, 0, 0, 0.5f), queue: 3000);
        veil.SetFloat("_CullMode", 2);
        Box(new Vector3(0, 0, -2), Vector3.One, veil);

        Near(new Color32(red, 0, 0, 255), Draw(0.5f, 0.5f));
    }

    /// <summary>A caster behind the camera shadows the middle of a wall whose lightmap holds a white sun.</summary>
    [Fact]
    public void Realtime_shadows_darken_a_subtractive_lightmap_down_to_the_shadow_colour()
    {
        var (sun, wall) = AddShadows();
        sun.BakeMode = LightBakeMode.Subtractive;
        SceneEnvironment.AmbientSky = Color.Black;
        SceneEnvironment.SubtractiveShadowColor = new Color(0, 1, 0);
        wall.LightmapIndex = LightmapTable.Append([new Lightmap { Color = Texture2D.White, Range = 1 }]);

        Near(Green, Draw(0.5f, 0.5f));
        Near(new Color32(255, 255, 255, 255), At(Display.Screen, 0.9f, 0.5f));
    }

    /// <summary>The UI camera has no fog, but a view of the world that a feature renders during it does.</summary>
    [Fact]
    public void A_nested_camera_has_its_fog_inside_a_camera_without()
    {
        (SceneEnvironment.Fog, SceneEnvironment.FogMode, SceneEnvironment.FogColor) = (true, FogMode.Linear, new Color(0, 1, 0));
        (SceneEnvironment.FogStart, SceneEnvironment.FogEnd) = (0, 2);
        Box(Vector3.Zero, Vector3.One, Flat(new Color(1, 0, 0)));
        var portrait = AddCamera("Untagged", 0, CameraClear.Color);
        (portrait.Enabled, portrait.TargetTexture) = (false, new RenderTexture(new RenderTextureDescriptor(16, 16)));
        portrait.Transform.Position = Camera.Transform.Position;
        AddCamera("UICamera", 1, CameraClear.Depth).CullingMask = 0;
        var feature = new Feature { OnPass = _ => portrait.Render() };
        Feature.Allow(Pipeline, feature);
        Features.Instance.AddFeature(feature, CameraTagFlag.UICamera, PassEvent.BeforeRenderingTransparents);

        Frame.Run();

        Near(Green, At(portrait.TargetTexture, 0.5f, 0.5f));
    }

    private (Light Sun, Renderer Wall) AddShadows()
    {
        Pipeline.shadow.isSupportShadow = true;
        var sun = new GameObject("sun").AddComponent<Light>();
        (sun.Type, sun.Shadows) = (LightType.Directional, LightShadows.Hard);
        Box(new Vector3(0, 0, -8), Vector3.One, Lit(Color.White));
        return (sun, Box(Vector3.Zero, new Vector3(20, 20, 1), Lit(Color.White)).GetComponent<Renderer>()!);
    }

    private sealed class Redraw(Camera? nested) : IFeature
    {
        public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.None;

        public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
        {
        }

        public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
        {
            if (nested != null)
                nested.Render();
            RenderTarget.Instance.CleraRenderTarget(pipelineContext, ClearFlag.All, Color.Black);
            var results = RenderPipelineUtil.GetCullingResults(pipelineContext, isSimpleCull: true);
            var settings = RenderPipelineUtil.CreateDrawingSettings(pipelineContext, [ShaderTagIds.Forward], SortFlags.CommonOpaque);
            pipelineContext.context.DrawRenderers(results, settings, DrawFilter.Opaque);
        }
    }
}
