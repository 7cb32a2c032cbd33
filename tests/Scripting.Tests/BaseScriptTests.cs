using System.Numerics;
using System.Text;
using System.Text.RegularExpressions;

namespace Scripting.Tests;

public sealed class BaseScriptTests : ScriptTest
{
    public BaseScriptTests()
    {
        State.Start();
        Run("log = '' function note(text) log = log .. text .. ' ' end");
    }

    private string TakeLog()
    {
        var log = ((string)State["log"]!).TrimEnd();
        State["log"] = "";
        return log;
    }

    [Fact]
    public void Random_numbers_differ_from_start_to_start_and_follow_the_programs_seed()
    {
        Assert.Equal(StartAndDraw(seed: 1), StartAndDraw(seed: 1));
        Assert.NotEqual(StartAndDraw(seed: 1), StartAndDraw(seed: 2));

        object? StartAndDraw(int seed)
        {
            RandomNumbers.Seed(seed);
            using var state = new ScriptState(new TextLoader(Files));
            state.Bind();
            state.Start();
            return state.Run("return math.random()", "=test");
        }
    }

    [Fact]
    public void Beats_call_their_functions_in_order_and_survive_what_these_do()
    {
        Run("""
            local extra = function() note("extra") end
            local me = { name = "self" }
            UpdateBeat:Add(function() note("first") end)
            UpdateBeat:Add(function(owner) note(owner.name) UpdateBeat:Remove(extra) UpdateBeat:Add(extra) end, me)
            UpdateBeat:Add(function() error("broken") end)
            UpdateBeat:Add(extra)
            UpdateBeat:Add(function() note(Time.DeltaTime * 4) end)
            LateUpdateBeat:Add(function() note("late") end)
            FixedUpdateBeat:Add(function() note("fixed") end)
            """);
        State.StepUpdate(0.25f, 0.5f);
        Assert.Equal("first self 1", TakeLog());
        State.StepUpdate(0.25f, 0.5f);
        State.StepLateUpdate();
        State.StepFixedUpdate(0.02f);
        Assert.Equal("first self 1 late fixed", TakeLog());
        Assert.Equal(2, TakeErrors().Count(error => error.StartsWith("test:5: broken\nstack traceback:", StringComparison.Ordinal)));
    }

    [Fact]
    public void A_function_that_several_objects_share_is_removed_for_one_of_them()
    {
        Run("""
            local function step(owner) note(owner.name) end
            local a, b = { name = "a" }, { name = "b" }
            UpdateBeat:Add(step, a)
            UpdateBeat:Add(step, b)
            UpdateBeat:Remove(step, b)
            """);
        State.StepUpdate(0.1f, 0.1f);
        Assert.Equal("a", TakeLog());
    }

    [Fact]
    public void A_beat_that_runs_inside_itself_passes_over_none_of_its_functions()
    {
        Run("""
            local fired = require("base.beat").New()
            local function once() fired:Remove(once) fired:Run() end
            fired:Add(once)
            fired:Add(function() note("a") end)
            fired:Add(function() note("b") end)
            fired:Run()
            """);
        Assert.Equal("a b a b", TakeLog());
    }

    [Fact]
    public void A_steady_beat_does_not_allocate()
    {
        State["thing"] = new GameObject("thing");
        Run("UpdateBeat:Add(function() if thing.Name == 'thing' then thing.Layer = thing.Transform.ChildCount end end)");
        Assert.Equal(0, Allocated(() =>
        {
            State.StepUpdate(0.1f, 0.1f);
            State.CollectReleased();
            State.StepLateUpdate();
            State.SweepDeadObjects();
        }));
    }

