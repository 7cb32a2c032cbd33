namespace Runtime.Tests.Core;

public sealed class TimerTests : RuntimeTest
{
    private int runs;

    [Fact]
    public void A_delayed_task_runs_once_whatever_it_throws()
    {
        DelayTimer.Delay(0.05f, () =>
        {
            runs++;
            throw new InvalidOperationException("late");
        });
        DelayTimer.Delay(0.05f, () => runs += 100).Dispose();
        RunSeconds(0.04f);
        Assert.Equal(0, runs);
        RunSeconds(0.1f);
        Assert.Equal(1, runs);
        Assert.Single(TakeErrors());
    }

    [Fact]
    public void A_repeated_task_runs_once_a_frame_at_most_and_can_be_paused()
    {
        var timer = RepeatedTimer.Repeat(0.01f, 0.1f, () => runs++);
        Frame.Run();
        Assert.Equal(1, runs);
        Clock.Advance(0.3);
        Frame.Run();
        Assert.Equal(2, runs);
        Assert.Equal(timer.RepeatTime, timer.LeftTime);
        timer.Speed = 0f;
        RunSeconds(1f);
        Assert.Equal(2, runs);
        timer.Dispose();
        timer.Speed = 1f;
        RunSeconds(1f);
        Assert.Equal(2, runs);
    }

    [Fact]
    public void A_timer_of_days_counts_short_frames()
    {
        var timer = RepeatedTimer.Repeat(500_000f, () => runs++);
        RunSeconds(2f);
        Assert.Equal(499_998f, timer.LeftTime, 0.05f);
    }
}
