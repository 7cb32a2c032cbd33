namespace Engine;

/// <summary>
/// Compiles the variants of a <see cref="ShaderVariantList"/> on a thread of its own, before anything draws with them. The main thread
/// takes the programs over by the hash of their code, and compiles itself what isn't ready.
/// </summary>
public static class ShaderPrecompiler
{
    private const string Indent = "    ";

    private static readonly object Gate = new();

    /// <summary>What the thread has still to do, in the order of the list.</summary>
    private static readonly PriorityQueue<(ShaderFile File, ShaderVariantKey Variant), int> Waiting = new();

    /// <summary>
    /// The keywords that only some quality levels switch on, as long as they are off. Variants with one of them come last, and wait as code: most
    /// players stay at one level, and each program takes memory.
    /// </summary>
    private static readonly HashSet<string> Unused = ["SHADER_QUALITY_MID", "SHADER_QUALITY_LOW", "_MAIN_LIGHT_SHADOWS_CASCADE"];

    private static readonly PriorityQueue<(ShaderFile File, ShaderVariantKey Variant), int> OfOtherLevels = new();

    private static readonly Dictionary<UInt128, ReadyProgram> Ready = [];

    /// <summary>The programs that the main thread has, which needn't be compiled a second time.</summary>
    private static readonly HashSet<UInt128> Taken = [];

    /// <summary>What was drawn with so far, in the order of the first use.</summary>
    private static readonly OrderedDictionary<string, bool> Used = [];

    private static ILookup<string, (ShaderVariantKey Variant, int Order)>? variants;
    private static Thread? thread;
    private static SharedContext? context;
    private static UInt128 current;
    private static bool isIdle;
    private static bool isStopping;

    /// <summary>Whether there are variants of the current quality level left to compile.</summary>
    internal static bool IsBusy
    {
        get
        {
            lock (Gate)
                return thread is { IsAlive: true } && (!isIdle || Waiting.Count > 0);
        }
    }

    /// <summary>Begins with the embedded shaders; those of bundles follow when they are loaded.</summary>
    public static void Start(ShaderVariantList list)
    {
        if (thread is not null || Display.ShareContext() is not { } shared)
            return;
        context = shared;
        variants = list.Variants.Select(static (text, i) => (Variant: ShaderVariantKey.Parse(text)!, Order: i))
            .Where(static entry => entry.Variant is not null)
            .ToLookup(static entry => entry.Variant.Shader);
        thread = new Thread(Work) { Name = "Shader compiler", IsBackground = true };
        thread.Start();
    }

    /// <summary>Says whether the current quality level draws with one of the keywords that only some levels use.</summary>
    public static void SetQualityKeyword(string keyword, bool on)
    {
        // Only the caller's thread changes the set.
        if (Unused.Contains(keyword) != on)
            return;
        lock (Gate)
        {
            if (!on)
            {
                Unused.Add(keyword);
                return;
            }
            Unused.Remove(keyword);
            Waiting.EnqueueRange(OfOtherLevels.UnorderedItems);
            OfOtherLevels.Clear();
            Monitor.PulseAll(Gate);
        }
    }

    /// <summary>Writes the variants that were drawn with so far as a list that names them, after those that it has already.</summary>
    public static void Save(string path)
    {
        var known = File.Exists(path) ? File.ReadLines(path).Where(static line => line.StartsWith(Indent, StringComparison.Ordinal)) : [];
        var lines = known.Select(static line => line.Trim().Trim(',')).Union(Used.Keys.Select(static variant => $"\"{variant}\""));
        File.WriteAllText(path, $"{{\n  \"class\": \"{nameof(ShaderVariantList)}\",\n  \"variants\": [\n{string.Join(",\n", lines.Select(static line => Indent + line))}\n  ]\n}}\n");
    }

    /// <summary>Compiles the listed variants of a shader that has been loaded.</summary>
    internal static void Add(ShaderFile file)
    {
        if (variants?[file.Name] is not { } known)
            return;
        lock (Gate)
        {
            foreach (var (variant, order) in known)
                Waiting.Enqueue((file, variant), order);
            Monitor.PulseAll(Gate);
        }
    }

    /// <summary>Whether a program is compiled and waits to be taken.</summary>
    internal static bool IsReady(UInt128 hash)
    {
        lock (Gate)
            return Ready.ContainsKey(hash);
    }

    /// <summary>Hands a program over; 0 if nobody has begun to compile it.</summary>
    internal static uint Take(UInt128 hash)
    {
        lock (Gate)
        {
            while (current == hash)
                Monitor.Wait(Gate);
            Taken.Add(hash);
            return Ready.Remove(hash, out var program) ? program.Load(GraphicsDevice.Gl) : 0;
        }
    }

    /// <summary>Called when a program ends, which may be needed again.</summary>
    internal static void GiveBack(UInt128 hash)
    {
        lock (Gate)
            Taken.Remove(hash);
    }

    internal static void NoteUse(ShaderVariantKey variant) => Used.TryAdd(variant.ToString(), true);

    /// <summary>Called before the display closes or the process ends.</summary>
    internal static void Stop()
    {
        lock (Gate)
        {
            isStopping = true;
            Monitor.PulseAll(Gate);
        }
        thread?.Join();
        context?.Dispose();
        (thread, context, variants, isStopping) = (null, null, null, false);
        Waiting.Clear();
        OfOtherLevels.Clear();
        foreach (var program in Ready.Values)
            program.Release();
        Ready.Clear();
    }

    private static void Work()
    {
        if (!context!.MakeCurrent(true))
            return;
        foreach (var shader in variants!)
        {
            if (ShaderLibrary.Parse(shader.Key) is { } file)
                Add(file);
        }
        while (Next() is var (file, variant, isOfOtherLevel))
            Compile(file, variant, isOfOtherLevel);
        context.MakeCurrent(false);
    }

    private static (ShaderFile File, ShaderVariantKey Variant, bool IsOfOtherLevel)? Next()
    {
        lock (Gate)
        {
            while (!isStopping)
            {
                isIdle = !Waiting.TryDequeue(out var entry, out var order);
                if (!isIdle && entry.Variant.Keywords.Any(Unused.Contains))
                    OfOtherLevels.Enqueue(entry, order);
                else if (!isIdle || OfOtherLevels.TryDequeue(out entry, out _))
                    return (entry.File, entry.Variant, IsOfOtherLevel: isIdle);
                else
                    Monitor.Wait(Gate);
            }
            return null;
        }
    }

    private static void Compile(ShaderFile file, ShaderVariantKey variant, bool isOfOtherLevel)
    {
        if (variant.Find(file) is not { } source)
            return;
        lock (Gate)
        {
            if (Taken.Contains(source.Hash) || IsReady(source.Hash))
                return;
            current = source.Hash;
        }
        // Errors are logged when the main thread compiles it again, to draw with it.
        var program = source.Link(GraphicsDevice.Gl, logsErrors: false);
        var ready = program == 0 ? null : new ReadyProgram(GraphicsDevice.Gl, program, asCode: isOfOtherLevel);
        lock (Gate)
        {
            current = default;
            if (ready is not null)
                Ready.Add(source.Hash, ready);
            Monitor.PulseAll(Gate);
        }
    }
}
