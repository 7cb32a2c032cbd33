using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>Resolves class names in saved data: engine classes by their short name, all others by their full name.</summary>
internal static class TypeNames
{
    private const string OwnPrefix = "Brennik.";

    private static readonly ConcurrentDictionary<(string Name, Type Base), Type?> Known = new();

    /// <summary>Loads the program's own assemblies, whose classes cannot be found before their first use.</summary>
    static TypeNames()
    {
        foreach (var library in Assembly.GetEntryAssembly()?.GetReferencedAssemblies() ?? [])
        {
            if (library.Name!.StartsWith(OwnPrefix, StringComparison.Ordinal))
                Assembly.Load(library);
        }
    }

    /// <summary>All classes of the program's own assemblies.</summary>
    public static IEnumerable<Type> OwnTypes => AppDomain.CurrentDomain.GetAssemblies()
        .Where(static assembly => assembly.GetName().Name!.StartsWith(OwnPrefix, StringComparison.Ordinal))
        .SelectMany(static assembly => assembly.GetTypes());

    /// <summary>The class of this name that can be created and derives from the base; null if there is none.</summary>
    public static Type? Find(string name, Type baseType)
    {
        if (Known.TryGetValue((name, baseType), out var found))
            return found;
        // Reflection would parse these as generic arguments and modifiers, recursively, and load the assemblies that they name.
        if (name.Length == 0 || name.AsSpan().ContainsAny("[*&,"))
            return null;
        found = Candidates(name).FirstOrDefault(type => type is { IsAbstract: false, ContainsGenericParameters: false } && baseType.IsAssignableFrom(type));
        // A miss is not cached, because the assembly may be loaded later.
        if (found is not null)
            Known[(name, baseType)] = found;
        return found;
    }

    public static string Of(Type type) => type.Assembly == typeof(TypeNames).Assembly && type.Namespace == nameof(Engine) ? type.Name : type.FullName!;

    private static IEnumerable<Type?> Candidates(string name)
    {
        yield return typeof(TypeNames).Assembly.GetType($"{nameof(Engine)}.{name}");
        foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies())
            yield return assembly.IsDynamic ? null : assembly.GetType(name);
    }
}
