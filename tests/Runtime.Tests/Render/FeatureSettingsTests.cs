using System.Reflection;
using SrpEngine;

namespace Runtime.Tests.Render;

public sealed class FeatureSettingsTests : PipelineTest
{
    [Fact]
    public void Every_settings_class_opens_the_gate_of_the_feature_that_it_is_offered_for()
    {
        var manager = SrpFeaturesManager.instance;
        manager.CreateStack();
        Assert.NotNull(manager.stack.GetComponent<TAAPassSetting>());

        var wrong = new List<Type>();
        foreach (var type in manager.baseComponentTypes)
        {
            Pipeline.srpFeaturesSetting.components = [manager.stack.GetComponent(type)!];
            if (type.GetCustomAttribute<SrpFeaturesComponentMenu>() is { } menu && !Pipeline.srpFeaturesSetting.IsQualityEnable(menu.typeFeature))
                wrong.Add(type);
        }
        Assert.Empty(wrong);
    }

    [Fact]
    public void The_scene_reflection_is_gated_under_its_stored_name()
    {
        var settings = DataAsset.Create<SRPFeaturesSettings>();
        Assert.False(settings.IsQualityEnable("SRSceneReflection"));
        settings.sceneReflection.enable = true;
        Assert.True(settings.IsQualityEnable("SRSceneReflection"));
    }

    [Fact]
    public void A_games_resources_replace_only_what_they_name()
    {
        var (material, firstLayer) = (Pipeline.DefaultMaterial, Pipeline.RenderingLayerNames[0]);
        var resources = DataAsset.Create<QZPipelineResources>();
        resources.materials.uiDefault = Flat(Color.White);
        resources.renderingLayerMaskNames = [.. Enumerable.Range(0, 40).Select(static i => $"Game {i}")];
        Pipeline.userResources = resources;

        Assert.Same(resources.materials.uiDefault, Pipeline.DefaultUiMaterial);
        Assert.Same(material, Pipeline.DefaultMaterial);
        Assert.Equal((firstLayer, "Game 0"), (Pipeline.RenderingLayerNames[0], Pipeline.RenderingLayerNames[15]));
    }

    [Fact]
    public void Profiling_every_step_changes_no_pixel_and_allocates_nothing()
    {
        Box(default, new(1), Flat(new Color(1, 0, 0)));
        var plain = Draw(0.5f, 0.5f);
        Pipeline.analyzeSetting.profillingLevel = (int)ProfilingLevel.Level4;
        try
        {
            Assert.Equal(plain, Draw(0.5f, 0.5f));
            Assert.Equal(0, Allocated(Frame.Run));
            using (Profilings.Sample("outer", ProfilingLevel.Level1))
                Profilings.End("never begun", ProfilingLevel.Level1);
            Assert.Single(TakeErrors());
        }
        finally
        {
            Profilings.maxProfillingLevel = 0;
        }
    }
}
