using System.Diagnostics;

namespace Engine;

/// <summary>
/// Assets that are being loaded. Asking for the result before it is done finishes the load on the spot. An asset that isn't
/// there is no error: the result is none.
/// </summary>
[ScriptType("Engine.AssetLoad")]
public sealed class AssetLoad : AsyncOperation
{
    /// <summary>How long loads may keep the main thread in one frame, in seconds.</summary>
    private const double Slice = 0.002;

    private static long sliceFrame = -1;
    private static double sliceUsed;

    private readonly List<StoredObject> parts = [];
    private readonly Func<EngineObject[]> find;
    private EngineObject[]? result;
    private int next;

    /// <param name="wanted">What has to be loaded, with all that it refers to.</param>
    /// <param name="find">Gives the result, once everything is loaded or if it is asked for earlier.</param>
    internal AssetLoad(IEnumerable<StoredObject> wanted, Func<EngineObject[]> find)
    {
        this.find = find;
        var seen = new HashSet<StoredObject>();
        foreach (var stored in wanted)
        {
            stored.Prepare();
            stored.CollectUnloaded(parts, seen);
        }
        Task.WhenAll(parts.Select(part => part.Decoding)).ContinueWith(_ => MainThread.Post(Build), TaskScheduler.Default);
    }

    [ScriptMember] public EngineObject? Asset => Result.Length > 0 ? Result[0] : null;

    /// <summary>All that was asked for, in packing order.</summary>
    [ScriptMember] public IReadOnlyList<EngineObject> Assets => Result;

    public override float Progress => IsDone ? 1f : parts.Count == 0 ? 0f : (float)next / (parts.Count + 1);

    private EngineObject[] Result => result ??= find();

    private void Build()
    {
        if (sliceFrame != Time.FrameCount)
        {
            sliceFrame = Time.FrameCount;
            sliceUsed = 0.0;
        }
        while (next < parts.Count && result is null)
        {
            if (sliceUsed >= Slice)
            {
                MainThread.Post(Build);
                return;
            }
            var start = Stopwatch.GetTimestamp();
            parts[next++].Get();
            sliceUsed += Stopwatch.GetElapsedTime(start).TotalSeconds;
        }
        _ = Result;
        Finish();
    }
}
