using Scripting;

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

    public void OnCallEvent(bool isReturn, HookedFunction function)
    {
        if (callIndex >= CallMaxCount)
            return;
        EndCallees(function.Coroutine, function.CallerFrame);
        if (isReturn)
            return;
        // A function that isn't written in Lua, and that is called again and again, is counted from its first call.
        ref var slot = ref callStack[callIndex];
        if (function.Line >= 0 || slot.Function != function || callIndex == 0 || slot.Depth <= callStack[callIndex - 1].Depth)
            slot = new CallInfo(function, curStatckLayer);
        callIndex++;
        curStatckLayer++;
    }

    /// <summary>Whatever a function has called before has ended when it calls another one, or when that returns. Not every return is reported.</summary>
    private void EndCallees(nint coroutine, int callerFrame)
    {
        var top = callIndex - 1;
        while (top >= 0 && callStack[top].Function.Coroutine != coroutine)
            top--;
        // A coroutine without a function here has just been resumed. Else those above it have yielded or ended.
        if (top >= 0)
            callIndex = top + 1;
        for (; top >= 0 && callStack[top].Function is var function && function.Coroutine == coroutine && function.Frame > callerFrame; top--)
        {
            callIndex = top;
            if (function.Line >= 0 && curStatckLayer - callStack[top].Depth >= WarningMaxLayer)
                Record(callStack[top]);
        }
    }

    private void EndFrame()
    {
        Array.Clear(callStack, 0, Math.Min(curStatckLayer, CallMaxCount));
        callIndex = curStatckLayer = 0;
        foreach (var (call, calls, children) in statisticsDic.Values)
            Log.Error($"lua代码写得太复杂：{calls}, 费性能! 请及时处理! {call.Source}, {call.Line}, {call.Name}, {children}");
        statisticsDic.Clear();
    }

    /// <summary>The slots above a returning function still hold the last callees of each depth.</summary>
    private void Record(CallInfo call)
    {
        var calls = curStatckLayer - call.Depth;
        var children = callStack.Skip(callIndex).Take(calls)
            .Where(slot => slot.Function.Source is not null && slot.Depth >= call.Depth && curStatckLayer - slot.Depth > NotableCalls)
            .DistinctBy(static slot => slot.Function.Name)
            .Select(slot => $"{slot.Function.Source},{slot.Function.Line},{slot.Function.Name}:{curStatckLayer - slot.Depth}   ");
        var key = (call.Function.Source, call.Function.Line);
        statisticsDic[key] = new StatisticsInfo(call.Function, calls, statisticsDic.GetValueOrDefault(key).Children + string.Concat(children));
    }

    private readonly record struct CallInfo(HookedFunction Function, int Depth);

    private readonly record struct StatisticsInfo(HookedFunction Function, int CallMethodTimes, string? Children);
}
