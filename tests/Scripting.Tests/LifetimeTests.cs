namespace Scripting.Tests;

public sealed class LifetimeTests : ScriptTest
{
    public LifetimeTests() => State["c"] = new Counter(5);

    [Fact]
    public void A_million_callbacks_and_objects_do_not_leak()
    {
        Run("""
            Counter = Samples.Counter
            function round(times)
              for i = 1, times do
                c:Ask(function() return i end)
                if i % 10 == 0 then
                  local bound = Samples.Action_string(print, { i })
                  local other = Counter.New(i)
                  other.Changed = other.Changed + function(value) i = value end
                  other.Value = 1
                end
              end
            end
            """);
        var round = State.FindFunction("round")!;
        for (var i = 0; i < 100; i++)
        {
            round.Call(10_000);
            // Lua's tables keep the size of their fullest moment, which must not depend on when .NET happens to collect.
            GC.Collect();
            GC.WaitForPendingFinalizers();
            State.CollectReleased();
            State.SweepDeadObjects();
        }
        Settle();
        Assert.InRange(State.Objects.Count, 0, 20);
        Assert.InRange(State.Callbacks.Count, 0, 2);
        Assert.InRange((double)Run("return collectgarbage('count')")!, 0.0, 1000.0);
    }

    [Fact]
    public void Data_in_a_weak_table_lives_as_long_as_its_object()
    {
        var thing = new GameObject("thing");
        State["thing"] = thing;
        Run("""
            data = setmetatable({}, { __mode = "k" })
            data[thing], data[thing.Transform], data[Samples.Counter.New()] = "data", "more", "of nobody"
            thing = nil
            collectgarbage() collectgarbage()
            """);
        State["thing"] = thing;
        Assert.Equal("data more 2", Run("local count = 0 for _ in pairs(data) do count = count + 1 end return table.concat({ data[thing], data[thing.Transform], count }, ' ')"));
        EngineObject.DestroyNow(thing);
        Run("thing = nil");
        Settle();
        Assert.Equal(true, Run("return next(data) == nil"));
    }

    [Fact]
    public void What_scripts_keep_of_a_destroyed_object_never_becomes_another()
    {
        var thing = new GameObject("old");
        State["old"] = thing;
        EngineObject.DestroyNow(thing);
        State.SweepDeadObjects();
        State["new"] = new GameObject("new");
        Assert.Null(State["old"]);
    }

    /// <summary>A component holds a callback, the callback its function, the function the component: neither collector can break that cycle alone.</summary>
    [Fact]
    public void A_destroyed_component_breaks_the_cycle_through_its_callbacks()
    {
        var weak = MakeCycle();
        Settle();
        Assert.Null(weak.Target);
    }

    private WeakReference MakeCycle()
    {
        var thing = new GameObject("circle");
        var host = thing.AddComponent<CallbackHolder>();
        State["host"] = host;
        Run("local h = host h.Handler = function() return h end host = nil");
        Assert.NotNull(host.Handler);
        EngineObject.DestroyNow(thing);
        return new WeakReference(host);
    }

    [Fact]
    public void References_outlive_their_state_without_harm()
    {
        Run("function f() return 1 end c.Rule = function(n) return n end t = { 1 }");
        var function = State.FindFunction("f")!;
        var table = State.FindTable("t");
        var rule = ((Counter)State["c"]!).Rule!;
        State["thing"] = new GameObject("");
        Assert.Equal(4, rule(4));
        State.Dispose();
        State.Dispose();

        Assert.False(function.IsAlive);
        foreach (var use in (Action[])[function.Call, () => rule(4), () => table.Get<int>(1), () => State["x"] = 1, () => Run("")])
            Assert.Equal("state closed", Assert.Throws<StateClosedException>(use).Message);
        State.CollectReleased();
        State.SweepDeadObjects();
        function.Dispose();

        // A value of the closed state is nil in the next one.
        using var next = new ScriptState(State.Loader);
        next["old"] = table;
        Assert.Null(next["old"]);
        function = null;
        table = null;
        rule = null;
        Settle(next);
    }

    [Fact]
    public void Handlers_of_static_events_are_removed_with_their_state()
    {
        Run("Samples.Counter.AnyChanged = Samples.Counter.AnyChanged + function() calls = (calls or 0) + 1 end");
        _ = new Counter { Value = 1 };
        Assert.Equal(1.0, State["calls"]);
        State.Dispose();
        _ = new Counter { Value = 2 };
    }

