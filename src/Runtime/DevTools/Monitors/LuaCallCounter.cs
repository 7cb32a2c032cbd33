namespace Brennik;

/// <summary>Keeps a shadow call stack of the scripts, and counts the calls inside each function's call tree.</summary>
internal sealed class LuaCallCounter
{
    private const int CallMaxCount = 10_000;
    private const int WarningMaxLayer = 8_000;

    /// <summary>Callees with more calls than this are named in a report.</summary>
    private const int NotableCalls = 1_000;

    private readonly CallInfo[] callStack = new CallInfo[CallMaxCount];
    private readonly Dictionary<(string File, int Line), StatisticsInfo> statisticsDic = [];
    private int callIndex;

    /// <summary>The calls entered since the frame began.</summary>
    private int curStatckLayer;

    public LuaCallCounter() => Scheduler.AddFrameListener(EndFrame, Lifetime.Game);

    public void OnCallEvent(bool isReturn, string source, int line, string? name)
    {
        if (callIndex >= CallMaxCount)
            return;
        if (!isReturn)
        {
            callStack[callIndex++] = new CallInfo(source, line, name, curStatckLayer++);
            return;
        }

        // Tail calls and errors leave entries without a return event of their own.
        while (callIndex > 0)
        {
            var call = callStack[--callIndex];
            if (call.Line != line || call.File != source || call.Name != name)
                continue;
            if (curStatckLayer - call.Depth >= WarningMaxLayer)
                Record(call);
            return;
        }
    }

    private void EndFrame()
    {
        Array.Clear(callStack, 0, Math.Min(curStatckLayer, CallMaxCount));
        callIndex = curStatckLayer = 0;
        foreach (var (call, calls, children) in statisticsDic.Values)
            Log.Error($"lua代码写得太复杂：{calls}, 费性能! 请及时处理! {call.File}, {call.Line}, {call.Name}, {children}");
        statisticsDic.Clear();
    }

    /// <summary>The slots above a returning function still hold the last callees of each depth.</summary>
    private void Record(CallInfo call)
    {
        var calls = curStatckLayer - call.Depth;
        var children = callStack.Skip(callIndex).Take(calls)
            .Where(slot => slot.File is not null && slot.Depth >= call.Depth && curStatckLayer - slot.Depth > NotableCalls)
            .DistinctBy(static slot => slot.Name)
            .Select(slot => $"{slot.File},{slot.Line},{slot.Name}:{curStatckLayer - slot.Depth}   ");
        var key = (call.File, call.Line);
        statisticsDic[key] = new StatisticsInfo(call, calls, statisticsDic.GetValueOrDefault(key).Children + string.Concat(children));
    }

    private readonly record struct CallInfo(string File, int Line, string? Name, int Depth);

    private readonly record struct StatisticsInfo(CallInfo Call, int CallMethodTimes, string? Children);
}
