using System.Text.RegularExpressions;

namespace Benchmarks;

/// <summary>
/// A group of rows in the report. Every subclass is found by reflection and runs in a process of its own, in the root of the
/// repository, with the GPU's work thrown away; it needn't clean up the scene.
/// </summary>
internal abstract partial class Benchmark
{
    public const int ScreenWidth = 1334;
    public const int ScreenHeight = 768;

    /// <summary>The heading above its rows, by which <c>./bench WORD</c> selects it: the words of the class name.</summary>
    public virtual string Heading => WordStart().Replace(GetType().Name, " $0").ToLowerInvariant();

    /// <summary>Whether an offscreen display is opened before it runs.</summary>
    public virtual bool NeedsDisplay => false;

    /// <summary>Whether the driver really draws, instead of throwing the GPU's work away.</summary>
    public virtual bool NeedsRealDriver => false;

    /// <summary>All benchmarks, ordered by heading.</summary>
    public static IEnumerable<Benchmark> All() => typeof(Benchmark).Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(Benchmark)) && type != typeof(TourStop) && !type.IsAbstract)
        .Select(type => (Benchmark)Activator.CreateInstance(type)!)
        .Concat(TourStop.ForAllStops())
        .OrderBy(benchmark => benchmark.Heading, StringComparer.Ordinal);

    /// <summary>Measures and writes its rows to the <see cref="Report"/>.</summary>
    public abstract void Run();

    [GeneratedRegex("(?<!^)[A-Z]")]
    private static partial Regex WordStart();
}
