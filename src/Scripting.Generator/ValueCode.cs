using System.Linq;
using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

/// <summary>The code by which values of a type cross between C# and scripts.</summary>
internal static class ValueCode
{
    /// <summary>Whether values of this type can cross at all.</summary>
    public static bool CanCross(this ITypeSymbol type) => type switch
    {
        IPointerTypeSymbol or IFunctionPointerTypeSymbol or ITypeParameterSymbol or IErrorTypeSymbol => false,
        IArrayTypeSymbol array => array.Rank == 1 && array.ElementType.CanCross(),
        INamedTypeSymbol named when named.IsRefLikeType => IsReadOnlySpan(named) && named.TypeArguments[0].CanCross(),
        INamedTypeSymbol named => !named.IsUnboundGenericType && named.TypeArguments.All(CanCross),
        _ => true,
    };

    /// <summary>An expression for the value at a place of the stack.</summary>
    public static string Read(ITypeSymbol type, string place)
    {
        if (type.TypeKind == TypeKind.Enum)
            return $"({type.InCode()})s.Long({place})";
        if (IsReadOnlySpan(type))
            return IsByteSpan(type) ? $"s.Bytes({place})" : $"s.Get<{((INamedTypeSymbol)type).TypeArguments[0].InCode()}[]>({place})";
        return type.SpecialType switch
        {
            SpecialType.System_Boolean => $"s.Bool({place})",
            SpecialType.System_Double => $"s.Number({place})",
            SpecialType.System_Single => $"(float)s.Number({place})",
            SpecialType.System_Int32 => $"s.Int({place})",
            SpecialType.System_Int64 => $"s.Long({place})",
            SpecialType.System_String => $"s.Text({place})",
            SpecialType.System_Byte or SpecialType.System_SByte or SpecialType.System_Int16 or SpecialType.System_UInt16 or
                SpecialType.System_UInt32 or SpecialType.System_UInt64 => $"({type.InCode()})s.Long({place})",
            _ => Maths(type) is { } maths ? $"s.{maths.Name}({place})" : $"s.Get<{type.InCode()}>({place})",
        };
    }

    /// <summary>The same for a written variable whose value comes as its numbers.</summary>
    public static string ReadParts(ITypeSymbol type, string place) => $"s.{Maths(type)!.Value.Name}Parts({place})";

    /// <summary>A condition for the choice between variants: whether a parameter of the type takes the value.</summary>
    public static string Fits(ITypeSymbol type, string place) => IsReadOnlySpan(type)
        ? $"s.Is<{((INamedTypeSymbol)type).TypeArguments[0].InCode()}[]>({place})"
        : $"s.Is<{type.InCode()}>({place})";

    /// <summary>The letter for how a result crosses that the Lua side may put together.</summary>
    public static char Shape(ITypeSymbol type) => type.SpecialType switch
    {
        SpecialType.System_Int64 => 'i',
        SpecialType.System_UInt64 => 'u',
        _ => Maths(type)?.Shape ?? 'v',
    };

    /// <summary>A statement that pushes a result in this shape.</summary>
    public static string Push(ITypeSymbol type, string value, char shape)
    {
        if (shape != 'v')
            return $"s.PushParts({value});";
        if (type.TypeKind == TypeKind.Enum)
            return $"s.Push(({((INamedTypeSymbol)type).EnumUnderlyingType!.InCode()}){value});";
        if (IsByteSpan(type))
            return $"s.Push({value});";
        if (type.IsValueType && type.OriginalDefinition.SpecialType != SpecialType.System_Nullable_T)
            return $"s.Push({value});";
        if (type.SpecialType is SpecialType.System_Object or SpecialType.None && Maths(type) is null && !IsBytes(type))
            return $"s.Push(({(IsEngineObject(type) ? "global::Engine.EngineObject" : "object")}){value});";
        return $"s.Push({value});";
    }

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

    private static bool IsBytes(ITypeSymbol type) => type is IArrayTypeSymbol { ElementType.SpecialType: SpecialType.System_Byte };

    public static bool IsByteSpan(ITypeSymbol type) =>
        IsReadOnlySpan(type) && ((INamedTypeSymbol)type).TypeArguments[0].SpecialType == SpecialType.System_Byte;

    private static bool IsReadOnlySpan(ITypeSymbol type) =>
        type is INamedTypeSymbol { Name: "ReadOnlySpan", Arity: 1 } && type.ContainingNamespace.ToDisplayString() == "System";
}
