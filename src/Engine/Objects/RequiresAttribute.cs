using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>Declares a component that is added automatically along with the attributed one.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class RequiresAttribute(Type type) : Attribute
{
    private static readonly ConcurrentDictionary<Type, Type[]> Known = new();

    public Type Type { get; } = type;

    internal static Type[] Of(Type type) =>
        Known.GetOrAdd(type, static t => [.. t.GetCustomAttributes<RequiresAttribute>(inherit: true).Select(attribute => attribute.Type)]);
}
