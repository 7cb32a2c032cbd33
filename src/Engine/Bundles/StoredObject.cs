using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>One object in an open bundle, loaded or not. Holds it as long as the bundle is open.</summary>
internal sealed class StoredObject(Bundle bundle, StoredAsset asset, AssetKind kind, string name, string entry, string[] links)
{
    /// <summary>How many assets may be loading inside each other, each for a reference of the one before.</summary>
    private const int MaxLinkDepth = 500;

    /// <summary>Where each loaded object came from.</summary>
    private static readonly ConditionalWeakTable<EngineObject, StoredObject> Origins = [];

    /// <summary>The nesting of the running loads; main thread only.</summary>
    private static int linkDepth;

    private EngineObject? loaded;
    private WeakReference<EngineObject>? weak;
    private Task<object?>? decoding;
    private bool isCreating;

    /// <summary>How many loads have handed the object out and not been ended by <see cref="EndUse"/>.</summary>
    private int useCount;

    public Bundle Bundle { get; } = bundle;

    public StoredAsset Asset { get; } = asset;

    public AssetKind Kind { get; } = kind;

    public string Name { get; } = name;

    /// <summary>Why the object can't be loaded. It is kept, so that the failure is logged once and not at every use.</summary>
    public string? Error { get; private set; }

    public IReadOnlyList<string> LinkNames => links;

    /// <summary>The file in the archive.</summary>
    public string Entry => entry;

    /// <summary>All textures with the same content, itself included; empty for an object of another kind.</summary>
    public StoredObject[] Twins { get; set; } = [];

    /// <summary>The CRC-32 of what is stored.</summary>
    public uint Checksum => Bundle.ChecksumOf(entry);

    /// <summary>The objects that this one refers to, as far as their bundles are open.</summary>
    public IEnumerable<StoredObject> Links => links.Select(link => Locate(link, typeof(EngineObject))).OfType<StoredObject>();

    /// <summary>The file's name and the object's, which is null if a link names none.</summary>
    public static (string Asset, string? Part) Split(string link)
    {
        var hash = link.IndexOf('#');
        return hash < 0 ? (link, null) : (link[..hash], link[(hash + 1)..]);
    }

