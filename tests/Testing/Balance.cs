using System.Reflection;

namespace Testing;

/// <summary>Finds what a test, or the code under test, has left behind: overrides in force and listeners of public static events.</summary>
internal sealed class Balance
{
    private static readonly FieldInfo[] Events = [.. AppDomain.CurrentDomain.GetAssemblies()
        .Where(static assembly => assembly.GetName().Name is "Brennik.Engine" or "Brennik.Runtime" or "Brennik.Player")
        .SelectMany(static assembly => assembly.GetTypes())
        .Where(static type => !type.ContainsGenericParameters)
        .SelectMany(static type => type.GetEvents(BindingFlags.Static | BindingFlags.Public))
        .Select(static e => e.DeclaringType!.GetField(e.Name, BindingFlags.Static | BindingFlags.NonPublic))
        .OfType<FieldInfo>()];

    private readonly int[] before = CountListeners();

    /// <summary>One line for each thing that is still there.</summary>
    public IEnumerable<string> Leftovers()
    {
        foreach (var target in Overridable.Overridden)
            yield return $"{target} is still overridden";
        var now = CountListeners();
        for (var i = 0; i < now.Length; i++)
        {
            if (now[i] > before[i])
                yield return $"{Events[i].DeclaringType!.Name}.{Events[i].Name} has {now[i] - before[i]} listeners more than before";
        }
    }

    private static int[] CountListeners() => [.. Events.Select(static e => ((e.GetValue(null) as Delegate)?.GetInvocationList() ?? []).Count(IsOwned))];

    // Static code listens for good, from its first use on.
    private static bool IsOwned(Delegate listener) => listener.Target is { } target && target.GetType().Name != "<>c";
}
