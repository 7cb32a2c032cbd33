using System.Collections;
using System.Reflection;

namespace Runtime.Tests;

/// <summary>Finds what one game leaves to the next in the same process: it belongs into a <see cref="PerGame{T}"/>, or has <see cref="OutlivesRestartAttribute"/>.</summary>
internal sealed class StaticState
{
    private const BindingFlags AllStatic = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly FieldInfo[] Fields = [.. typeof(GameRoot).Assembly.GetTypes()
        .Where(static type => !type.ContainsGenericParameters && !type.Name.Contains('<') && !type.IsDefined(typeof(OutlivesRestartAttribute), inherit: true))
        .SelectMany(static type => type.GetFields(AllStatic))
        .Where(static field => !field.IsLiteral && !field.FieldType.IsPointer && !field.FieldType.IsByRefLike && !typeof(Delegate).IsAssignableFrom(field.FieldType)
            && field.FieldType != typeof(JavaClass) && field.FieldType != typeof(JavaObject))
        .Where(static field => !IsMarked(field))
        .Where(static field => !field.IsInitOnly || typeof(IEnumerable).IsAssignableFrom(field.FieldType) && field.FieldType != typeof(string))];

    private readonly object?[] before = [.. Fields.Select(Describe)];

    public IEnumerable<string> Leftovers()
    {
        for (var i = 0; i < Fields.Length; i++)
        {
            var now = Describe(Fields[i]);
            if (!Equals(before[i], now))
                yield return $"{Fields[i].DeclaringType!.Name}.{Fields[i].Name}: {before[i] ?? "null"} -> {now ?? "null"}";
        }
    }

    public static bool IsMarked(FieldInfo field)
    {
        var property = field.Name.StartsWith('<') ? field.DeclaringType!.GetProperty(field.Name[1..field.Name.IndexOf('>')], AllStatic) : null;
        return ((MemberInfo?)property ?? field).IsDefined(typeof(OutlivesRestartAttribute));
    }

    /// <summary>A number of elements, a simple value or the class of an object.</summary>
    private static object? Describe(FieldInfo field) => field.GetValue(null) switch
    {
        null or EngineObject { IsDestroyed: true } => null,
        Array array => array.Length,
        IEnumerable and not string and var many when many.GetType().GetProperty("Count") is { } count => count.GetValue(many),
        var value => value is string or ValueType ? value : value.GetType(),
    };
}
