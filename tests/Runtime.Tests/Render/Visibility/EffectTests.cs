using System.Numerics;
using SrpEngine;
using SrpEngine.Modules;

namespace Runtime.Tests.Render.Visibility;

public sealed class EffectTests : VisibilityTest
{
    private ModulesSetting.EffectSetting Setting => Modules.effect;

    [Theory]
    [InlineData(SRPQualityLevel.Perfect, false, "++++")]
    [InlineData(SRPQualityLevel.Good, false, "+++x")]
    [InlineData(SRPQualityLevel.Normal, false, "++xx")]
    [InlineData(SRPQualityLevel.Low, false, "+xxx")]
    [InlineData(SRPQualityLevel.Low, true, "++++")]
    public void The_quality_level_stops_limited_renderers_also_after_the_effect_was_shown_in_the_UI(SRPQualityLevel level, bool useHigh, string expected)
    {
        var effect = EffectAt(5);
        effect.DisableOptimizeInUI();
        effect.ResumeOptimizeInUI();
        var pinned = EffectAt(5);
        pinned.SetOverrideQualityLevel((int)SRPQualityLevel.Perfect);
        (Pipeline.quality.qualityLevel, Pipeline.quality.useHighQualityLevel) = (level, useHigh);
        var later = EffectAt(5);
        RunFrames(1);
        Assert.Equal((expected, expected, "++++"), (States(effect), States(later), States(pinned)));
    }

    [Theory]
    [InlineData("distance", 20, "++++")]
    [InlineData("distance", 21, "----")]
    [InlineData("screen size", 9, "++++")]
    [InlineData("screen size", 30, "--++")]     // relative heights 0.03, 0.06, 0.17, 0.32
    [InlineData("average size", 29, "++++")]
    [InlineData("average size", 33, "-+++")]    // the average is 5
    [InlineData("average size", 90, "--++")]
    [InlineData("quality LOD", 15, "++++")]
    [InlineData("quality LOD", 16, "++--")]
    public void Each_test_pauses_what_it_hides_until_it_is_overridden_or_switched_off(string test, float distance, string expected)
    {
        Setting.cullingDistances = [new() { assetMask = 4, distance = 1 }, new() { distance = 20 }];
        Setting.cullings = [new() { cullingNear = 10, screenSizeCulling = 0.1f }];
        Setting.qualityLods = [new() { distance = 15, QualityLevel = SRPQualityLevel.Normal }];
        var effect = EffectAt(distance);
        SwitchOn(test);
        Assert.Equal(expected, States(effect));
        Assert.Equal(0, Allocated(Frame.Run));

        effect.DisableOptimizeInUI();
        RunFrames();
        Assert.Equal("++++", States(effect));
        effect.ResumeOptimizeInUI();
        Assert.Equal(expected, States(effect));
        SwitchOn("nothing");
        Assert.Equal("++++", States(effect));
    }

    [Fact]
    public void Boxes_follow_a_moving_effect_whose_list_has_a_gap()
    {
        Setting.cullings = [new() { cullingNear = 10, screenSizeCulling = 0.1f }];
        var effect = EffectAt(500);
        effect.cullingRendererList.Insert(0, default);
        SwitchOn("screen size");
        Assert.Equal("----", States(effect));
        effect.Transform.Position = new Vector3(0, 0, 25);
        RunFrames();
        Assert.Equal("--++", States(effect));
    }

    [Fact]
    public void Forcing_off_goes_by_category_and_ends_also_for_an_effect_that_was_inactive_then()
    {
        var (plain, scenery) = (EffectAt(5), EffectAt(5, AssetMaskFlag.Scene));
        Effects.Instance.SetForceRendereringOff(true, AssetMaskFlag.Scene);
        Assert.Equal(("++++", "xxxx"), (States(plain), States(scenery)));
        scenery.GameObject.SetActive(false);
        Effects.Instance.SetForceRendereringOff(false, AssetMaskFlag.Scene);
        scenery.GameObject.SetActive(true);
        Assert.Equal("++++", States(scenery));
    }

    [Theory]
    [InlineData(ParticleCullingMode.Automatic, true)]
    [InlineData(ParticleCullingMode.Automatic, false)]
    [InlineData(ParticleCullingMode.Pause, false)]
    [InlineData(ParticleCullingMode.AlwaysSimulate, true)]
    [InlineData(ParticleCullingMode.AlwaysSimulate, false)]
    public void Fires_return_as_scripts_have_left_them(ParticleCullingMode mode, bool loops)
    {
        var effect = EffectAt(5);
        var fires = effect.GetComponentsInChildren<ParticleSystem>();
        foreach (var fire in fires)
            (fire.CullingMode, fire.Loop, fire.Duration) = (mode, loops, 60f);
        fires[0].Stop();
        Setting.cullingDistances = [new() { distance = 20 }];
        Action<bool>[] hidings =
        [
            isHidden => Effects.Instance.SetForceRendereringOff(isHidden, AssetMaskFlag.Default),
            isHidden => effect.Transform.Position = new Vector3(0, 0, isHidden ? 50 : 0),
        ];
        SwitchOn("distance");
        for (var round = 0; round < hidings.Length; round++)
        {
            hidings[round](true);
            RunFrames();
            Assert.All(fires, static fire => Assert.True(fire.GetComponent<Renderer>()!.ForceRenderingOff));
            fires[round + 1].Stop();
            hidings[round](false);
            RunFrames();
            Assert.Equal(fires.Select((_, i) => i > round + 1), fires.Select(static fire => fire.IsEmitting && !fire.IsPaused));
            Assert.All(fires, static fire => Assert.False(fire.GetComponent<Renderer>()!.ForceRenderingOff));
        }
    }