    [Fact]
    public void A_state_that_a_script_closes_goes_when_the_script_has_returned()
    {
        State["close"] = (Action)State.Dispose;
        Assert.Equal("still here", Run("close() close() return 'still ' .. tostring(c and 'here')"));
        Assert.False(State.IsAlive);
    }

    [Fact]
    public void Finalisers_may_call_both_ways_while_the_state_closes()
    {
        var counter = (Counter)State["c"]!;
        Run("last = newproxy(true) getmetatable(last).__gc = function() c.Value = c:Ask(function() return 77 end) end");
        State.Dispose();
        Assert.Equal(77, counter.Value);
    }

    [Fact]
    public void A_hundred_states_in_a_row_do_not_leak()
    {
        var counter = new Counter();
        var before = 0L;
        for (var i = 0; i < 100; i++)
        {
            if (i == 20)
                before = Memory();
            using var state = new ScriptState(State.Loader);
            state.Bind();
            state.Start();
            state["c"] = counter;
            state.Run("c.Changed = c.Changed + function() end  data = {} for i = 1, 1000 do data[i] = Vector3.New(i) end");
            state.StepUpdate(0.1f, 0.1f);
            counter = new Counter();
        }
        Assert.InRange(Memory() - before, -1_000_000, 1_000_000);
    }

    [Fact]
    public void Enums_pass_both_ways_without_garbage()
    {
        const int calls = 1000;
        var run = (ScriptFunction)Run("""
            local function same(shade) return shade end
            return function(calls)
              for _ = 1, calls do c.Shade = c.Shade end
              c:Blend(calls, same)
            end
            """)!;
        run.Call(calls);
        var before = GC.GetAllocatedBytesForCurrentThread();
        run.Call(calls);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, calls);
    }

    [Fact]
    public void The_same_object_is_the_same_value_while_scripts_hold_it() => Assert.Equal(
        true, Run("local t = { [c.Names] = 1 } collectgarbage() return t[c.Names] == 1 and rawequal(c.Names, c.Names)"));

    [Fact]
    public void An_object_that_is_read_again_while_Lua_collects_it_stays_the_same()
    {
        Run("""
            (function()
              for i = 1, 3 do
                getmetatable(newproxy(true)).__gc = function() kept = kept or c.Names end
                local names = c.Names
              end
            end)()
            collectgarbage() collectgarbage()
            others = {}
            for i = 1, 10 do others[i] = Samples.Counter.New(i) end
            """);
        Assert.Equal("b", Run("return kept[1]"));
        // The collector advances with each object that is made: now and then it finalises the very one that is made anew.
        State["all"] = Enumerable.Range(0, 20_000).Select(static i => new Counter(i)).ToArray();
        Run("for _ = 1, 500000 do local i = math.random(0, 19999) assert(all[i].Value == i) end");
    }

    [Fact]
    public void A_handler_that_is_given_again_while_its_last_use_ends_can_be_removed()
    {
        Run("heard = 0 function hear() heard = heard + 1 end");
        Run("c.Changed = c.Changed + hear c.Changed = c.Changed - hear");
        GC.Collect();
        GC.WaitForPendingFinalizers();
        Run("c.Changed = c.Changed + hear");
        State.CollectReleased();
        Run("c.Changed = c.Changed - hear c.Value = 1");
        Assert.Equal(0.0, State["heard"]);
    }

    [Fact]
    public void Releasing_a_value_twice_leaves_those_of_others_alone()
    {
        Run("a, b, d = { 1 }, { 2 }, { 3 }");
        var first = State.FindTable("a");
        first.Dispose();
        first.Dispose();
        State.CollectReleased();
        var (second, third) = (State.FindTable("b"), State.FindTable("d"));
        Assert.Equal((2, 3), (second.Get<int>(1), third.Get<int>(1)));
    }

    private static long Memory()
    {
        GC.Collect();
        GC.WaitForPendingFinalizers();
        return GC.GetTotalMemory(true);
    }

    /// <summary>Lets both collectors finish: each has to see what the other released.</summary>
    private void Settle(ScriptState? state = null)
    {
        state ??= State;
        for (var i = 0; i < 4; i++)
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
            state.CollectReleased();
            for (var part = 0; part < 200; part++)
                state.SweepDeadObjects();
            state.Run("collectgarbage() collectgarbage()");
        }
    }
}
