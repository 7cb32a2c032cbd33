using SrpEngine.Analyze;
using static Testing.GuiUser;

namespace Runtime.Tests.DevTools;

public sealed class MonitorTests : DevToolsTest
{
    [Theory]
    [InlineData(7998, 0)]
    [InlineData(7999, 1)]
    public void A_call_tree_of_8000_calls_is_reported_once(int innerCalls, int reports)
    {
        Play("local function leaf() end\nfunction heavy(count) for _ = 1, count do leaf() end end");
        LuaMonitor.Start();
        Lua($"heavy({innerCalls})");
        LuaMonitor.Stop();
        Frame.Run();
        Frame.Run();
        Assert.Equal(reports, TakeErrors().Count(error => error.Contains("：8000,") && error.Contains(", 2, heavy,")));
    }

    [Theory]
    [InlineData("math.sin(i)")]
    [InlineData("math.sin(i) string.format('%d', i)")]
    [InlineData("length(i)")]
    [InlineData("pcall(length, i)")]
    [InlineData("pcall(function() length(i) error('no') end)")]
    [InlineData("spot.Position = spot.Position * 2")]
    [InlineData("if i % 10 == 0 then local steps = coroutine.wrap(function() while true do length(i) coroutine.yield() end end) for _ = 1, 9 do steps() end end")]
    public void Loops_of_any_length_are_reported_whatever_they_call(string body)
    {
        Play($"local function length(x) return math.sqrt(x) end\nfunction heavy() for i = 1, 11000 do {body} end return length(0) end\nspot = Engine.GameObject.New('spot').Transform");
        Lua("resume = coroutine.wrap(function() coroutine.yield() for i = 1, 11000 do math.sin(i) end heavy() end) resume()");
        LuaMonitor.Start();
        foreach (var script in new[] { "heavy()", "resume()" })
        {
            Lua(script);
            Frame.Run();
            Assert.Contains(TakeErrors(), static error => error.Contains(", 2, heavy,"));
        }
    }

    [Theory]
    [InlineData("EDE", "script", true)]
    [InlineData("ED", "script", true)]
    [InlineData("DE", "script", false)]
    [InlineData("DED", "script", true)]
    [InlineData("ED", "UIEffect", false)]
    [InlineData("EDE", "GameObjectAttach", false)]
    [InlineData("EDED", "GameObjectAttach", true)]
    public void Objects_that_toggle_back_and_forth_are_reported(string changes, string reason, bool isReported)
    {
        Play("");
        var target = new GameObject("target");
        foreach (var change in changes)
            ActiveMonitor.Record(target, change == 'E', reason);
        ActiveMonitor.Statistics();
        ActiveMonitor.Statistics();
        Assert.Equal(isReported ? 1 : 0, TakeErrors().Length);
    }

    [Fact]
    public void Memory_measurements_nest_and_a_mismatch_suppresses_the_frame()
    {
        LuaMemProflier.Open = true;
        LuaMemProflier.StartNewFrame();
        LuaMemProflier.Begin("A", "outer", 100);
        LuaMemProflier.Begin("A", "free", 100);
        LuaMemProflier.Begin("A", "hidden", 100);
        LuaMemProflier.End("A", "hidden", 105);
        LuaMemProflier.End("A", "free", 100);
        LuaMemProflier.Begin("A", "inner", 100);
        LuaMemProflier.End("A", "inner", 102);
        LuaMemProflier.End("A", "outer", 108);
        LuaMemProflier.ReportToProflier();
        LuaMemProflier.Sample[] expected = [new("A:outer (8.0KB)", 0, 1000), new("A:inner (2.0KB)", 1, 250)];
        Assert.Equal(expected, LuaMemProflier.Samples);

        LuaMemProflier.Begin("A", "one", 0);
        LuaMemProflier.End("A", "other", 5);
        LuaMemProflier.ReportToProflier();
        Assert.Contains("stack异常", Assert.Single(TakeErrors()));
        Assert.Equal(expected, LuaMemProflier.Samples);
    }

    [Fact]
    public void The_triangle_profiler_adds_up_tiles_and_skips_renderers_that_fail_or_leave()
    {
        Play("");
        Manager.ForceOpenGUI();
        var profiler = RendererProfilerMgr.Instance;
        var stalled = new FakeRenderer(64, 1, IsDone: false);
        foreach (var renderer in (FakeRenderer[])[new(64, 1000), new(64, 2500), new(15, 7), stalled])
            profiler.Register(renderer);
        Press(Key.F7);
        RunSeconds(0.2f);
        Assert.Empty(Texts);
        profiler.UnRegister(stalled);
        RunSeconds(0.2f);
        Assert.Contains("15 64", Assert.Single(TakeErrors()));
        Assert.Equal(new Rect(0, 672, 166, 96), Find("3,500"));
        Find("TrianglesCount:3,500");
    }

    private sealed record FakeRenderer(int Length, int LowerLeft, bool IsDone = true) : IRenderer
    {
        public void BeginGatherTriangles(int tileCount)
        {
        }

        public bool IsGatherCompleted() => IsDone;

        public int[] GetTriangles() => [LowerLeft, .. new int[Length - 1]];
    }
}