    [Fact]
    public void A_disabled_effect_hides_nothing_and_hides_it_again_when_it_returns()
    {
        Setting.cullingDistances = [new() { distance = 20 }];
        var effect = EffectAt(50);
        SwitchOn("distance");
        effect.Enabled = false;
        RunFrames();
        Assert.Equal("++++", States(effect));
        effect.Enabled = true;
        Assert.Equal("----", States(effect));
        effect.assetMask = AssetMaskFlag.UI;
        effect.Register();
        RunFrames();
        Assert.Equal("++++", States(effect));
        EngineObject.DestroyNow(effect);
    }

    [Fact]
    public void What_a_script_takes_off_the_list_shows_again()
    {
        Setting.cullingDistances = [new() { distance = 20 }];
        var effect = EffectAt(50);
        SwitchOn("distance");
        var renderers = effect.cullingRendererList.ConvertAll(static item => item.renderer!);
        effect.cullingRendererList.RemoveAt(1);
        RunFrames();
        Assert.Equal([true, false, true, true], renderers.Select(static renderer => renderer.ForceRenderingOff));
    }

    [Fact]
    public void A_pooled_effect_that_a_window_has_shown_is_culled_in_its_next_use()
    {
        Setting.cullingDistances = [new() { distance = 20 }];
        var effect = EffectAt(50);
        SwitchOn("distance");
        effect.DisableOptimizeInUI();
        effect.GameObject.Free();
        Assert.All(effect.cullingRendererList, static item => Assert.True(item.renderer!.ForceRenderingOff));
    }

    [Fact]
    public void Instances_of_one_prefab_share_a_sorting_offset()
    {
        Setting.useOrder = true;
        SRPEffect[] effects = [EffectAt(5, name: "a"), EffectAt(5, name: "b"), EffectAt(5, name: "a"), EffectAt(5, AssetMaskFlag.UI, "d"), EffectAt(5, name: "c")];
        Assert.Equal([0, 4, 0, 0, 12], effects.Select(static effect => effect.cullingRendererList[0].renderer!.SortingOrder));
    }

    [Fact]
    public void Soft_particles_ask_for_a_depth_texture_while_they_are_enabled()
    {
        var context = new PipelineContext(Pipeline);
        var effect = EffectAt(5, AssetMaskFlag.SoftParticle);
        Assert.Equal(AttributeFlag.DepthMap, Effects.Instance.GetAttributeFlag(context));
        effect.assetMask = AssetMaskFlag.Default;
        EngineObject.DestroyNow(effect.GameObject);
        Assert.Equal(AttributeFlag.None, Effects.Instance.GetAttributeFlag(context));
    }

    /// <summary>Four looping systems, each larger than the one before and reserved for a better quality level.</summary>
    private static SRPEffect EffectAt(float distance, AssetMaskFlag mask = AssetMaskFlag.Default, string name = "effect")
    {
        var root = new GameObject(name);
        root.SetActive(false);
        var effect = root.AddComponent<SRPEffect>();
        (effect.assetMask, effect.prefabName) = (mask, name);
        foreach (var (size, layers) in ((float, uint)[])[(1, 1), (2, 128), (6, 64), (11, 32)])
        {
            var part = new GameObject("part");
            part.Transform.Parent = root.Transform;
            part.AddComponent<ParticleSystem>().StartSpeed = 0f;
            var renderer = part.GetOrAddComponent<ParticleSystemRenderer>();
            renderer.RenderingLayerMask = layers;
            effect.cullingRendererList.Add(new() { renderer = renderer, size = size });
        }
        root.Transform.Position = new Vector3(0, 0, distance - 5);
        root.SetActive(true);
        return effect;
    }

    /// <summary>A character for each renderer: + shown and emitting, - hidden and paused, x hidden and stopped.</summary>
    private static string States(SRPEffect effect) => string.Concat(effect.GetComponentsInChildren<ParticleSystem>().Select(static system =>
        (system.GetComponent<Renderer>()!.ForceRenderingOff, system.IsPaused, system.IsEmitting) switch
        {
            (false, false, true) => '+',
            (true, true, _) => '-',
            (true, false, false) => 'x',
            _ => '?',
        }));

    private void SwitchOn(string test)
    {
        Setting.useDistanceCulling = test == "distance";
        Setting.useCulling = test == "screen size";
        Setting.useAvageSizeCulling = test == "average size";
        Setting.useQualityLod = test == "quality LOD";
        Pipeline.MarkDirty();
        RunFrames();
    }
}
