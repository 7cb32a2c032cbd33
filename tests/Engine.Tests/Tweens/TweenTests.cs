using System.Numerics;

namespace Engine.Tests;

public sealed class TweenTests : EngineTest
{
    private float value = 2f;

    [Theory]
    [InlineData(Ease.Linear, 6f)]
    [InlineData(Ease.OutQuad, 8f)]
    [InlineData(Ease.InQuad, 4f)]
    [InlineData(Ease.OutBack, 10.7f)]
    public void A_tween_eases_from_the_current_value_and_hits_its_end_before_it_completes(Ease ease, float halfway)
    {
        var updates = new List<float>();
        var completedAt = new List<float>();
        Tweens.To(() => value, next => value = next, 10f, 0.2f).SetEase(ease)
            .OnUpdate(() => updates.Add(value)).OnComplete(() => completedAt.Add(value));
        RunFrames(15);
        Assert.Equal(halfway, updates[4], 0.01f);
        Assert.Equal([10f], completedAt);
    }

    [Fact]
    public void A_yoyo_returns_to_its_start_and_only_real_time_tweens_run_at_time_scale_zero()
    {
        var calls = 0;
        var tween = Tweens.Run((float next) => value = next, 1f, 0f, 0.1f).SetLoops(2, backAndForth: true).SetRealTime();
        Tweens.DelayedCall(0.05f, () => calls++);
        Time.Scale = 0f;
        RunFrames(5);
        Assert.Equal(0f, value, 0.01f);
        RunFrames(7);
        Assert.Equal((1f, false, 0), (value, tween.IsRunning, calls));
        Time.Scale = 1f;
        RunFrames(9);
        Assert.Equal(1, calls);

        // Nine loops take as long as nine times one, which ends between two frames.
        tween = Tweens.Run((float next) => value = next, 0f, 1f, 0.05f).SetLoops(9, backAndForth: true);
        RunFrames(24);
        Assert.Equal((1f, false), (value, tween.IsRunning));
    }

    [Fact]
    public void A_delay_of_days_ends_on_time()
    {
        var calls = 0;
        Tweens.DelayedCall(500_001f, () => calls++).SetRealTime();
        Clock.Advance(500_000 - 0.02);
        RunFrames(49);
        Assert.Equal(0, calls);
        RunFrames(4);
        Assert.Equal(1, calls);
    }

    [Fact]
    public void A_short_tween_is_seen_after_a_slow_frame_and_a_delay_keeps_its_time()
    {
        var values = new List<float>();
        var calls = 0;
        Tweens.Run((float next) => values.Add(next), 0f, 1f, 0.25f).SetEase(Ease.Linear);
        Tweens.DelayedCall(0.25f, () => calls++);
        Clock.Advance(0.3);
        Frame.Run();
        Assert.Equal(1, calls);
        Assert.InRange(Assert.Single(values), 0.1f, 0.5f);
        RunFrames(15);
        Assert.Equal(1f, values[^1]);
    }

    [Fact]
    public void Stopped_tweens_and_those_of_destroyed_or_freed_targets_never_complete()
    {
        var completed = 0;
        var kept = new GameObject("kept").Transform;
        var doomed = new GameObject("doomed").Transform;
        var freed = new GameObject("freed").Transform;
        var arrived = new GameObject("arrived").Transform;
        kept.TweenHeight(4f, 0.1f);
        freed.TweenHeight(4f, 0.1f).OnComplete(() => completed++);
        doomed.TweenScale(3f, 0.1f).OnComplete(() => completed++);
        arrived.TweenHeight(4f, 0.1f).OnUpdate(() =>
        {
            if (arrived.Position.Y == 4f)
                arrived.GameObject.Free();
        }).OnComplete(() => completed++);
        Tweens.DelayedCall(0.1f, () => completed++).Stop();
        Frame.Run();
        kept.Position += Vector3.UnitX;
        EngineObject.Destroy(doomed.GameObject);
        freed.GameObject.Free();
        RunFrames(9);
        Assert.Equal(new Vector3(1f, 4f, 0f), kept.Position);
        Assert.Equal((4f, 0), (arrived.Position.Y, completed));
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(-1, 0)]
    public void A_tween_may_complete_without_its_target_if_it_ends_at_all(int loops, int expected)
    {
        var (steps, completed) = (0, 0);
        var target = new GameObject("cell").Transform;
        var tween = Tweens.Run((float _) => steps++, 0f, 1f, 0.1f, target).SetOutlivesOwner().SetLoops(loops).OnUpdate(() => steps++).OnComplete(() => completed++);
        Frame.Run();
        target.GameObject.Free();
        RunFrames(9);
        Assert.Equal((2, expected, false), (steps, completed, tween.IsRunning));
    }
}