    [Fact]
    public void Coroutines_wait_for_the_game()
    {
        var host = new GameObject("host").AddComponent<CallbackHolder>();
        State.WaitHost = host;
        Run("""
            Wait.Run(function()
              note("start")
              Wait.Frame() note("frame")
              Wait.PhysicsStep() note("step")
              Wait.EndOfFrame() note("end")
              Wait.Seconds(0.05) note("later")
              error("broken")
            end)
            stopped = Wait.Run(function() Wait.Frame() note("never") end)
            Wait.Stop(stopped)
            Wait.Run(function() Wait.Seconds(60) note("never") end)
            """);
        Assert.Equal("start", TakeLog());
        for (var i = 0; i < 8; i++)
            Frame.Run();
        Assert.Equal("frame step end later", TakeLog());
        Assert.StartsWith("test:7: broken\nstack traceback:", Assert.Single(TakeErrors()));
        Assert.StartsWith("test:1: only a coroutine can wait", Fail("Wait.Frame()"));
        Assert.StartsWith("test:1: only a coroutine can wait", Fail("""
            local inside = coroutine.create(function() ('a'):gsub('a', function() Wait.Frame() end) end)
            error(select(2, coroutine.resume(inside)), 0)
            """));
        EngineObject.DestroyNow(host.GameObject);
        for (var i = 0; i < 4000; i++)
            Frame.Run();
        Assert.Equal("", TakeLog());
    }

    [Fact]
    public void Beats_lose_the_first_entry_that_matches_and_keep_the_order_of_the_others()
    {
        Run("""
            math.randomseed(5)
            local expected, called = {}, {}
            local owners = { false, {}, {}, "name", 7 }
            local functions = {}
            for i = 1, 4 do
              functions[i] = function(owner) called[#called + 1] = i .. tostring(owner) end
            end
            function change()
              local i, owner = math.random(4), owners[math.random(5)] or nil
              if math.random() < 0.5 then
                UpdateBeat:Add(functions[i], owner)
                expected[#expected + 1] = i .. tostring(owner)
              else
                UpdateBeat:Remove(functions[i], owner)
                for place, entry in ipairs(expected) do
                  if entry == i .. tostring(owner) then
                    table.remove(expected, place)
                    break
                  end
                end
              end
            end
            function check()
              assert(table.concat(called, " ") == table.concat(expected, " "))
              called = {}
              return #expected
            end
            """);
        var most = 0.0;
        for (var frame = 0; frame < 200; frame++)
        {
            Run("for i = 1, 20 do change() end");
            State.StepUpdate(0.01f, 0.01f);
            most = Math.Max(most, (double)Run("return check()")!);
        }
        Assert.True(most > 20);
    }

    [Fact]
    public void Waits_work_on_programs_that_take_the_number_last()
    {
        State["source"] = BaseScripts.Read("base/wait.lua");
        Run("""
            local waits = {}
            local function wait(what, number) waits[number] = what or "frame" end
            package.loaded["scripting.host"] = { waitFor = wait, waitSeconds = wait }
            local resume = loadstring(source)()
            Wait.Run(function() Wait.Frame() Wait.Seconds(5) note("done") end)
            note(waits[1]) resume(1)
            note(waits[2]) resume(2)
            """);
        Assert.Equal("frame 5 done", TakeLog());
    }

    [Fact]
    public void A_coroutine_can_stop_itself_and_is_woken_by_its_own_wait_only()
    {
        State.WaitHost = new GameObject("host").AddComponent<CallbackHolder>();
        Run("""
            local me
            me = Wait.Run(function()
              Wait.Frame()
              Wait.Stop(me)
              note("stopped")
              Wait.Frame()
              note("never")
            end)
            Wait.Stop(nil)
            local other = Wait.Run(function()
              Wait.Seconds(0.05)
              note("by hand")
              Wait.Seconds(0.2)
              note("later")
            end)
            coroutine.resume(other)
            """);
        RunFrames(8);
        Assert.Equal("by hand stopped", TakeLog());
        RunFrames(8);
        Assert.Equal("later", TakeLog());
    }

