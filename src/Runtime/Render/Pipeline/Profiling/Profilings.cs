namespace SrpEngine;

/// <summary>Measures the phases, steps and modules of the pipeline by name. Samples are strictly nested. Main thread only.</summary>
public static class Profilings
{
    private static readonly Dictionary<string, Stack<ProfilingSampler>> freeSampleDic = [];
    private static readonly Stack<ProfilingSampler> samplingStatck = new();

    /// <summary>The finest samples that are taken; 0 for null.</summary>
    public static ProfilingLevel maxProfillingLevel;

    public static void Begin(string name, ProfilingLevel profilingLevel)
    {
        if (maxProfillingLevel >= profilingLevel)
            Begin(name);
    }

    public static void End(string name, ProfilingLevel profilingLevel)
    {
        if (maxProfillingLevel >= profilingLevel)
            End(name);
    }

    /// <summary>Measures until the result is disposed, whatever becomes of the level meanwhile.</summary>
    public static Scope Sample(string name, ProfilingLevel profilingLevel)
    {
        if (maxProfillingLevel < profilingLevel)
            return default;
        Begin(name);
        return new Scope(name);
    }

    private static void Begin(string name)
    {
        if (!freeSampleDic.TryGetValue(name, out var free))
            freeSampleDic[name] = free = new Stack<ProfilingSampler>();
        if (!free.TryPop(out var sampler))
            sampler = new ProfilingSampler("Inl_" + name);
        samplingStatck.Push(sampler);
        sampler.Begin();
    }

    private static void End(string name)
    {
        if (samplingStatck.Count == 0)
            return;
        if (!freeSampleDic.TryGetValue(name, out var free))
        {
            Log.Error("[ProfilingSamplers] 提供的名字不匹配");
            return;
        }
        var sampler = samplingStatck.Pop();
        sampler.End();
        free.Push(sampler);
    }

    /// <summary>A sample that runs; nothing if its level is off.</summary>
    public readonly struct Scope(string? name) : IDisposable
    {
        public void Dispose()
        {
            if (name is not null)
                End(name);
        }
    }
}
