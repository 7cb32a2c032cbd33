using SrpEngine;

namespace Runtime.Tests.Render.Visibility;

public sealed class QualityTests : RuntimeTest
{
    private readonly QelRenderPipelineAsset[] pipelines = [Pipeline(hasShadows: true), Pipeline(hasShadows: true), Pipeline(hasShadows: false)];

    public QualityTests() => QualityConfig.QualityLevel = 0;

    public override void Dispose()
    {
        GraphicsSettings.PipelineAsset = null;
        base.Dispose();
        QualityConfig.QualityLevel = 0;
    }

    [Fact]
    public void A_switch_installs_the_level_and_then_calls_a_snapshot_of_the_listeners()
    {
        Load();
        List<string> calls = [];
        CallbackChain<Action>.Link? last = null;
        QualityConfig.ListenQualityChanged(() =>
        {
            QualityConfig.UnlistenQualtiy(last);
            throw new InvalidOperationException();
        });
        last = QualityConfig.ListenQualityChanged(() => calls.Add($"{QualityConfig.QualityLevel} {QualitySettings.LodBias}"));
        QualityConfig.QualityLevel = 0;
        QualityConfig.QualityLevel = 1;
        QualityConfig.QualityLevel = 9;
        Assert.Equal(["1 11"], calls);
        Assert.Same(pipelines[1], SRPEngine.GetPipelineAsset());
        Assert.Equal(2, TakeErrors().Length);
    }

    [Fact]
    public void Image_effect_stages_follow_the_level_and_are_off_beyond_their_list()
    {
        Load();
        var effects = new GameObject().AddComponent<PostEffects>();
        var control = effects.GameObject.AddComponent<QualityControlPostEffects>();
        (control.bloomEnabledLevels, control.vignetteEnabledLevels) = ([true, true], [true]);

        QualityConfig.QualityLevel = 1;
        Assert.Equal((true, false, true), (effects.EnableBloom, effects.EnableVignette, effects.Enabled));
        QualityConfig.QualityLevel = 2;
        Assert.False(effects.Enabled);
    }

    [Fact]
    public void Shadow_switches_hold_across_levels_and_leave_no_trace_in_the_pipeline_assets()
    {
        static (bool, bool) ShadowsAt(int level)
        {
            QualityConfig.QualityLevel = level;
            var shadow = SRPEngine.GetPipelineAsset()!.shadow;
            return (shadow.isSupportShadow, shadow.useScreenShadow);
        }

        Load();
        Assert.Equal([(true, true), (false, false)], [ShadowsAt(0), ShadowsAt(2)]);
        QualityConfig.SetEnableShadow(false);
        Assert.Equal([(false, false), (false, false), (false, false)], [ShadowsAt(1), ShadowsAt(0), ShadowsAt(3)]);
        QualityConfig.SetEnableShadow(true);
        QualityConfig.SetEnableScreenShadow(false);
        Assert.Equal((true, false), ShadowsAt(3));

        QualityConfig.ClearInstance();
        Assert.Null(QualityConfig.Instance);
        Assert.Equal([true, true, false], pipelines.Select(static pipeline => pipeline.shadow.isSupportShadow));
    }

    [Fact]
    public void GPU_terrain_stays_off_across_levels_until_it_is_allowed_again()
    {
        Load();
        QualityConfig.SetIsUseGPUTerrain(false);
        QualityConfig.QualityLevel = 1;
        var terrain = pipelines[1].terrainSetting;
        Assert.False(terrain.patch.useGPUDriven || terrain.detail.useGPUDriven);
        QualityConfig.SetIsUseGPUTerrain(true);
        Assert.True(terrain.patch.useGPUDriven && terrain.detail.useGPUDriven);
        Assert.Equal(["SetIsUseGPUTerrain  False", "SetIsUseGPUTerrain  True"], TakeErrors());
    }