    [Fact]
    public void The_clock_is_that_of_the_engine_in_and_outside_of_the_beats()
    {
        Run("""
            Time.Scale = 0.5
            UpdateBeat:Add(function() note(Time.DeltaTime * 4) end)
            FixedUpdateBeat:Add(function() note(Time.DeltaTime) end)
            """);
        Assert.Equal(0.5f, Time.Scale);
        RunFrames(2);
        Assert.Equal(true, Run("return Time.DeltaTime == Engine.Time.DeltaTime and Time.DeltaTime < 0.015"));
        State.StepUpdate(0.25f, 0.5f);
        State.StepLateUpdate();
        State.StepFixedUpdate(0.5f);
        Run("Time, UpdateBeat = 5, nil");
        State.StepUpdate(0.5f, 0.5f);
        Assert.Contains("attempt to index global 'Time'", Assert.Single(TakeErrors()));
        Assert.Equal("1 0.5", TakeLog());
    }

    [Fact]
    public void Games_have_clocks_and_beats_of_their_own()
    {
        Run("""
            Time.serverOffset = 12
            UpdateBeat = { Run = function() note(Time.serverOffset) end }
            """);
        State.StepUpdate(0.1f, 0.1f);
        Assert.Equal("12", TakeLog());
    }

    /// <summary>Programs of an earlier build run these scripts too, as a part of newer games. Some have waitFor in the place of wait.</summary>
    [Fact]
    public void Base_scripts_call_only_what_every_program_offers()
    {
        var used = BaseScripts.Names.SelectMany(name => Regex.Matches(Encoding.UTF8.GetString(BaseScripts.Read(name)!), @"\bhost\.(\w+)")).Select(match => match.Groups[1].Value);
        Assert.Subset(new HashSet<string> { "isNull", "report", "wait", "waitFor", "waitSeconds", "trace", "class" }, used.ToHashSet());
    }

    [Fact]
    public void A_menu_that_opens_during_a_hit_stop_gives_the_game_its_speed_back()
    {
        new Override<float>(Time.ScaleState).Set(0f);
        Run("speed = Engine.Time.Scale Engine.Time.Scale = 0");
        Assert.Equal(0f, Time.Scale);
        Run("Engine.Time.Scale = speed");
        Assert.Equal(1f, Time.Scale);
    }

    [Fact]
    public void Coroutines_that_wait_in_a_loop_keep_their_own_pace_and_do_not_allocate()
    {
        State.WaitHost = new GameObject("host").AddComponent<CallbackHolder>();
        Run("""
            frames, timers = 0, 0
            Wait.Run(function() while true do Wait.Frame() frames = frames + 1 end end)
            Wait.Run(function() while true do Wait.Seconds(Engine.Time.DeltaTime * 2.5) Wait.EndOfFrame() timers = timers + 1 end end)
            """);
        for (var i = 0; i < 10; i++)
            Frame.Run();
        Run("frames, timers = 0, 0");
        for (var i = 0; i < 30; i++)
            Frame.Run();
        Assert.Equal("30 10", Run("return frames .. ' ' .. timers"));
        Assert.Equal(0, Allocated(Frame.Run));
    }

    [Fact]
    public void Names_in_steady_use_are_not_allocated_again_even_if_their_hashes_collide()
    {
        // So many names collide in pairs, yet fill only a small part of the cache.
        State["thing"] = new GameObject("thing");
        Run("UpdateBeat:Add(function() for i = 1, 150 do thing.Transform:Find('child ' .. i * 7919) end end)");
        Assert.Equal(0, Allocated(() => State.StepUpdate(0.1f, 0.1f)));
    }

    [Theory]
    [InlineData("Vector3.New(1, 2, 3) + Vector3(1) * 2 - Vector3.New(0, 1) / 2", 3f, 1.5f, 3f)]
    [InlineData("-Vector3.New(1, 2, 3):Cross(Vector3.New(0, 0, 2))", -4f, 2f, 0f)]
    [InlineData("Vector3.New(0, 3, 4):Normalized()", 0f, 0.6f, 0.8f)]
    [InlineData("Vector3.New():Normalized()", 0f, 0f, 0f)]
    [InlineData("Vector3.Lerp(Vector3.New(2), Vector3.New(4), 0.5)", 3f, 0f, 0f)]
    [InlineData("Vector3.New(1, 1, 0):ProjectOnPlane(Vector3.New(0, 2, 0))", 1f, 0f, 0f)]
    public void Vectors_calculate(string code, float x, float y, float z) =>
        Assert.Equal(true, Run($"return {code} == Vector3.New({x}, {y}, {z})"));

