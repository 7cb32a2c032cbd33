using System.Reflection;

namespace Engine;

/// <summary>Knows the classes that take the place of the phone's Java classes on this system.</summary>
public static class JavaStandIns
{
    private static readonly Dictionary<string, Type> Known = [];

    static JavaStandIns() => Add(typeof(JavaStandIns).Assembly);

    /// <summary>Adds the marked classes of a library or program; it calls this before the first Java call.</summary>
    public static void Add(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
        {
            if (type.GetCustomAttribute<JavaNameAttribute>() is { } mark)
                Known[mark.Name] = type;
        }
    }

    internal static Type Find(string name) =>
        Known.GetValueOrDefault(name) ?? throw new JavaException($"java.lang.ClassNotFoundException: {name}");
}
