using System.Runtime.CompilerServices;
using SrpEngine;

namespace Runtime.Tests.Core;

public sealed class SchedulerTests : EngineTest
{
    private readonly List<string> steps = [];

    public SchedulerTests() => _ = Scheduler.Instance;

    private Action Note(string step) => () => steps.Add(step);

    [Fact]
    public void Runs_listeners_then_posted_then_next_frame_then_due_tasks()
    {
        Scheduler.Delay(Note("late"), 0.03f);
        Scheduler.Delay(Note("soon"), 0.01f);
        Scheduler.Delay(Note("next"));
        var worker = new Thread(() => Scheduler.PostTask(Note("posted")));
        worker.Start();
        worker.Join();
        Scheduler.AddFrameListener(() =>
        {
            steps.Add("listener");
            Scheduler.Delay(Note("by listener"));
        });
        Frame.Run();
        Assert.Equal(["listener", "posted", "next", "by listener", "soon"], steps);
        steps.Clear();
        Frame.Run();
        Assert.Equal(["listener", "by listener", "late"], steps);
    }

    [Fact]
    public void A_task_that_delays_itself_runs_once_a_frame()
    {
        var runs = 0;
        void Again()
        {
            runs++;
            Scheduler.Delay(Again, 0f);
            Scheduler.PostTask(Note("posted"));
        }
        Scheduler.Delay(Again);
        Frame.Run();
        Assert.Equal(1, runs);
        Assert.Empty(steps);
        Frame.Run();
        Assert.Equal(2, runs);
        Assert.Equal(["posted"], steps);
    }

    [Fact]
    public void A_failure_is_logged_and_ends_only_that_listener_or_task()
    {
        var failing = Scheduler.AddFrameListener(() => throw new InvalidOperationException("listener"));
        Scheduler.AddFrameListener(Note("listener"));
        Scheduler.Delay(() => throw new InvalidOperationException("task"));
        Scheduler.Delay(Note("task"));
        Frame.Run();
        Assert.Equal(["listener", "task"], steps);
        Assert.Equal(2, TakeErrors().Length);
        Frame.Run();
        Assert.Equal(3, steps.Count);
        Scheduler.RemoveFrameListener(failing);
    }

    [Fact]
    public void A_listener_can_remove_itself_and_the_next_ones()
    {
        CallbackChain<Action>.Link? own = null, second = null, third = null;
        own = Scheduler.AddFrameListener(() =>
        {
            steps.Add("first");
            Scheduler.RemoveFrameListener(own!);
            Scheduler.RemoveFrameListener(second!);
            Scheduler.RemoveFrameListener(third!);
        });
        second = Scheduler.AddFrameListener(Note("second"));
        third = Scheduler.AddFrameListener(Note("third"));
        Scheduler.AddFrameListener(Note("fourth"));
        Frame.Run();
        Frame.Run();
        Assert.Equal(["first", "fourth", "fourth"], steps);
    }

    [Fact]
    public void The_handle_of_a_removed_listener_keeps_no_later_ones_alive()
    {
        var first = AddEnding();
        var later = AddUnheld();
        Frame.Run();
        GC.Collect();
        Assert.False(later.IsAlive);
        GC.KeepAlive(first);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference AddUnheld() => new(AddEnding());

    private static CallbackChain<Action>.Link AddEnding()
    {
        CallbackChain<Action>.Link? own = null;
        return own = Scheduler.AddFrameListener(() => Scheduler.RemoveFrameListener(own!));
    }

    [Fact]
    public void A_chain_that_is_never_called_lets_go_of_what_has_ended()
    {
        var chain = new CallbackChain<Action>();
        var kept = chain.Add(Note("kept"), Lifetime.Game);
        var ended = new List<CallbackChain<Action>.Link>();
        for (var i = 0; i < 1000; i++)
        {
            var owner = new GameObject("Owner");
            ended.Add(chain.Add(Note("ended"), owner));
            EngineObject.DestroyNow(owner);
        }
        Assert.InRange(ended.Count(static link => link.Callback is not null), 0, 100);
        Assert.True(kept.IsActive);
    }

    [Fact]
    public void Clear_ends_the_running_pass()
    {
        Scheduler.Delay(Scheduler.Clear);
        Scheduler.Delay(Note("never"));
        Frame.Run();
        Frame.Run();
        Assert.Empty(steps);
    }

    [Fact]
    public void What_a_manager_has_begun_ends_with_its_game()
    {
        steps.Clear();
        for (var game = 0; game < 3; game++)
        {
            _ = new Manager(steps);
            GameSession.End();
        }
        _ = new Manager(steps);
        _ = new ProgramManager(steps);
        GameSession.End();
        _ = new Manager(steps);
        Frame.Run();
        Frame.Run();
        Assert.Equal(["program", "game", "game later", "program", "game"], steps);
    }

    private sealed class Manager
    {
        public Manager(List<string> steps)
        {
            Scheduler.AddFrameListener(() => steps.Add("game"));
            Scheduler.Delay(() => steps.Add("game later"));
        }
    }

    private sealed class ProgramManager
    {
        public ProgramManager(List<string> steps) => Scheduler.AddFrameListener(() => steps.Add("program"), Lifetime.Program);
    }

    [Fact]
    public void Survives_the_loading_of_scenes_and_is_recreated_after_its_destruction()
    {
        var first = Scheduler.Instance;
        Assert.Same(Scenes.Kept, first.GameObject.Scene);
        Scheduler.Delay(Note("lost with it"));
        EngineObject.DestroyNow(first.GameObject);
        Assert.NotSame(first, Scheduler.Instance);
        Frame.Run();
        Assert.Empty(steps);
    }

    [Fact]
    public void The_render_engines_scheduler_keeps_failing_listeners_and_begins_anew_with_it()
    {
        SRPEngine.StartUpEngine();
        SRPEngine.CheckRuntimeInstance();
        var scheduler = SRPScheduler.Instance;
        var handle = scheduler.AddFrameListener(() => throw new InvalidOperationException("again"));
        Frame.Run();
        Frame.Run();
        Assert.Equal(2, TakeErrors().Length);
        SRPEngine.DisposeEngine();
        Assert.False(handle.IsActive);
        scheduler.RemoveFrameListener(handle);
        scheduler.PostTask(Note("posted"));
        Frame.Run();
        Assert.Empty(steps);
        SRPEngine.StartUpEngine();
        Frame.Run();
        Assert.Equal(["posted"], steps);
        SRPEngine.DisposeEngine();
    }
}
