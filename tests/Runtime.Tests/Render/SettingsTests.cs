using SrpEngine;

namespace Runtime.Tests.Render;

public sealed class SettingsTests : PipelineTest
{
    [Theory]
    [InlineData(ShadowCascadesOption.FourCascades, new[] { 3.35f, 10, 23.35f }, new[] { 3.35f, 10, 23.35f })]
    [InlineData(ShadowCascadesOption.FourCascades, new[] { 1f, 2, 80 }, new[] { 1f, 2, 50 })]
    [InlineData(ShadowCascadesOption.FourCascades, new[] { 0f, 2, 30 }, new[] { 0.01f, 2, 30 })]
    [InlineData(ShadowCascadesOption.FourCascades, new[] { 30f, 20, 40 }, new[] { 19.9f, 20, 40 })]
    [InlineData(ShadowCascadesOption.TwoCascades, new[] { 0f, 20, 40 }, new[] { 0.01f, 0, 0 })]
    public void Cascade_splits_are_brought_into_order(ShadowCascadesOption cascades, float[] given, float[] expected)
    {
        var shadow = new PipelineShadowSetting { shadowCascades = cascades, csSplit1 = given[0], csSplit2 = given[1], csSplit3 = given[2] };
        shadow.Update(null!);
        Assert.Equal((expected[0], expected[1], expected[2]), (shadow.csSplit1, shadow.csSplit2, shadow.csSplit3));
    }

    [Fact]
    public void Four_cascades_find_their_splits_again_after_fewer()
    {
        var shadow = new PipelineShadowSetting { csSplit1 = 5, csSplit2 = 15, csSplit3 = 35 };
        foreach (var cascades in (ReadOnlySpan<ShadowCascadesOption>)[ShadowCascadesOption.FourCascades, ShadowCascadesOption.NoCascades, ShadowCascadesOption.FourCascades])
        {
            shadow.shadowCascades = cascades;
            shadow.Update(null!);
        }
        Assert.Equal((5f, 15f, 35f), (shadow.csSplit1, shadow.csSplit2, shadow.csSplit3));
    }

    [Fact]
    public void The_depth_pass_never_keeps_clusters_that_the_main_pass_drops()
    {
        var setting = DataAsset.Create<ClusterSetting>();
        var early = setting.earlyZ.sizeSetting;
        (early.nearDistance, early.nearSize, early.farDistance, early.farSize) = (150, 30, 900, 40);
        setting.MarkDirty();
        Assert.Equal(150, early.nearDistance);
        setting.cullingSize.useSizeCulling = setting.earlyZ.useSizeCulling = true;
        setting.MarkDirty();
        Assert.Equal((200, 30, 1000, 50), (early.nearDistance, early.nearSize, early.farDistance, early.farSize));
    }

    [Fact]
    public void Buffers_are_loaded_and_stored_only_when_needed()
    {
        Assert.Equal(RenderBufferActionType.NoLoad_Store, RenderBufferAction.ColorLoadStoreClearAll.actionType);
        Assert.Equal(RenderBufferActionType.NoLoad_NoStore, RenderBufferAction.ColorOnlyLoadClearAll.actionType);
        var color = RenderBufferAction.ColorLoadStore;
        color.AddClear(ClearFlag.Depth, Color.Black);
        Assert.Equal(RenderBufferActionType.Load_Store, color.actionType);
        var context = new PipelineContext(Pipeline) { camerasAttributeFlag = AttributeFlag.DepthMap };
        var depth = RenderBufferAction.DepthLoadStore;
        depth.OptimizeAction(context);
        Assert.Equal(RenderBufferActionType.Load_Store, depth.actionType);
        context.camerasAttributeFlag = AttributeFlag.Intermediate;
        depth.OptimizeAction(context);
        Assert.Equal(RenderBufferActionType.Load_NoStore, depth.actionType);
        // This GPU makes no use of it, so everything is loaded and stored.
        Assert.Equal((LoadAction.Load, StoreAction.Store), (depth.GetLoadAction(), depth.GetStoreAction()));
    }

    [Fact]
    public void The_quality_level_decides_which_limited_layers_are_drawn()
    {
        Pipeline.quality.qualityLevel = SRPQualityLevel.Normal;
        var context = new PipelineContext(Pipeline);
        Pipeline.GetSetting(context);
        uint Layers(RenderingLayerMask asked) => RenderPipelineUtil.CreateFilteringSettings(context, RenderQueueRange.Opaque, 1, (uint)asked).RenderingLayerMask;
        Assert.Equal(1u | 0x80, Layers(RenderingLayerMask.Default));
        Assert.Equal(2u, Layers(RenderingLayerMask.Reflection));
        context.cameraTag = CameraTag.UICamera;
        Assert.Equal(1u | 0xe0, Layers(RenderingLayerMask.Default));
    }

    [Fact]
    public void The_resolution_falls_while_the_camera_moves_and_comes_back()
    {
        var scale = new DynamicResoluction();
        scale.TweenScaleTo(0.05f, 0.3f);
        for (var i = 0; i < 2; i++)
            scale.Step(new ModulesSetting.DynamicResoluctionSetting());
        Assert.Equal(0.4f, scale.GetScale(), 1e-5f);
        scale.Step(new ModulesSetting.DynamicResoluctionSetting());
        scale.Step(new ModulesSetting.DynamicResoluctionSetting());
        Assert.Equal(0.1f, scale.GetScale());
    }
}
