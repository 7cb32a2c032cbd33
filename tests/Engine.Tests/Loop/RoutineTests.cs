using System.Collections;

namespace Engine.Tests;

public sealed class RoutineTests : EngineTest
{
    private readonly List<string> steps = [];
    private readonly Recorder host;

    public RoutineTests() => host = new GameObject("host").AddComponent<Recorder>();

    [Fact]
    public void Runs_at_once_up_to_its_first_wait_and_then_by_frames()
    {
        IEnumerator Count()
        {
            steps.Add("now");
            yield return null;
            steps.Add("next");
            yield return new WaitSeconds(0.05f);
            steps.Add("later");
        }
        // Slow motion has set game time back behind real time.
        Time.Scale = 0.5f;
        RunFrames(5);
        Time.Scale = 1f;
        var routine = host.StartRoutine(Count());
        Assert.Equal(["now"], steps);
        Frame.Run();
        Assert.Equal(["now", "next"], steps);
        for (var i = 0; i < 4; i++)
            Frame.Run();
        Assert.Equal(["now", "next", "later"], steps);
        Assert.True(routine.IsDone);
    }

    [Theory]
    [InlineData(1f)]
    [InlineData(8f)]
    public void Physics_keeps_up_with_game_time_in_fast_forward(float scale)
    {
        var steps = 0;
        IEnumerator Count()
        {
            for (; ; steps++)
                yield return new WaitForPhysicsStep();
        }
        host.StartRoutine(Count());
        Time.Scale = scale;
        var start = Time.Now;
        RunFrames(60);
        Assert.Equal((Time.Now - start) / Time.PhysicsStep, steps, 2.0);
    }

    [Fact]
    public void Waits_for_another_routine_and_its_finally_runs_when_the_object_is_deactivated()
    {
        IEnumerator Inner()
        {
            yield return null;
            steps.Add("inner");
        }
        IEnumerator Outer()
        {
            try
            {
                yield return host.StartRoutine(Inner());
                steps.Add("outer");
                yield return new WaitSeconds(100);
            }
            finally
            {
                steps.Add("closed");
            }
        }
        host.StartRoutine(Outer());
        Frame.Run();
        Frame.Run();
        Assert.Equal(["inner", "outer"], steps);
        host.Enabled = false;
        Frame.Run();
        Assert.Equal(["inner", "outer"], steps);
        host.GameObject.SetActive(false);
        Assert.Equal(["inner", "outer", "closed"], steps);
    }

    [Fact]
    public void A_failure_ends_the_routine_and_never_reaches_the_caller()
    {
        IEnumerator Fail()
        {
            throw new InvalidOperationException("first step");
#pragma warning disable CS0162
            yield return null;
#pragma warning restore CS0162
        }
        Assert.True(host.StartRoutine(Fail()).IsDone);
        Assert.Equal(["InvalidOperationException: first step"], TakeErrors());
    }

    [Theory]
    [InlineData("disable")]
    [InlineData("destroy")]
    public void No_routine_starts_on_a_component_being_destroyed(string when)
    {
        IEnumerator Forever()
        {
            while (true)
            {
                steps.Add("on");
                yield return null;
            }
        }
        host.Act = (call, self) =>
        {
            if (call == when)
                self.StartRoutine(Forever());
        };
        EngineObject.Destroy(host);
        Frame.Run();
        Frame.Run();
        Assert.Single(TakeErrors());
        Assert.Empty(steps);
    }

    [Fact]
    public void Can_stop_itself_while_it_runs()
    {
        Routine? routine = null;
        IEnumerator Stopping()
        {
            yield return null;
            routine!.Stop();
            steps.Add("last");
            yield return null;
            steps.Add("never");
        }
        routine = host.StartRoutine(Stopping());
        Frame.Run();
        Frame.Run();
        Assert.Equal(["last"], steps);
    }

    [Fact]
    public void After_a_long_frame_the_game_goes_on_where_it_was()
    {
        Clock.Advance(5.0);
        Frame.Run();
        Assert.Equal(1f / 3f, Time.DeltaTime);
    }
}
