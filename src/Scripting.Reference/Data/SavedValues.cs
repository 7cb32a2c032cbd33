using System.Globalization;
using System.Numerics;
using Engine;

namespace Scripting.Reference;

/// <summary>The types and default values of saved fields, as the author of a file would write them.</summary>
internal static class SavedValues
{
    private static readonly Dictionary<Type, string> PlainNames = new()
    {
        [typeof(bool)] = "bool",
        [typeof(string)] = "string",
        [typeof(float)] = "number",
        [typeof(double)] = "number",
    };

    /// <summary>The name in files of a class that files name, else the short one.</summary>
    public static string NameOf(Type type)
    {
        if (type.IsGenericType)
            return type.Name.Split('`')[0];
        var isNamedInFiles = type.IsSubclassOf(typeof(EngineObject)) || (type.BaseType is { IsAbstract: true } && type.IsClass);
        return isNamedInFiles ? TypeNames.Of(type) : type.IsNested ? $"{type.DeclaringType!.Name}.{type.Name}" : type.Name;
    }

    public static string Describe(Type type)
    {
        if (ItemOf(type) is { } item)
            return $"list of {Describe(item)}";
        if (ParameterValueOf(type) is { } value)
            return Describe(value);
        return PlainNames.GetValueOrDefault(type) ?? (type.IsPrimitive ? "integer" : NameOf(type));
    }

    /// <summary>The type inside lists and volume parameters.</summary>
    public static Type ElementOf(Type type) => (ItemOf(type) ?? ParameterValueOf(type)) is { } inner ? ElementOf(inner) : type;

    /// <summary>An object as a file without any field would leave it; a subclass stands in for an abstract class.</summary>
    public static object? CreateDefault(Type type, Type[] allTypes)
    {
        var concrete = type.IsAbstract ? Array.Find(allTypes, other => other.IsSubclassOf(type) && other is { IsAbstract: false, IsVisible: true }) : type;
        if (concrete is null || concrete.ContainsGenericParameters)
            return null;
        return concrete.IsSubclassOf(typeof(Component)) ? GameObject.CreateInert("").AddComponent(concrete) : SavedType.Of(concrete).New();
    }

    /// <summary>Empty for zero values, and for those too long for a line.</summary>
    public static string Format(object? value) => value switch
    {
        true => "true",
        string { Length: > 0 } text => $"\"{text}\"",
        Enum member => member.ToString(),
        float number => number == 0f ? "" : Number(number),
        int or uint or long or byte or double => Convert.ToDouble(value) == 0.0 ? "" : Convert.ToString(value, CultureInfo.InvariantCulture)!,
        Vector2 vector => Numbers(vector.X, vector.Y),
        Vector3 vector => Numbers(vector.X, vector.Y, vector.Z),
        Vector4 vector => Numbers(vector.X, vector.Y, vector.Z, vector.W),
        Color color => Numbers(color.R, color.G, color.B, color.A),
        VolumeParameter parameter => Format(SavedType.Of(parameter.GetType()).Find("value")!.Get(parameter)),
        _ => "",
    };

    private static string Number(float number) => number.ToString("G6", CultureInfo.InvariantCulture);

    private static string Numbers(params float[] numbers) =>
        Array.TrueForAll(numbers, static number => number == 0f) ? "" : $"[{string.Join(", ", numbers.Select(Number))}]";

    private static Type? ItemOf(Type type) =>
        type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GenericTypeArguments[0] : type.GetElementType();

    private static Type? ParameterValueOf(Type type) =>
        type.IsSubclassOf(typeof(VolumeParameter)) ? type.GetProperty(nameof(VolumeParameter<>.Value))!.PropertyType : null;
}