    /// <summary>The object of this type that a full name, with or without "#part", stands for; null if its bundle isn't open.</summary>
    public StoredObject? Locate(string link, Type type)
    {
        var (name, part) = Split(link);
        if (Bundle.FindFullName(name)?.Find(type, part) is { } own)
            return own;
        foreach (var other in Bundle.Searchable)
        {
            if (other.FindFullName(name)?.Find(type, part) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>Makes a loaded data asset or material what its file says again, unless its class has <see cref="OutlivesRestartAttribute"/>.</summary>
    public void Restore()
    {
        if (loaded == null || loaded is not (DataAsset or Material) || loaded.GetType().IsDefined(typeof(OutlivesRestartAttribute), inherit: true))
            return;
        if (Decode() is not { } decoded)
            return;
        var fresh = Kind.Create(decoded, new StoredSource(this));
        if (loaded is Material material)
            material.Become((Material)fresh);
        else
            ((DataAsset)loaded).Become((DataAsset)fresh);
    }

    /// <summary>What its kind reads.</summary>
    public byte[] ReadContent() => Bundle.ReadEntry(entry);

    /// <summary>The object; loads it if necessary, using a worker's decoded data if there is any.</summary>
    public EngineObject? Get()
    {
        if (loaded != null)
            return loaded;
        if (Error is not null || Bundle == null)
            return null;
        if (isCreating)
        {
            Log.Warning($"'{Asset.Name}' needs itself to be loaded.");
            return null;
        }
        if (linkDepth == MaxLinkDepth || (linkDepth > 0 && !RuntimeHelpers.TryEnsureSufficientExecutionStack()))
            throw new InsufficientExecutionStackException();
        foreach (var link in Links)
            link.Prepare();
        var decoded = ReuseTwin() ?? (decoding is null ? Decode() : decoding.GetAwaiter().GetResult());
        decoding = null;
        if (decoded is null)
            return null;
        var isOutermost = linkDepth++ == 0;
        var isComplete = false;
        isCreating = true;
        try
        {
            var made = Kind.Create(decoded, new StoredSource(this));
            Publish(made);
            if (made is DataAsset data)
                data.Enable();
            isComplete = true;
        }
        // A chain of references that is too long fails the asset at its head; those further down may still load by themselves.
        catch (Exception e) when (isOutermost || e is not InsufficientExecutionStackException)
        {
            Report(e);
        }
        finally
        {
            linkDepth--;
            isCreating = false;
            if (!isComplete)
                loaded = null;
        }
        return loaded;
    }

    /// <summary>The object for somebody outside the bundles, if it is of this type. It stays loaded until <see cref="EndUse"/>.</summary>
    public EngineObject? Use(Type type)
    {
        if (Get() is not { } asset || !type.IsInstanceOfType(asset))
            return null;
        useCount++;
        return asset;
    }

    /// <returns>Whether nobody outside the bundles uses the object any more.</returns>
    public bool EndUse()
    {
        useCount = Math.Max(useCount - 1, 0);
        return useCount == 0;
    }

    /// <summary>Makes a new object known, also before it is complete, since its links may lead back to it. One that is read to restore this one stays unknown.</summary>
    public void Publish(EngineObject made)
    {
        if (loaded != null)
            return;
        if (made.Name.Length == 0)
            made.Name = Name;
        loaded = made;
        useCount = 0;
        Origins.AddOrUpdate(made, this);
        Bundle.PrepareUnloading();
    }

    /// <summary>Starts reading and decoding the object and its dependencies on worker threads.</summary>
    public void Prepare()
    {
        var pending = new Stack<StoredObject>([this]);
        while (pending.TryPop(out var next))
        {
            if (next.loaded != null || next.Error is not null || next.decoding is not null || next.ReuseTwin() is not null)
                continue;
            next.decoding = Array.Find(next.Twins, static twin => twin.decoding is not null)?.decoding ?? Task.Run(next.Decode);
            foreach (var link in next.Links)
                pending.Push(link);
        }
    }

    /// <summary>Appends this object's unloaded dependencies and then the object itself (post-order).</summary>
    public void CollectUnloaded(List<StoredObject> parts, HashSet<StoredObject> seen)
    {
        // The search keeps its own stack, since a chain of references can be longer than the call stack allows.
        var pending = new Stack<(StoredObject Object, bool IsExpanded)>([(this, false)]);
        while (pending.TryPop(out var next))
        {
            if (next.IsExpanded)
            {
                parts.Add(next.Object);
            }
            else if (next.Object.loaded == null && seen.Add(next.Object))
            {
                pending.Push((next.Object, true));
                foreach (var link in next.Object.Links.Reverse())
                    pending.Push((link, false));
            }
        }
    }

    /// <summary>The stored object that an asset was loaded from, while it is held.</summary>
    public static StoredObject? Find(EngineObject asset) =>
        Origins.TryGetValue(asset, out var origin) && ReferenceEquals(origin.loaded, asset) ? origin : null;

    /// <summary>Whether this object is loaded and references the other one.</summary>
    public bool RefersTo(StoredObject other) =>
        loaded != null && Links.Contains(other);

    public Task Decoding => decoding ?? Task.CompletedTask;

    /// <summary>Drops the loaded object and optionally destroys it.</summary>
    public void Release(bool destroy)
    {
        var held = loaded;
        loaded = null;
        decoding = null;
        // Whoever keeps the object would keep the whole bundle with it.
        if (!ReferenceEquals(held, null))
            Origins.Remove(held);
        if (destroy)
            EngineObject.DestroyNow(held);
    }

    /// <summary>Turns the reference to the object into a weak one, so that only its users keep it alive.</summary>
    public void Weaken()
    {
        if (loaded == null || loaded.HideFlags.HasFlag(HideFlags.DontUnload))
            return;
        weak = new WeakReference<EngineObject>(loaded);
        loaded = null;
    }

    /// <summary>Makes the reference strong again if the object survived the collection.</summary>
    public void Recover()
    {
        if (weak is not null && weak.TryGetTarget(out var survivor))
            loaded = survivor;
        weak = null;
    }

    private object? ReuseTwin()
    {
        foreach (var twin in Twins)
        {
            if (twin.loaded != null && Kind.Reuse(twin.loaded) is { } decoded)
                return decoded;
        }
        return null;
    }

    private object? Decode()
    {
        try
        {
            return Kind.Decode(ReadContent(), new StoredSource(this));
        }
        catch (Exception) when (Bundle.IsDestroyed)
        {
            return null; // closed meanwhile
        }
        catch (Exception e)
        {
            Report(e);
            return null;
        }
    }

    private void Report(Exception e)
    {
        // Bad data needs only its message; any other exception is a bug and needs its stack trace.
        var reason = e switch
        {
            InsufficientExecutionStackException => "its chain of references is too long",
            InvalidDataException or IOException => e.Message,
            _ => e.ToString(),
        };
        Error = $"The asset '{Asset.Name}' of the bundle '{Bundle.Name}' can't be loaded: {reason}";
        Log.Error(Error);
    }
}
