using System.Linq;
using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

/// <summary>Reads the attributes that open types and members to scripts.</summary>
internal static class Marks
{
    public const string Type = "ScriptTypeAttribute";
    public const string Open = "ScriptOpenAttribute";
    public const string Member = "ScriptMemberAttribute";
    public const string Variable = "ScriptVariableAttribute";
    public const string ForeignType = "ScriptForeignTypeAttribute";

    public static AttributeData? Mark(this ISymbol symbol, string name) => symbol.GetAttributes().FirstOrDefault(
        mark => mark.AttributeClass?.Name == name && mark.AttributeClass.ContainingNamespace.ToDisplayString() == "Engine");

    public static bool IsScriptType(this ISymbol type) => type.Mark(Type) is not null || type.Mark(Open) is not null;

    /// <summary>The mark's first argument, a text.</summary>
    public static string? Text(this AttributeData mark) =>
        mark.ConstructorArguments.Length > 0 ? mark.ConstructorArguments[0].Value as string : null;

    public static T? Named<T>(this AttributeData mark, string name) =>
        mark.NamedArguments.FirstOrDefault(argument => argument.Key == name).Value.Value is T value ? value : default;

    /// <summary>The dotted name of a type in the scripts' global table.</summary>
    public static string Path(INamedTypeSymbol type)
    {
        if (type.Mark(Type)?.Text() is { } path)
            return path;
        return type.ContainingType is { } outer ? Path(outer) + "." + type.Name : type.Name;
    }
}
