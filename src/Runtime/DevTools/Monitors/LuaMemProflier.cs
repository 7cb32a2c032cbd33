namespace SrpEngine.Analyze;

/// <summary>Turns the Lua memory measurements that scripts report around their calls into a tree of profiler samples.</summary>
[ScriptOpen]
public static class LuaMemProflier
{
    private static readonly PerGame<Measurements> Measured = new(static () => new Measurements());
    private static readonly PerGame<List<Sample>> Reported = new(static () => []);

    /// <summary>While this is false, every operation does nothing.</summary>
    [OutlivesRestart] public static bool Open { get; set; }

    /// <summary>The samples of the last report, each followed by those nested in it.</summary>
    public static IReadOnlyList<Sample> Samples => Reported.Value;

    public static void StartNewFrame()
    {
        if (Open)
            Measured.Value = new Measurements();
    }

    /// <param name="className">The measured function's class.</param>
    /// <param name="funcName">Its name.</param>
    /// <param name="memCount">The size of the Lua heap in KB.</param>
    public static void Begin(string className, string funcName, double memCount)
    {
        if (Open)
            Measured.Value.Running.Push(new LuaMemInfo(className, funcName, memCount, Measured.Value.Running.Count));
    }

    /// <inheritdoc cref="Begin"/>
    public static void End(string className, string funcName, double memCount)
    {
        if (!Open)
            return;
        var frame = Measured.Value;
        if (!frame.Running.TryPop(out var begun))
        {
            Fail($"[LuaMemProflier] stack已经为空! {className}:{funcName}");
            return;
        }
        if (begun.ClassName != className || begun.FuncName != funcName)
        {
            Fail($"[LuaMemProflier] stack异常! {className}:{funcName} --- {begun.ClassName}:{begun.FuncName}");
            return;
        }
        frame.Calls.Push(begun with { MemCount = memCount - begun.MemCount });
        if (frame.Running.Count > 0)
            return;
        frame.Total += memCount - begun.MemCount;
        frame.Complete.Enqueue(frame.Calls);
        frame.Calls = new Stack<LuaMemInfo>();
    }

    public static void ReportToProflier()
    {
        var frame = Measured.Value;
        if (!Open || frame.HasFailed)
            return;

        // The more the frame has allocated, the finer the fractions of it that are still reported.
        var asset = SRPEngine.GetPipelineAsset();
        var settings = (asset != null ? asset.analyzeSetting : new PipelineAnalyzeSetting()).luaMemorySetting;
        var fraction = Maths.InverseLerp(settings.memoryRange.min, settings.memoryRange.max, (float)frame.Total);
        var precision = (int)Maths.Lerp(settings.precisionRange.min, settings.precisionRange.max, fraction);
        Reported.Value.Clear();
        while (frame.Complete.TryDequeue(out var calls))
            Report(calls, frame.Total, precision, isParentReported: frame.Total > 0.0);
    }

    private static void Report(Stack<LuaMemInfo> calls, double total, int precision, bool isParentReported)
    {
        var call = calls.Pop();
        var weight = isParentReported ? (long)(call.MemCount / total * precision) : 0;
        if (weight > 0)
            Reported.Value.Add(new Sample($"{call.ClassName}:{call.FuncName} ({call.MemCount:0.0}KB)", call.Depth, weight));
        while (calls.TryPeek(out var next) && next.Depth > call.Depth)
            Report(calls, total, precision, weight > 0);
    }

    private static void Fail(string message)
    {
        Measured.Value.HasFailed = true;
        Log.Error(message);
    }

    /// <summary>One reported call.</summary>
    /// <param name="Name">Its class, function and allocation.</param>
    /// <param name="Depth">0 for a top-level call.</param>
    /// <param name="Weight">Its fraction of the frame's allocation, times the precision.</param>
    [ScriptOpen]
    public sealed record Sample(string Name, int Depth, long Weight);

    /// <summary>The calls of a frame.</summary>
    private sealed class Measurements
    {
        public Stack<LuaMemInfo> Running { get; } = new();

        public Queue<Stack<LuaMemInfo>> Complete { get; } = new();

        /// <summary>Those that have returned within the running top-level call.</summary>
        public Stack<LuaMemInfo> Calls { get; set; } = new();

        public double Total { get; set; }

        public bool HasFailed { get; set; }
    }

    private readonly record struct LuaMemInfo(string ClassName, string FuncName, double MemCount, int Depth);
}
