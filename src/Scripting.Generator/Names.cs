using System.Collections.Generic;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

/// <summary>The names of a type: in code, at run time and in messages.</summary>
internal static class Names
{
    /// <summary>Without namespaces and outer types, as in <c>Action&lt;int, GameObject&gt;</c>.</summary>
    public static readonly SymbolDisplayFormat ShortFormat = new(
        genericsOptions: SymbolDisplayGenericsOptions.IncludeTypeParameters, miscellaneousOptions: SymbolDisplayMiscellaneousOptions.UseSpecialTypes);

    private static readonly SymbolDisplayFormat MessageFormat = new(
        typeQualificationStyle: SymbolDisplayTypeQualificationStyle.NameAndContainingTypesAndNamespaces,
        genericsOptions: SymbolDisplayGenericsOptions.IncludeTypeParameters);

    public static string InCode(this ITypeSymbol type) => type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);

    public static string InMessages(this ITypeSymbol type) => type.ToDisplayString(MessageFormat);

    /// <summary>What the runtime's Type.ToString() returns.</summary>
    public static string AtRunTime(this ITypeSymbol type)
    {
        if (type is IArrayTypeSymbol array)
            return AtRunTime(array.ElementType) + "[" + new string(',', array.Rank - 1) + "]";
        if (type is not INamedTypeSymbol named)
            return type.Name;
        var text = new StringBuilder();
        for (var at = named; at is not null; at = at.ContainingType)
            text.Insert(0, (at.ContainingType is null ? "" : "+") + at.MetadataName);
        if (!named.ContainingNamespace.IsGlobalNamespace)
            text.Insert(0, named.ContainingNamespace.ToDisplayString() + ".");
        var arguments = AllArguments(named).ToArray();
        if (arguments.Length > 0)
            text.Append('[').Append(string.Join(",", arguments.Select(AtRunTime))).Append(']');
        return text.ToString();
    }

    /// <summary>Turns a name into a valid C# identifier.</summary>
    public static string AsIdentifier(string name)
    {
        var text = new StringBuilder(name.Length);
        foreach (var character in name)
            text.Append(char.IsLetterOrDigit(character) ? character : '_');
        return text.ToString();
    }

    private static IEnumerable<ITypeSymbol> AllArguments(INamedTypeSymbol type) =>
        (type.ContainingType is null ? [] : AllArguments(type.ContainingType)).Concat(type.TypeArguments);
}
