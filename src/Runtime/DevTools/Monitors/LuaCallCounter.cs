using Scripting;

namespace Brennik;

/// <summary>Keeps a shadow call stack of the scripts, and counts the calls inside each function's call tree.</summary>
internal sealed class LuaCallCounter
{
    private const int CallMaxCount = 10_000;
    private const int WarningMaxLayer = 8_000;

    /// <summary>The depth of a function that was running before its calls were counted, which is never reported.</summary>
    private const int Unseen = int.MaxValue;

    /// <summary>Callees with more calls than this are named in a report.</summary>
    private const int NotableCalls = 1_000;

    private readonly CallInfo[] callStack = new CallInfo[CallMaxCount];
    private readonly Dictionary<(string File, int Line), StatisticsInfo> statisticsDic = [];
    private int callIndex;

    /// <summary>The calls entered since the frame began.</summary>
    private int curStatckLayer;

    public LuaCallCounter() => Scheduler.AddFrameListener(EndFrame, Lifetime.Game);

    public void OnCallEvent(bool isReturn, HookedFunction function, HookedFunction? caller)
    {
        if (callIndex >= CallMaxCount)
            return;
        if (isReturn)
            Return(function);
        else
            Call(function, caller);
    }

    private void Call(HookedFunction function, HookedFunction? caller)
    {
        if (caller is { } known)
        {
            var from = IndexOf(known, 0);
            if (from < 0)
            {
                from = callIndex;
                callStack[callIndex++] = new CallInfo(known, Unseen);
            }
            // Not every return is reported, but what the caller has called before has ended.
            while (callIndex > from + 1 && callStack[callIndex - 1].Function.Line >= 0)
                callIndex--;
            // Functions that aren't written in Lua are counted from their first call.
            if (function.Line < 0 && IndexOf(function, from + 1) >= 0)
            {
                curStatckLayer++;
                return;
            }
        }
        if (callIndex < CallMaxCount)
            callStack[callIndex++] = new CallInfo(function, curStatckLayer);
        curStatckLayer++;
    }

    private void Return(HookedFunction function)
    {
        var index = IndexOf(function, 0);
        callIndex = Math.Max(index, 0);
        if (index >= 0 && curStatckLayer - callStack[index].Depth >= WarningMaxLayer)
            Record(callStack[index]);
    }

    /// <summary>Where the function's latest call stands on the stack, or -1.</summary>
    private int IndexOf(HookedFunction function, int start)
    {
        var index = callIndex - 1;
        while (index >= start && callStack[index].Function != function)
            index--;
        return index >= start ? index : -1;
    }

    private void EndFrame()
    {
        Array.Clear(callStack);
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
