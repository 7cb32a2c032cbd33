using System;
using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

/// <summary>Finds what some assemblies expose to scripts. The bindings and the script reference are both written from it.</summary>
internal sealed class ScriptSurface
{
    private static readonly HashSet<string> NoNames = [];

    private readonly INamedTypeSymbol[] types;
    private readonly ForeignType[] foreign;
    private readonly ForeignType[] namedBelow;

    /// <param name="assemblies">The assemblies whose types are exposed.</param>
    /// <param name="below">An assembly that is bound elsewhere; the names that it gives delegate types hold here too.</param>
    public ScriptSurface(IReadOnlyList<IAssemblySymbol> assemblies, IAssemblySymbol? below = null)
    {
        // Of two types with one path the second takes it, so their order is fixed.
        types = [.. assemblies.SelectMany(assembly => TypesOf(assembly.GlobalNamespace)).OrderBy(type => type.AtRunTime(), StringComparer.Ordinal)];
        foreign = [.. assemblies.SelectMany(ForeignTypesOf)];
        namedBelow = below is null ? [] : [.. ForeignTypesOf(below)];
    }

    /// <summary>The exposed classes, structs, enums and delegate types.</summary>
    public IEnumerable<ExposedType> Types()
    {
        foreach (var type in types.Where(HasAttribute))
        {
            var attribute = type.FindAttribute(ScriptAttributes.Type);
            var path = attribute is null ? null : ScriptAttributes.Path(type);
            yield return new ExposedType(type, path, attribute?.Named<bool>("OnDemand") == true, MemberSearch.Find(type, NoNames, IsExposed));
        }
        foreach (var type in foreign)
            yield return new ExposedType(type.Type, type.Path, false, MemberSearch.Find(type.Type, type.Members, IsExposed));
    }

    /// <summary>The exposed extension methods, in one group for each static class and the type that it extends.</summary>
    public IEnumerable<(INamedTypeSymbol Holder, ITypeSymbol Extended, List<Member> Members)> Extensions() =>
        from holder in types
        where holder.IsStatic
        from byType in ExtensionsOf(holder).GroupBy(member => ((IMethodSymbol)member.Symbol).Parameters[0].Type, SymbolEqualityComparer.Default)
        select (holder, (ITypeSymbol)byType.Key!, byType.ToList());

    /// <summary>
    /// The name of a delegate type's constructor. Every delegate type in an exposed signature has one: the name given by an
    /// attribute, or else one like <c>Std.Action_int_string</c> or <c>Engine.Camera.Callback</c>.
    /// </summary>
    public string DelegatePath(INamedTypeSymbol type)
    {
        if (HasAttribute(type))
            return ScriptAttributes.Path(type);
        if ((Find(foreign, type) ?? Find(namedBelow, type)) is { } named)
            return named.Path;
        var space = type.ContainingNamespace.IsGlobalNamespace ? "" : type.ContainingNamespace.ToDisplayString() + ".";
        var module = type.ContainingType is { } outer && HasAttribute(outer) ? ScriptAttributes.Path(outer) + "."
            : (space.StartsWith("System.", StringComparison.Ordinal) ? "Std." : space) + (type.ContainingType is null ? "" : type.ContainingType.Name + ".");
        return module + Names.AsIdentifier(type.ToDisplayString(Names.ShortFormat).Replace("[]", "s").Replace(" ", "").Replace(">", ""));
    }

    public bool IsExposed(INamedTypeSymbol type) => HasAttribute(type) || Find(foreign, type) is not null;

    private static bool HasAttribute(INamedTypeSymbol type) => type.IsScriptType() && !type.IsGenericType;

    private static ForeignType? Find(ForeignType[] known, ITypeSymbol type) => Array.Find(known, other => SymbolEqualityComparer.Default.Equals(other.Type, type));

    private static IEnumerable<ForeignType> ForeignTypesOf(IAssemblySymbol assembly) =>
        assembly.GetAttributes().Where(attribute => attribute.AttributeClass?.Name == ScriptAttributes.ForeignType).Select(attribute => new ForeignType(attribute));

    private static IEnumerable<Member> ExtensionsOf(INamedTypeSymbol holder) =>
        from method in holder.GetMembers().OfType<IMethodSymbol>()
        where method.IsExtensionMethod
        let attribute = method.FindAttribute(ScriptAttributes.Member) ?? method.FindAttribute(ScriptAttributes.Variable)
        where attribute is not null
        select new Member(attribute.StringArgument() ?? method.Name, method);

    private static IEnumerable<INamedTypeSymbol> TypesOf(INamespaceOrTypeSymbol parent) => parent.GetMembers().SelectMany(member => member switch
    {
        INamespaceSymbol inner => TypesOf(inner),
        INamedTypeSymbol type => TypesOf(type).Prepend(type),
        _ => [],
    });
}
