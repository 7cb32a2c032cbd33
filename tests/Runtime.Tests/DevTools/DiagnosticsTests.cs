using System.Numerics;
using SrpEngine.Analyze;
using static Testing.GuiUser;

namespace Runtime.Tests.DevTools;

public sealed class DiagnosticsTests : DevToolsTest
{
    [Fact]
    public void The_bench_exists_only_in_development_builds_and_is_free_while_closed()
    {
        var own = new GameObject("bench");
        own.AddComponent<ShowFPS>();
        own.AddComponent<DiagnosticsSystem>();
        var shared = new GameObject("view").AddComponent<Camera>();
        var release = shared.GameObject.AddComponent<DiagnosticsSystem>();
        Frame.Run();
        Assert.Equal((true, true, false), (own == null, release == null, shared == null));

        Application.End();
        Application.Start(new ApplicationInfo { IsDevelopmentBuild = true, PersistentDataFolder = User });
        var bench = new GameObject("bench").AddComponent<DiagnosticsSystem>();
        var duplicate = new GameObject("bench").AddComponent<DiagnosticsSystem>();
        Assert.Equal(0, Allocated(Frame.Run));
        Assert.True(duplicate == null);

        Log.Warning("A Needle");
        Log.Warning("hay");
        bench.ShowTab("Memory");
        Find("Heap Memory Usage");
        Click("Log");
        Click(Find("Clear").Center + new Vector2(300, 0));
        Type("needle");
        Find("Find 1 matching logs");
        Click("Warning");
        Find("Find 0 matching logs");
    }

    [Theory]
    [InlineData(0.2f, 0.2f, true)]
    [InlineData(0.6f, 0.2f, false)]
    [InlineData(0.2f, 0.6f, false)]
    public void Three_quick_taps_trigger_a_hot_spot(float firstGap, float secondGap, bool triggers)
    {
        var hotspot = new DiagnosticsHotspot { hotSpots = [new Rect(0f, 0f, 0.05f, 0.05f)] };
        var results = new List<bool>();
        foreach (var gap in (float[])[0f, firstGap, secondGap])
        {
            RunSeconds(gap);
            Click(new Vector2(20, 20));
            results.Add(hotspot.IsTrigger());
        }
        Assert.Equal([false, false, triggers], results);
    }

    [Fact]
    public void The_frame_rate_docker_shows_the_statistics_of_its_window()
    {
        var profiler = new DiagnosticsFPSProfiler { sampleWindowLength = 2, dockFPSMillisecond = false };
        profiler.Initialize();
        foreach (var fps in (int[])[4, 64, 32])
        {
            for (var frame = 0; frame < fps; frame++)
                profiler.Sample(1f / fps);
        }
        Assert.Equal(
            "<size=12><color=#FFAD1CFF><b>FPS: 32</b></color><color=#FFAD1CFF><b>AVG: 48</b></color>\n" +
            "<color=#FFAD1CFF><b>MIN: 32</b></color> <color=#47FF6EFF><b>MAX: 64</b></color>\n</size>",
            profiler.GetDockText());
    }

    [Fact]
    public void The_log_drops_its_oldest_entries_beyond_the_limit()
    {
        var log = new DiagnosticsLog();
        for (var i = 0; i < 2003; i++)
            log.AddLog(new DiagnosticsLog.Log(LogKind.Info, $"{i}", "", default));
        Assert.Equal((2000, "3"), (log.Shown.Count, log.Shown[0].Message));
    }

    [Fact]
    public void The_frame_rate_line_needs_its_switch_in_a_release_build()
    {
        Play("function Collectgarbage() return 5000 end");
        var text = new GameObject("fps").AddComponent<Text>();
        text.GameObject.AddComponent<ShowFPS>().text = text;
        Lua("ShowFPS.SetSwich('true')");
        RunSeconds(1.1f);
        Assert.Matches(@"^fps:(49|50) AllReserved:\d+ .* lua:4 dc:无法获取$", text.Content);
        Lua("ShowFPS.SetSwich('True')");
        Frame.Run();
        Assert.Equal("", text.Content);
    }

    [Fact]
    public void Reading_the_memory_counters_costs_little()
    {
        var memory = default(MemoryCounters);
        Assert.InRange(Allocated(() => memory = MemoryCounters.Read()), 0, 200_000);
        Assert.InRange(memory.Allocated, Environment.WorkingSet / 2, Environment.WorkingSet * 2);
        Assert.True(memory.Reserved >= memory.Allocated);
    }

    [Fact]
    public void The_fly_camera_turns_with_a_drag_and_keeps_its_height_with_space()
    {
        var camera = new GameObject("camera").AddComponent<FlyCamera>().Transform;
        Input.Feed(new InputEvent(InputKind.ButtonDown));
        Frame.Run();
        Input.Feed(new InputEvent(InputKind.PointerMove) { Position = new Vector2(360, 240) });
        Input.Feed(new InputEvent(InputKind.KeyDown) { Key = Key.W });
        Input.Feed(new InputEvent(InputKind.KeyDown) { Key = Key.Space });
        Frame.Run();
        Assert.True(Vector3.Distance(Vector3.UnitX, camera.Position) < 1e-3f, $"{camera.Position}");
    }

    [Fact]
    public void Content_estimates_find_empty_texture_borders_and_peak_particle_sizes()
    {
        var blocks = new byte[16 * 16 * 16];
        for (var block = 0; block < 16 * 16; block++)
            blocks[block * 16] = blocks[block * 16 + 8] = (byte)(block % 16 is >= 4 and < 12 ? 255 : 0);
        Assert.Equal(new Rect(15, 0, 34, 64), TextureFillRateUtil.GetTextureFillRect(blocks, 64, 64, 32));

        var steady = new GameObject("steady").AddComponent<ParticleSystem>();
        (steady.StartLifetime, steady.StartSize) = (new ParticleCurve(1f, 3f), 2f);
        var late = new GameObject("late").AddComponent<ParticleSystem>();
        (late.StartDelay, late.StartLifetime, late.Emission.Bursts) = (4f, 1f, [new ParticleBurst { Count = 50f }]);
        Assert.Equal((40f, 50f), (ParticleSystemUtil.CaleParticleMaxTotalSize([steady]), ParticleSystemUtil.CaleParticleMaxTotalSize([steady, late])));
    }
}
