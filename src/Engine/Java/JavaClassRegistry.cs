using System.Reflection;

namespace Engine;

/// <summary>
/// Maps Java class names to the C# classes that emulate them on the desktop. Most of them belong to the program, which the runtime can't refer to.
/// </summary>
public static class JavaClassRegistry
{
    private static readonly Dictionary<string, Type> Known = [];

    static JavaClassRegistry() => Add(typeof(JavaClassRegistry).Assembly);

    /// <summary>Registers an assembly's classes with a <see cref="JavaNameAttribute"/>; call it before the first Java call.</summary>
    public static void Add(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
        {
            if (type.GetCustomAttribute<JavaNameAttribute>() is { } attribute)
                Known[attribute.Name] = type;
        }
    }

    internal static Type Find(string name) =>
        Known.GetValueOrDefault(name) ?? throw new JavaException($"java.lang.ClassNotFoundException: {name}");
}
