using System.Numerics;

namespace Runtime.Tests.Render;

public sealed class BrennikRendererTests : PipelineTest
{
    private static readonly Color32 Background = new(0, 0, 128, 255);
    private static readonly Color32 Red = new(255, 0, 0, 255);

    private readonly Material red = Flat(new Color(1, 0, 0));

    private BrennikRenderer Add(Vector3 position)
    {
        var renderer = Box(position, Vector3.One, red).AddComponent<BrennikRenderer>();
        renderer.Materials = [red];
        return renderer;
    }

    [Fact]
    public void Renderers_with_equal_keywords_and_queue_share_a_variant()
    {
        ShaderKeywords.SetKeywordName(31, "TEST_TINT");
        var (a, b, plain) = (Add(Vector3.Zero), Add(Vector3.UnitX), Add(Vector3.UnitY));
        a.SetKeyword(31);
        b.SetKeyword(31);
        Frame.Run();
        var variant = a.EngineRenderer!.SharedMaterial!;
        Assert.NotSame(red, variant);
        Assert.Same(variant, b.EngineRenderer!.SharedMaterial);
        Assert.Same(red, plain.EngineRenderer!.SharedMaterial);
        Assert.True(variant.IsKeywordEnabled("TEST_TINT") && !red.IsKeywordEnabled("TEST_TINT"));
        b.RenderQueue = 2100;
        a.UnsetKeyword(31);
        Frame.Run();
        Assert.Same(red, a.EngineRenderer!.SharedMaterial);
        Assert.Equal(2100, b.EngineRenderer!.SharedMaterial!.RenderQueue);
        ShaderKeywords.SetKeywordName(31, null);
    }

    /// <summary>A material that failed to load is null.</summary>
    [Fact]
    public void A_renderer_without_a_material_is_drawn_and_takes_another()
    {
        var renderer = Box(Vector3.Zero, Vector3.One, red).GetComponent<MeshRenderer>()!;
        renderer.SharedMaterials = [red, red];
        foreach (var missing in new Material[]?[] { [null!, red], [], null })
        {
            renderer.SharedMaterials = missing;
            Assert.NotEqual(Background, Draw(0.5f, 0.5f));
            Assert.Null(renderer.SharedMaterial);
            EngineObject.DestroyNow(EngineObject.Instantiate(renderer.GameObject));
        }
        renderer.SharedMaterials = [red, red];
        renderer.SharedMaterial = null;
        renderer.SharedMaterial = red;
        Assert.Equal([red, red], renderer.SharedMaterials);
        Near(Red, Draw(0.5f, 0.5f));
    }

    [Fact]
    public void Steady_frames_allocate_nothing()
    {
        Add(Vector3.Zero);
        RunFrames(3);
        Assert.Equal(0, Allocated(Frame.Run));
    }

    [Fact]
    public void Effects_in_range_tint_a_static_renderer_even_when_added_later()
    {
        var static1 = Add(Vector3.Zero);
        static1.IsStatic = true;
        using var manager = new TintManager();
        Near(Red, Draw(0.5f, 0.5f));
        Tint.Manager = manager;
        var effect = new GameObject("tint").AddComponent<Tint>();
        Near(new Color32(0, 255, 0, 255), Draw(0.5f, 0.5f));
        EngineObject.DestroyNow(effect.GameObject);
        static1.ClearPropertyBlock();
        static1.EngineRenderer!.SetPropertyBlock(null);
        Near(Red, Draw(0.5f, 0.5f));
    }

    [Fact]
    public void A_block_that_was_cleared_stays_until_a_script_sets_its_own()
    {
        var renderer = Add(Vector3.Zero);
        renderer.PropertyBlock.SetColor("_MainColor", new Color(0f, 1f, 0f));
        Frame.Run();
        renderer.ClearPropertyBlock();
        Near(new Color32(0, 255, 0, 255), Draw(0.5f, 0.5f));
        var own = new PropertyBlock();
        own.SetColor("_MainColor", new Color(0f, 0f, 1f));
        renderer.EngineRenderer!.SetPropertyBlock(own);
        Near(new Color32(0, 0, 255, 255), Draw(0.5f, 0.5f));
    }

    [Fact]
    public void A_culling_camera_skips_renderers_whose_custom_bounds_are_out_of_view()
    {
        var renderer = Add(Vector3.Zero);
        renderer.SetCustomBounds([new Bounds(new Vector3(0, 0, -100), Vector3.One)]);
        Near(Red, Draw(0.5f, 0.5f));
        Camera.GameObject.AddComponent<CullingCamera>();
        Near(Background, Draw(0.5f, 0.5f));
        renderer.SetCustomBounds([new Bounds(new Vector3(0, 0, -100), Vector3.One), new Bounds(Vector3.Zero, Vector3.One)]);
        Near(Red, Draw(0.5f, 0.5f));
        // What others have switched off stays off.
        renderer.SetCustomBounds([new Bounds(new Vector3(0, 0, -100), Vector3.One)]);
        renderer.EngineRenderer!.Enabled = false;
        Frame.Run();
        Assert.False(renderer.EngineRenderer.Enabled);
    }

    private sealed class Tint : RenderEffect
    {
        public static TintManager Manager { get; set; } = null!;

        public override bool IsStatic => true;

        public override RenderEffectManager EffectManager => Manager;

        public override bool IsTakeEffect(BrennikRenderer renderer) => true;
    }

    private sealed class TintManager : RenderEffectManager
    {
        protected override void SetupRendererStart(BrennikRenderer renderer, ref ShaderKeywords keywords, ref PropertyBlock? propertyBlock)
        {
        }

        protected override void SetupRendererEffect(BrennikRenderer renderer, RenderEffect effect, ref ShaderKeywords keywords, ref PropertyBlock? propertyBlock) =>
            (propertyBlock ??= new PropertyBlock()).SetColor("_MainColor", new Color(0, 1, 0));

        protected override void SetupRendererEnd(BrennikRenderer renderer, ref ShaderKeywords keywords, ref PropertyBlock? propertyBlock)
        {
        }
    }
}
