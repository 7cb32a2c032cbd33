using System;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

/// <summary>What scripts have to pass for a C# type, which is less distinct than the type.</summary>
internal static class LuaValues
{
    [Flags]
    private enum Kinds
    {
        None = 0,
        Boolean = 1,
        Number = 2,
        Integer64 = 4,
        Character = 8,
        LongText = 16,
        Text = Character | LongText,
        Function = 32,
        Table = 64,
        Class = 128,
        Any = ~0,
    }

    /// <summary>Whether the first function takes every call that the second one would take.</summary>
    public static bool Hides(this Overload first, Overload second)
    {
        for (var count = second.MinArguments; count <= second.MaxArguments; count++)
        {
            if (count < first.MinArguments || (count > first.MaxArguments && !first.TakesRest))
                return false;
            for (var i = 0; i < count - second.First + 1; i++)
            {
                if (!Takes(first.Parameters[Math.Min(i, first.Parameters.Length - 1)], second.Parameters[i]))
                    return false;
            }
        }
        return first.HasSelf == second.HasSelf && (first.TakesRest || !second.TakesRest);
    }

    /// <summary>The name of a type's values in messages to script authors.</summary>
    public static string InScripts(this ITypeSymbol type) => KindsOf(type) switch
    {
        Kinds.Boolean => "boolean",
        Kinds.Number or Kinds.Number | Kinds.Integer64 => "number",
        Kinds.Character or Kinds.Text => "string",
        Kinds.Function => "function",
        Kinds.Table => "table",
        Kinds.Class => "class",
        Kinds.Any => "value",
        _ => Unwrap(type).Name,
    };

    private static bool Takes(IParameterSymbol first, IParameterSymbol second)
    {
        var (wide, narrow) = (TypeOf(first), TypeOf(second));
        var (wideKinds, narrowKinds) = (KindsOf(wide), KindsOf(narrow));
        if (narrowKinds != Kinds.None || wideKinds == Kinds.Any)
            return narrowKinds != Kinds.None && (wideKinds & narrowKinds) == narrowKinds;
        for (var at = narrow; at is not null; at = at.BaseType)
        {
            if (SymbolEqualityComparer.Default.Equals(at, wide))
                return true;
        }
        return narrow.AllInterfaces.Any(type => SymbolEqualityComparer.Default.Equals(type, wide));
    }

    private static ITypeSymbol TypeOf(IParameterSymbol parameter) => Unwrap(parameter.IsParams ? ValueCode.ItemOf(parameter.Type)! : parameter.Type);

    private static ITypeSymbol Unwrap(ITypeSymbol type) =>
        type is INamedTypeSymbol { OriginalDefinition.SpecialType: SpecialType.System_Nullable_T } nullable ? nullable.TypeArguments[0] : type;

    /// <summary>None for types whose objects scripts hold, and for maths types.</summary>
    private static Kinds KindsOf(ITypeSymbol type) => Unwrap(type) switch
    {
        { SpecialType: SpecialType.System_Object } => Kinds.Any,
        { SpecialType: SpecialType.System_Boolean } => Kinds.Boolean,
        { SpecialType: SpecialType.System_Char } => Kinds.Character,
        { SpecialType: SpecialType.System_String } => Kinds.Text,
        { SpecialType: SpecialType.System_Int64 or SpecialType.System_UInt64 } => Kinds.Number | Kinds.Integer64,
        { SpecialType: >= SpecialType.System_SByte and <= SpecialType.System_Double } or { TypeKind: TypeKind.Enum } => Kinds.Number,
        { TypeKind: TypeKind.Delegate } or { Name: "ScriptFunction" } => Kinds.Function,
        { Name: "Type" } => Kinds.Class,
        { Name: "ScriptTable" } => Kinds.Table | Kinds.Class,
        { } bytes when ValueCode.IsBytes(bytes) => Kinds.Text,
        { } list when ValueCode.ItemOf(list) is not null => Kinds.Table,
        INamedTypeSymbol { Name: "Dictionary" or "IDictionary" or "IReadOnlyDictionary" } => Kinds.Table,
        _ => Kinds.None,
    };
}
