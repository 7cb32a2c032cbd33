namespace Engine;

/// <summary>
/// An asynchronous asset load. Reading the result early completes the load synchronously. An asset that isn't
/// there is not an error: the result is null.
/// </summary>
[ScriptType("Engine.AssetLoad")]
public sealed class AssetLoad : AsyncOperation
{
    private readonly List<StoredObject> pending = [];
    private readonly Func<EngineObject[]> find;
    private EngineObject[]? result;
    private int next;

    /// <param name="wanted">The objects to load; their dependencies are loaded too.</param>
    /// <param name="find">Produces the result when everything is loaded, or when it is read early.</param>
    internal AssetLoad(IEnumerable<StoredObject> wanted, Func<EngineObject[]> find)
    {
        this.find = find;
        var seen = new HashSet<StoredObject>();
        foreach (var stored in wanted)
        {
            stored.Prepare();
            stored.CollectUnloaded(pending, seen);
        }
        MainThread.PostAfter(Task.WhenAll(pending.Select(stored => stored.Decoding)), Build);
    }

    [ScriptMember] public EngineObject? Asset => Result.Length > 0 ? Result[0] : null;

    /// <summary>All requested assets, in packing order.</summary>
    [ScriptMember] public IReadOnlyList<EngineObject> Assets => Result;

    /// <summary>Whether reading the result takes no time, since all of it is loaded.</summary>
    public bool IsReady => next == pending.Count;

    public override float Progress => IsDone ? 1f : pending.Count == 0 ? 0f : (float)next / (pending.Count + 1);

    private EngineObject[] Result => result ??= find();

    private void Build()
    {
        while (next < pending.Count && result is null)
        {
            if (LoadBudget.IsSpent)
            {
                MainThread.Post(Build);
                return;
            }
            LoadBudget.Run(() => pending[next++].Get());
        }
        _ = Result;
        Finish();
    }
}