    /// <summary>Rotations must be those of the engine, or objects turn otherwise than scripts think.</summary>
    [Theory]
    [InlineData(10f, 20f, 30f)]
    [InlineData(-80f, 200f, 5f)]
    [InlineData(90f, 40f, 0f)]
    public void Rotations_are_those_of_the_engine(float x, float y, float z)
    {
        var probe = new Counter();
        State["c"] = probe;
        var rotation = Rotations.Euler(x, y, z);
        State["q"] = rotation;
        State["r"] = Rotations.Euler(5f, 6f, 7f);
        Assert.Equal(true, Run($"return Quaternion.Euler({x}, {y}, {z}) == q and Quaternion.Angle(Quaternion.Euler(q:ToEuler()), q) < 0.1"));
        Run("c.Position = q * Vector3.New(1, 2, 3)");
        Assert.True(probe.Position.IsNear(Vector3.Transform(new Vector3(1f, 2f, 3f), rotation)));
        Run("c.Position = (q * r) * Vector3.New(1, 2, 3)");
        Assert.True((probe.Position - Vector3.Transform(new Vector3(1f, 2f, 3f), rotation * Rotations.Euler(5f, 6f, 7f))).Length() < 1e-4f);
        Run("c.Position = Quaternion.Slerp(q, r, 0.3) * Vector3.New(1, 2, 3)");
        Assert.True((probe.Position - Vector3.Transform(new Vector3(1f, 2f, 3f), Rotations.Slerp(rotation, Rotations.Euler(5f, 6f, 7f), 0.3f))).Length() < 1e-4f);
        Assert.Equal(true, Run("return math.abs(Quaternion.Angle(q, r) - " + Rotations.Angle(rotation, Rotations.Euler(5f, 6f, 7f)) + ") < 0.01"));
    }

    [Fact]
    public void Scripts_require_each_other_and_the_system_modules()
    {
        Files["a/b"] = "note('loaded') return { answer = 42 }";
        Files["broken"] = "return +";
        State.SetLoaded("cjson", ScriptModule.Json);
        State.SetLoaded("cjson.safe", ScriptModule.SafeJson);
        State.Preload("mime.core", ScriptModule.Mime);
        Assert.Contains("No such file", Assert.Throws<DllNotFoundException>(() => LuaLibrary.Opener("libnone.so.1", "luaopen_none")).Message);
        Assert.Equal(42.0, Run("return require('a.b').answer + require('a.b').answer - 42"));
        Assert.Equal("loaded", TakeLog());
        Assert.Equal("{\"a\":[1,true]}", Run("return require('cjson').encode({ a = { 1, true } })"));
        Assert.Equal(true, Run("return require('cjson.safe').decode('{') == nil"));
        Assert.Equal("aGk=", Run("return (require('mime.core').b64('hi'))"));
        Assert.Equal("test:1: module 'nowhere' not found:", Fail("require('nowhere')"));
        Assert.Contains("error loading module 'broken':\n\tbroken:1: unexpected symbol", Assert.Throws<ScriptException>(() => Run("require('broken')")).Message);
    }

    [Fact]
    public void The_call_hook_sees_all_calls()
    {
        var heard = new List<string>();
        Run("function work() end\nfunction many() for i = 1, 200 do work() end end\nmany()");
        State.SetCallHook((isReturn, function) => heard.Add($"{function.Source}:{function.Line} {function.Name} {isReturn}"));
        Run("many()");
        State.SetCallHook(null);
        Run("many()");
        Assert.Equal(200, heard.Count(call => call == "test:1 work False"));
        Assert.Equal(1, heard.Count(call => call == "test:2 many True"));
    }
}
