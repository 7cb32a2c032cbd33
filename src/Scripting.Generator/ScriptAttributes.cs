using System.Linq;
using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

/// <summary>Reads the attributes that expose types and members to scripts.</summary>
internal static class ScriptAttributes
{
    public const string Type = "ScriptTypeAttribute";
    public const string Open = "ScriptOpenAttribute";
    public const string Member = "ScriptMemberAttribute";
    public const string Variable = "ScriptVariableAttribute";
    public const string ForeignType = "ScriptForeignTypeAttribute";

    public static AttributeData? FindAttribute(this ISymbol symbol, string name) => symbol.GetAttributes().FirstOrDefault(
        attribute => attribute.AttributeClass?.Name == name && attribute.AttributeClass.ContainingNamespace.ToDisplayString() == "Engine");

    public static bool IsScriptType(this ISymbol type) => type.FindAttribute(Type) is not null || type.FindAttribute(Open) is not null;

    /// <summary>The attribute's first argument, a string.</summary>
    public static string? StringArgument(this AttributeData attribute) =>
        attribute.ConstructorArguments.Length > 0 ? attribute.ConstructorArguments[0].Value as string : null;

    public static T? Named<T>(this AttributeData attribute, string name) =>
        attribute.NamedArguments.FirstOrDefault(argument => argument.Key == name).Value.Value is T value ? value : default;

    /// <summary>The name of a type in messages to scripts: its full one, but engine types are known by their path.</summary>
    public static string NameInMessages(INamedTypeSymbol type) =>
        type.FindAttribute(Type)?.Named<string>("MessageName") ??
        (type.FindAttribute(Type) is not null && type.ContainingNamespace.ToDisplayString() == "Engine" ? Path(type) : type.InMessages());

    /// <summary>The dotted name of a type in the scripts' global table.</summary>
    public static string Path(INamedTypeSymbol type)
    {
        if (type.FindAttribute(Type)?.StringArgument() is { } path)
            return path;
        return type.ContainingType is { } outer ? Path(outer) + "." + type.Name : type.Name;
    }
}
