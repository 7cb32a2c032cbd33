namespace SrpEngine.Analyze;

/// <summary>Turns the Lua memory measurements that scripts report around their calls into a tree of profiler samples.</summary>
[ScriptOpen]
public static class LuaMemProflier
{
    private static readonly Stack<LuaMemInfo> ProcessingStack = new();
    private static readonly Queue<Stack<LuaMemInfo>> CompleteQueue = new();
    private static readonly List<Sample> Reported = [];
    private static Stack<LuaMemInfo> completeStack = new();
    private static double totalMemCount;
    private static bool isError;

    /// <summary>While this is false, every operation does nothing.</summary>
    public static bool Open { get; set; }

    /// <summary>The samples of the last report, each followed by those nested in it.</summary>
    public static IReadOnlyList<Sample> Samples => Reported;

    public static void StartNewFrame()
    {
        if (Open)
            Clear();
    }

    /// <param name="className">The measured function's class.</param>
    /// <param name="funcName">Its name.</param>
    /// <param name="memCount">The size of the Lua heap in KB.</param>
    public static void Begin(string className, string funcName, double memCount)
    {
        if (Open)
            ProcessingStack.Push(new LuaMemInfo(className, funcName, memCount, ProcessingStack.Count));
    }

    /// <inheritdoc cref="Begin"/>
    public static void End(string className, string funcName, double memCount)
    {
        if (!Open)
            return;
        if (!ProcessingStack.TryPop(out var begun))
        {
            Fail($"[LuaMemProflier] stack已经为空! {className}:{funcName}");
            return;
        }
        if (begun.ClassName != className || begun.FuncName != funcName)
        {
            Fail($"[LuaMemProflier] stack异常! {className}:{funcName} --- {begun.ClassName}:{begun.FuncName}");
            return;
        }
        completeStack.Push(begun with { MemCount = memCount - begun.MemCount });
        if (ProcessingStack.Count > 0)
            return;
        totalMemCount += memCount - begun.MemCount;
        CompleteQueue.Enqueue(completeStack);
        completeStack = new Stack<LuaMemInfo>();
    }

    public static void ReportToProflier()
    {
        if (!Open || isError)
            return;

        // The more the frame has allocated, the finer the fractions of it that are still reported.
        var asset = SRPEngine.GetPipelineAsset();
        var settings = (asset != null ? asset.analyzeSetting : new PipelineAnalyzeSetting()).luaMemorySetting;
        var fraction = Maths.InverseLerp(settings.memoryRange.min, settings.memoryRange.max, (float)totalMemCount);
        var precision = (int)Maths.Lerp(settings.precisionRange.min, settings.precisionRange.max, fraction);
        Reported.Clear();
        while (CompleteQueue.TryDequeue(out var calls))
            Report(calls, precision, isParentReported: totalMemCount > 0.0);
    }

    internal static void OnGameStop()
    {
        Open = false;
        Reported.Clear();
        Clear();
    }

    private static void Clear()
    {
        ProcessingStack.Clear();
        completeStack.Clear();
        CompleteQueue.Clear();
        (totalMemCount, isError) = (0.0, false);
    }

    private static void Report(Stack<LuaMemInfo> calls, int precision, bool isParentReported)
    {
        var call = calls.Pop();
        var weight = isParentReported ? (long)(call.MemCount / totalMemCount * precision) : 0;
        if (weight > 0)
            Reported.Add(new Sample($"{call.ClassName}:{call.FuncName} ({call.MemCount:0.0}KB)", call.Depth, weight));
        while (calls.TryPeek(out var next) && next.Depth > call.Depth)
            Report(calls, precision, weight > 0);
    }

    private static void Fail(string message)
    {
        isError = true;
        Log.Error(message);
    }

    /// <summary>One reported call.</summary>
    /// <param name="Name">Its class, function and allocation.</param>
    /// <param name="Depth">0 for a top-level call.</param>
    /// <param name="Weight">Its fraction of the frame's allocation, times the precision.</param>
    [ScriptOpen]
    public sealed record Sample(string Name, int Depth, long Weight);

    private readonly record struct LuaMemInfo(string ClassName, string FuncName, double MemCount, int Depth);
}
