using System.Diagnostics;
using Scripting;

namespace Benchmarks;

/// <summary>What a script pays for calls into C#: the time of each, and what they leave for the garbage collector.</summary>
internal sealed class ScriptCalls : Benchmark
{
    private const int Repeats = 200;
    private const int Calls = 20_000;

    private static readonly (string Name, string Code)[] Cases =
    [
        ("number read", "x = o.Layer"),
        ("object read", "x = o.Transform"),
        ("string read", "x = o.Name"),
        ("vector read", "x = t.LocalPosition"),
        ("struct read", "x = t.Rect"),
        ("static property read", "x = Time.DeltaTime"),
        ("number written", "o.Layer = i % 32"),
        ("vector written", "t.LocalPosition = v"),
        ("method called", "x = t:GetChild(0)"),
    ];

    public override void Run()
    {
        using var state = new ScriptState(new NoScripts());
        var binding = Stopwatch.StartNew();
        state.Bind();
        Report.AtMost("all classes bound for scripts", binding.Elapsed.TotalMilliseconds, "ms", 50);

        var parent = new GameObject("o", typeof(RectTransform));
        new GameObject("child").Transform.SetParent(parent.Transform);
        state["o"] = parent;
        var isCompiled = state.Run("return (jit.status())") is true;
        var allocated = 0L;
        foreach (var (name, code) in Cases)
        {
            var run = (ScriptFunction)state.Run($$"""
                local o, t, v, Time = o, o.Transform, { x = 1, y = 2, z = 3 }, Engine.Time
                return function(calls) local x for i = 1, calls do {{code}} end end
                """)!;
            run.Call(Calls);
            var best = double.MaxValue;
            var bytes = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < Repeats; i++)
            {
                var start = Stopwatch.GetTimestamp();
                run.Call(Calls);
                best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalNanoseconds);
            }
            bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
            allocated += bytes;
            Report.AtMost($"script call: {name}", best / Calls, "ns", 60, name switch
            {
                "vector read" or "struct read" => ", as each one makes a new table",
                _ => isCompiled ? "" : ", as scripts are interpreted with this LuaJIT",
            });
        }
        Report.AtMost("allocated by a script call", allocated / (Cases.Length * Calls * Repeats), "bytes", 0);
        EngineObject.DestroyNow(parent);
    }

    private sealed class NoScripts : ScriptLoader
    {
        public override byte[]? Read(string name) => null;
    }
}
