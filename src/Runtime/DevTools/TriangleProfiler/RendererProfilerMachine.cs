/*
 * Measures in cycles that advance by at most one state per Step, which the manager calls from its
 * frame update while the profiler is open. BeginCycle snapshots the renderers and the tile count,
 * Poll waits until each of them has finished, and Post adds up their counts and hands the sums to
 * the manager for drawing. The list, the set of finished renderers and the tile count belong to
 * the current cycle and are replaced by the next.
 */
namespace SrpEngine.Analyze;

/// <summary>The triangle profiler's cycle: ask the renderers, wait for all of them, add up their counts, and rest.</summary>
internal sealed class RendererProfilerMachine(RendererProfilerMgr manager)
{
    private readonly List<IRenderer> list = [];
    private readonly HashSet<IRenderer> completeMap = [];
    private State curState;
    private int tileCount;
    private float nextTimeStamp;

    private enum State { None, Start, WaitingData, PostingData, Resting }

    public void Remove(IRenderer renderer)
    {
        // A renderer that leaves in mid-cycle must go from the list too, or Poll could wait for it
        // without end.
        list.Remove(renderer);
        completeMap.Remove(renderer);
    }

    public void Step() => curState = curState switch
    {
        State.Start => BeginCycle(),
        State.WaitingData => Poll(),
        State.PostingData => Post(),
        State.Resting when Time.RealNow < nextTimeStamp => State.Resting,
        _ => State.Start,
    };

    private State BeginCycle()
    {
        // Kept for the whole cycle, so that a setting changed meanwhile can't make the sums differ
        // in size from what the renderers were asked for.
        tileCount = RendererProfilerMgr.Settings.screenTile;
        completeMap.Clear();
        list.Clear();
        manager.GetRenderers(list);
        foreach (var renderer in list)
            renderer.BeginGatherTriangles(tileCount);
        return State.WaitingData;
    }

    private State Poll()
    {
        foreach (var renderer in list)
        {
            if (!completeMap.Contains(renderer) && renderer.IsGatherCompleted())
                completeMap.Add(renderer);
        }
        // True at once for an empty list, so a cycle without renderers posts zeros.
        return completeMap.IsSupersetOf(list) ? State.PostingData : State.WaitingData;
    }

    private State Post()
    {
        var sums = new int[tileCount * tileCount];
        foreach (var renderer in list)
        {
            if (renderer.GetTriangles() is not { } counts)
                continue;
            if (counts.Length != sums.Length)
            {
                Log.Error($"[ProcessingData] Error! Tile数量对不上! {counts.Length} {sums.Length}");
                continue;
            }
            for (var i = 0; i < sums.Length; i++)
                sums[i] += counts[i];
        }
        manager.FlushScreenTile(sums, tileCount);
        nextTimeStamp = Time.RealNow + RendererProfilerMgr.Settings.timeInterval;
        return State.Resting;
    }
}
