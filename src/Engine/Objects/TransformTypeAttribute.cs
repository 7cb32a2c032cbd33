using System.Reflection;

namespace Engine;

/// <summary>Registers a subclass of <see cref="Transform"/>, so that scene files can set its fields directly on an object.</summary>
[AttributeUsage(AttributeTargets.Assembly, AllowMultiple = true)]
internal sealed class TransformTypeAttribute(Type type) : Attribute
{
    /// <summary>The plain transform first, then its registered subclasses.</summary>
    public static IReadOnlyList<Type> All { get; } =
        [typeof(Transform), .. typeof(Transform).Assembly.GetCustomAttributes<TransformTypeAttribute>().Select(attribute => attribute.Type)];

    public Type Type { get; } = type;
}