    [Fact]
    public void Controls_follow_the_level_or_the_one_they_are_pinned_to()
    {
        var (grass, light) = (new GameObject("grass"), new GameObject("light").AddComponent<Light>());
        var control = new GameObject("control").AddComponent<QualityControlActive>();
        control.controls = [default, new() { Target = grass, EnabledLevels = [true, true] }, new() { Target = light, EnabledLevels = [true, false, true] }];
        (Action Change, bool Grass, bool Light)[] steps =
        [
            (static () => QualityConfig.QualityLevel = 2, false, true),
            (() => control.SetOverrideLevel(1), true, false),
            (() => control.SetOverrideLevel(2), false, true),
            (static () => QualityConfig.QualityLevel = 0, false, true),
            (control.ResetOverrideLevel, true, true),
            (() => control.SetOverrideLevel(2), false, true),
            (control.GameObject.Free, true, true),
        ];
        foreach (var step in steps)
        {
            step.Change();
            Assert.Equal((step.Grass, step.Light), (grass.ActiveInHierarchy, light.Enabled));
        }
    }

    [Theory]
    [InlineData(1, 40, "+a +b", 100)]
    [InlineData(5, 60, "+a -a +b", 60)]
    [InlineData(1, 60, "+a -b", 60)]
    [InlineData(5, 100, "+a -b", 60)]
    public void A_payload_displaces_only_lower_priorities(int priority, int cost, string expectedCalls, int expectedPayload)
    {
        List<string> calls = [];
        var budget = new QualityBudget(100);
        Add(budget, calls, "a", 1, 60);
        Add(budget, calls, "b", priority, cost);
        Assert.Equal((expectedCalls, expectedPayload), (string.Join(' ', calls), budget.Payload));
    }

    [Fact]
    public void A_budget_disables_from_the_lowest_priority_and_enables_from_the_highest_until_one_doesnt_fit()
    {
        List<string> calls = [];
        var budget = new QualityBudget(100);
        Add(budget, calls, "a", 2, 30);
        var second = Add(budget, calls, "b", 2, 30);
        Add(budget, calls, "c", 1, 5);
        budget.AddPayload(3, 20, static () => throw new InvalidOperationException("broken"), null);
        Assert.Equal(["broken"], TakeErrors());
        calls.Clear();

        budget.SetBudget(20);
        budget.SetBudget(60);
        Assert.Equal(("-c -a -b +a", 50), (string.Join(' ', calls), budget.Payload));
        budget.RemovePayload(second);
        budget.RemovePayload(second);
        budget.SetBudget(60);
        Assert.Equal(("+c", 55), (calls[^1], budget.Payload));
    }

    [Fact]
    public void A_payload_that_asks_for_the_budget_back_when_it_is_disabled_gets_it_once()
    {
        List<string> calls = [];
        var budget = new QualityBudget(100);
        budget.AddPayload(1, 60, () => calls.Add("+"), () =>
        {
            calls.Add("-");
            Assert.InRange(calls.Count, 0, 10);
            budget.SetBudget(100);
        });
        budget.SetBudget(50);
        Assert.Equal(["+", "-", "+"], calls);
        Assert.Equal((100, 60), (budget.Budget, budget.Payload));
    }

    [Theory]
    [InlineData(1 / 30.0, 30)]
    [InlineData(0.5, 10)]
    public void The_sampler_reports_the_frame_rate_each_period_and_clamps_hitches(double frameTime, int expected)
    {
        Time.Clock = new FixedStepClock(frameTime);
        List<int> rates = [];
        Frame.Run();
        var sampler = new GameObject("sampler").AddComponent<FPSSampler>();
        sampler.SamplePeriod = 1f;
        sampler.FPSEvent += rates.Add;
        for (var frame = 0; frame < 2.5f * expected; frame++)
            Frame.Run();
        Assert.Equal([expected, expected], rates);
    }

    private static QualityBudget.PayloadHandle Add(QualityBudget budget, List<string> calls, string name, int priority, int cost) =>
        budget.AddPayload(priority, cost, () => calls.Add("+" + name), () => calls.Add("-" + name));

    private static QelRenderPipelineAsset Pipeline(bool hasShadows)
    {
        var pipeline = DataAsset.Create<QelRenderPipelineAsset>();
        pipeline.shadow.isSupportShadow = hasShadows;
        return pipeline;
    }

    /// <summary>Puts four levels in use, of which the last shares the first one's pipeline asset.</summary>
    private void Load() => EngineObject.Instantiate(new QualityConfig
    {
        levels = [.. Enumerable.Range(0, 4).Select(level => new QualityLevel { renderPipeline = pipelines[level % 3], lodBias = 10 + level })],
    });
}
