using SrpEngine.Modules;
using static SrpEngine.ModulesSetting;

namespace Runtime.Tests.Render.Visibility;

public sealed class SortingOrderTests : VisibilityTest
{
    [Fact]
    public void Each_shader_variant_gets_one_static_order_and_the_band_wraps_around()
    {
        int OrderOf(params string[] keywords)
        {
            var material = Flat(Color.White);
            Array.ForEach(keywords, material.EnableKeyword);
            return StaticSortingOrders.Instance.AddMaterial(material);
        }

        Assert.Equal((-32766, -32766), (OrderOf("A", "B"), OrderOf("B", "A")));
        // Combinations, since the number of keywords is limited.
        var orders = Enumerable.Range(1, 766).Select(n => OrderOf([.. Enumerable.Range(0, 10).Where(bit => (n >> bit & 1) != 0).Select(bit => $"SORT_{bit}")])).ToArray();
        Assert.Equal([-32002, -32767, -32766], orders[^3..]);
    }

    [Fact]
    public void Static_orders_go_to_opaque_renderers_and_follow_the_setting()
    {
        var (opaque, transparent) = (CubeAt(5), CubeAt(5, Flat(Color.White, queue: 3000)));
        opaque.SortingOrder = 3;
        Pipeline.optimizeSetting.sortSettting.useStaticSortingOrder = true;
        StaticSortingOrders.Instance.AddRenderers([opaque, transparent, opaque]);
        Assert.Equal((-32766, 0), (opaque.SortingOrder, transparent.SortingOrder));

        Pipeline.optimizeSetting.sortSettting.useStaticSortingOrder = false;
        Pipeline.MarkDirty();
        RunFrames(1);
        Assert.Equal(3, opaque.SortingOrder);
    }

    [Fact]
    public void Distant_renderers_take_their_materials_order_a_few_in_each_frame_until_it_is_switched_off()
    {
        var setting = Modules.dynamicSortingOrderSetting;
        setting.useDynaimcSortingOrder = true;
        setting.sortOptimizes.Add(new() { assetType = SortingAssetType.Scene, distance = 10 });
        var material = Flat(Color.White);
        List<MeshRenderer> renderers = [.. Enumerable.Range(0, 120).Select(_ => CubeAt(10, material)), CubeAt(5, material)];
        renderers.ForEach(static renderer => DynamicSortingOrders.Instance.AddRenderer(renderer, SortingAssetType.Scene));

        foreach (var expected in (int[])[51, 102, 120])
        {
            RunFrames(1);
            Assert.Equal(expected, renderers.Count(static renderer => renderer.SortingOrder == -31999));
        }
        EngineObject.DestroyNow(renderers[0]);
        setting.useDynaimcSortingOrder = false;
        Pipeline.MarkDirty();
        RunFrames(1);
        Assert.All(renderers.Skip(1), static renderer => Assert.Equal(0, renderer.SortingOrder));
    }
}
