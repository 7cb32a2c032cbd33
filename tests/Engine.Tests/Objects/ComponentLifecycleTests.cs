using System.Runtime.CompilerServices;

namespace Engine.Tests;

public sealed class ComponentLifecycleTests : EngineTest
{
    public ComponentLifecycleTests() => Recorder.Take();

    [Fact]
    public void Callbacks_come_in_their_fixed_order()
    {
        var thing = new GameObject("");
        thing.AddComponent<Recorder>();
        Assert.Equal("create enable", Recorder.Take());
        Frame.Run();
        Assert.Equal("start step frame late", Recorder.Take());
        thing.SetActive(false);
        thing.SetActive(true);
        Assert.Equal("disable enable", Recorder.Take());
        EngineObject.Destroy(thing);
        Assert.False(thing == null);
        Frame.Run();
        Assert.Equal("step frame late disable destroy", Recorder.Take());
        Assert.True(thing == null);
    }

    [Fact]
    public void An_inactive_object_creates_its_components_when_it_is_first_active()
    {
        var parent = new GameObject("");
        parent.SetActive(false);
        var child = new GameObject("");
        child.Transform.SetParent(parent.Transform);
        var recorder = child.AddComponent<Recorder>();
        recorder.Enabled = false;
        Frame.Run();
        Assert.Equal("", Recorder.Take());
        parent.SetActive(true);
        Assert.Equal("create", Recorder.Take());
        recorder.Enabled = true;
        Assert.Equal("enable", Recorder.Take());
        Assert.True(recorder.IsActiveAndEnabled);
    }

    [Fact]
    public void A_callback_that_throws_ends_only_itself()
    {
        var faulty = new GameObject("a").AddComponent<Recorder>();
        faulty.Act = static (call, _) =>
        {
            if (call == "frame")
                throw new InvalidOperationException("broken");
        };
        new GameObject("b").AddComponent<Recorder>();
        Recorder.Take();
        Frame.Run();
        Assert.Equal("a.start b.start a.step b.step a.frame b.frame a.late b.late", Recorder.Take());
        Frame.Run();
        Assert.Contains("a.frame", Recorder.Take());
        Assert.Equal(["InvalidOperationException: broken", "InvalidOperationException: broken"], TakeErrors());
    }

    [Theory]
    [InlineData("create")]
    [InlineData("enable")]
    [InlineData("start")]
    [InlineData("frame")]
    [InlineData("disable")]
    [InlineData("destroy")]
    public void An_object_may_destroy_itself_at_once_in_any_callback(string when)
    {
        var thing = new GameObject("");
        thing.SetActive(false);
        thing.AddComponent<Recorder>().Act = (call, self) =>
        {
            if (call == when)
                EngineObject.DestroyNow(self.GameObject);
        };
        new GameObject("other").AddComponent<Recorder>();
        thing.SetActive(true);
        Frame.Run();
        if (thing != null)
            EngineObject.Destroy(thing);
        Frame.Run();
        var calls = Recorder.Take();
        Assert.True(thing == null);
        Assert.Equal(1, Count(calls, " destroy") + (calls.StartsWith("destroy") ? 1 : 0));
        Assert.True(Count(" " + calls, " enable") == Count(" " + calls, " disable"), calls);
        Assert.Equal(2, Count(calls, "other.frame"));
    }

    [Fact]
    public void An_object_being_destroyed_is_destroyed_once_and_rejects_additions()
    {
        var thing = new GameObject("");
        var recorder = thing.AddComponent<Recorder>();
        recorder.Act = (call, self) =>
        {
            if (call != "destroy")
                return;
            EngineObject.DestroyNow(self.GameObject);
            new GameObject("").Transform.SetParent(thing.Transform);
            self.GameObject.AddComponent<Recorder>();
        };
        Recorder.Take();
        EngineObject.Destroy(recorder);
        Frame.Run();
        Assert.Equal("disable destroy", Recorder.Take());
        Assert.Single(TakeErrors());
        Frame.Run();
        Assert.Equal("", Recorder.Take());
    }

    [Fact]
    public void Components_added_and_removed_during_a_frame_take_part_from_the_next_phase_on()
    {
        var first = new GameObject("a").AddComponent<Recorder>();
        first.Act = (call, self) =>
        {
            if (call != "frame")
                return;
            self.Act = null;
            new GameObject("b").AddComponent<Recorder>();
            EngineObject.DestroyNow(self);
        };
        Frame.Run();
        Assert.Equal("a.create a.enable a.start a.step a.frame b.create b.enable a.disable a.destroy b.start b.late", Recorder.Take());
    }

    [Fact]
    public void A_component_disabled_and_enabled_within_a_frame_is_called_once()
    {
        var recorder = new GameObject("").AddComponent<Recorder>();
        Frame.Run();
        Recorder.Take();
        recorder.Enabled = false;
        recorder.Enabled = true;
        Frame.Run();
        Assert.Equal("disable enable step frame late", Recorder.Take());
    }

    [Fact]
    public void A_component_that_destroys_its_object_on_creation_is_never_enabled()
    {
        var thing = new GameObject("");
        thing.SetActive(false);
        thing.AddComponent<Recorder>().Act = static (call, self) =>
        {
            if (call == "create")
                EngineObject.Destroy(self.GameObject);
        };
        thing.SetActive(true);
        Frame.Run();
        Assert.Equal("create destroy", Recorder.Take());
    }

    [Fact]
    public void A_component_destroyed_before_its_first_frame_gets_no_start()
    {
        var thing = new GameObject("");
        thing.AddComponent<Recorder>();
        EngineObject.Destroy(thing);
        Frame.Run();
        Assert.Equal("create enable disable destroy", Recorder.Take());
    }

    [CallbackOrder(-5)]
    private sealed class Early : Recorder;

    [Fact]
    public void Order_numbers_come_before_the_order_of_creation()
    {
        new GameObject("late").AddComponent<Recorder>();
        new GameObject("early").AddComponent<Early>();
        Recorder.Take();
        Frame.Run();
        Assert.Equal("early.start late.start early.step late.step early.frame late.frame early.late late.late", Recorder.Take());
    }

    private sealed class Listener : Behaviour
    {
        protected override void OnFocusChanged(bool focused) => Recorder.Calls.Add($"{Name}.focus");
    }

    [Fact]
    public void Destroyed_listeners_of_rare_callbacks_do_not_leak()
    {
        var first = ComeAndGo();
        Frame.Run();
        GC.Collect();
        Assert.Null(first.Target);
        new GameObject("stays").AddComponent<Listener>();
        ComeAndGo();
        Application.SetFocus(!Application.HasFocus);
        Application.SetFocus(!Application.HasFocus);
        Assert.Equal("stays.focus stays.focus", Recorder.Take());

        [MethodImpl(MethodImplOptions.NoInlining)]
        static WeakReference ComeAndGo()
        {
            var listener = new GameObject("gone").AddComponent<Listener>();
            EngineObject.DestroyNow(listener.GameObject);
            return new WeakReference(listener);
        }
    }

    private static int Count(string text, string part) => text.Split(part).Length - 1;
}
