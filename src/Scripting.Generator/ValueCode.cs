using System.Linq;
using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

/// <summary>Generates the code that marshals values of a type between C# and scripts.</summary>
internal static class ValueCode
{
    /// <summary>Whether values of this type can be marshalled at all.</summary>
    public static bool CanMarshal(this ITypeSymbol type) => type switch
    {
        IPointerTypeSymbol or IFunctionPointerTypeSymbol or ITypeParameterSymbol or IErrorTypeSymbol => false,
        IArrayTypeSymbol array => array.Rank == 1 && array.ElementType.CanMarshal(),
        INamedTypeSymbol named when named.IsRefLikeType => IsReadOnlySpan(named) && named.TypeArguments[0].CanMarshal(),
        INamedTypeSymbol named => !named.IsUnboundGenericType && named.TypeArguments.All(CanMarshal),
        _ => true,
    };

    /// <summary>An expression for the value at a stack index.</summary>
    public static string Read(ITypeSymbol type, string index) => IsByteSpan(type) ? $"s.Bytes({index})" : $"s.Get<{InStack(type)}>({index})";

    /// <summary>The same, but what the parameter or variable can't take is an error.</summary>
    public static string ReadRequired(ISymbol target, ITypeSymbol type, string index) =>
        IsRequired(target, type) && !IsByteSpan(type)
            ? $"{Read(type, index)} ?? throw s.Missing({index}, \"{type.InScripts()}\")"
            : Checked(target, type, Read(type, index), index);

    /// <summary>Whether a parameter or variable of this type rejects nil.</summary>
    public static bool IsRequired(ISymbol target, ITypeSymbol type) =>
        ((type.IsReferenceType && type.NullableAnnotation == NullableAnnotation.NotAnnotated) || IsReadOnlySpan(type)) &&
        !HasAttribute(target, "AllowNullAttribute") && type.FindAttribute(ScriptAttributes.Type)?.Named<bool>("MayBeNil") != true;

    /// <summary>Whether a script may leave out the parameter if it is the last one.</summary>
    public static bool MayBeOmitted(IParameterSymbol parameter) =>
        parameter.IsOptional || parameter.Type.NullableAnnotation == NullableAnnotation.Annotated;

    /// <summary>Whether the method fills the list that it is given.</summary>
    public static bool IsFilled(IParameterSymbol parameter) => HasAttribute(parameter, "FilledAttribute");

    /// <summary>Adds the check for numbers that must be finite.</summary>
    private static string Checked(ISymbol target, ITypeSymbol type, string value, string index) =>
        (HasAttribute(target, "FiniteAttribute") || (target is IParameterSymbol && HasAttribute(target.ContainingSymbol, "FiniteAttribute"))) &&
        (type.SpecialType is SpecialType.System_Single or SpecialType.System_Double || Maths(type) is not null)
            ? $"s.Finite({value}, {index})"
            : value;

    private static bool HasAttribute(ISymbol target, string name) =>
        target.GetAttributes().Any(attribute => attribute.AttributeClass?.Name == name) ||
        // In a compiled library the setter's parameter has the attribute.
        (target is IPropertySymbol { SetMethod: { } set } && HasAttribute(set.Parameters.Last(), name));

    /// <summary>An expression for a setter's value, which arrives as separate components.</summary>
    public static string ReadParts(ISymbol target, ITypeSymbol type, string index) => Checked(target, type, $"s.{Maths(type)!.Value.Name}Parts({index})", index);

    /// <summary>A condition for overload resolution: whether a parameter of the type accepts the value.</summary>
    public static string Fits(ITypeSymbol type, string index) => $"s.Is<{InStack(type)}>({index})";

    /// <summary>The type as which a value is read: for a span it is an array.</summary>
    private static string InStack(ITypeSymbol type) => IsReadOnlySpan(type) ? ItemOf(type)!.InCode() + "[]" : type.InCode();

    /// <summary>The shape character of a type, which tells the Lua side how to assemble a result.</summary>
    public static char Shape(ITypeSymbol type) => type.SpecialType switch
    {
        SpecialType.System_Int64 => 'i',
        SpecialType.System_UInt64 => 'u',
        _ => Maths(type)?.Shape ?? 'v',
    };

    /// <summary>A statement that pushes a result in this shape.</summary>
    public static string Push(ITypeSymbol type, string value, char shape) =>
        shape != 'v' ? $"s.PushParts({value});" : $"s.Push({Cast(type)}{value});";

    /// <summary>Spares the generic method what it can't do as fast: it would box an enum, and ask each object what it is.</summary>
    private static string Cast(ITypeSymbol type) =>
        type is INamedTypeSymbol { EnumUnderlyingType: { } integer } ? $"({integer.InCode()})"
        : IsEngineObject(type) ? "(global::Engine.EngineObject)" : "";

    public static bool IsEngineObject(ITypeSymbol type)
    {
        for (var at = type; at is not null; at = at.BaseType)
        {
            if (at.Name == "EngineObject" && at.ContainingNamespace?.ToDisplayString() == "Engine")
                return true;
        }
        return false;
    }

    private static (string Name, char Shape)? Maths(ITypeSymbol type) => type.InCode() switch
    {
        "global::System.Numerics.Vector2" => ("Vector2", '2'),
        "global::System.Numerics.Vector3" => ("Vector3", '3'),
        "global::System.Numerics.Vector4" => ("Vector4", '4'),
        "global::System.Numerics.Quaternion" => ("Quaternion", 'q'),
        "global::Engine.Color" => ("Color", 'c'),
        _ => null,
    };

    /// <summary>Whether scripts have the value as a string of bytes.</summary>
    public static bool IsBytes(ITypeSymbol type) => type is IArrayTypeSymbol { ElementType.SpecialType: SpecialType.System_Byte } || IsByteSpan(type);

    /// <summary>The type of a list's items, or null for any other type.</summary>
    public static ITypeSymbol? ItemOf(ITypeSymbol type) => type switch
    {
        IArrayTypeSymbol array => array.ElementType,
        INamedTypeSymbol { Name: "List" or "IList" or "IReadOnlyList" or "IEnumerable" or "ReadOnlySpan", Arity: 1 } list => list.TypeArguments[0],
        _ => null,
    };

    public static bool IsByteSpan(ITypeSymbol type) =>
        IsReadOnlySpan(type) && ((INamedTypeSymbol)type).TypeArguments[0].SpecialType == SpecialType.System_Byte;

    private static bool IsReadOnlySpan(ITypeSymbol type) =>
        type is INamedTypeSymbol { Name: "ReadOnlySpan", Arity: 1 } && type.ContainingNamespace.ToDisplayString() == "System";
}
