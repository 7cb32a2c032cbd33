namespace Brennik;

/// <summary>The references of one kind by the id of their holder, and the assets whose release is pending.</summary>
/// <param name="free">Releases an asset to its pool.</param>
internal sealed class ReferenceTable<TReference, TAsset>(Action<TAsset> free)
    where TReference : AssetReference<TAsset>, new()
    where TAsset : EngineObject
{
    private readonly WeakDictionary<int, TReference> references = new();
    private readonly List<TAsset> needRelease = [];
    private readonly List<TAsset> releasing = [];

    /// <summary>The holder's reference; created on demand.</summary>
    public TReference Get(EngineObject holder)
    {
        if (references.TryGetValue(holder.InstanceId, out var reference))
            return reference!;
        reference = new TReference();
        references.Add(holder.InstanceId, reference);
        return reference;
    }

    /// <summary>May be called from any thread.</summary>
    public void Release(TAsset asset)
    {
        lock (needRelease)
        {
            needRelease.Add(asset);
        }
    }

    /// <summary>Performs the pending releases.</summary>
    public void Drain()
    {
        lock (needRelease)
        {
            releasing.AddRange(needRelease);
            needRelease.Clear();
        }
        foreach (var asset in releasing)
        {
            // Its bundle may have been closed first.
            if (asset != null)
                free(asset);
        }
        releasing.Clear();
    }

    public void GC() => references.GC();
}
