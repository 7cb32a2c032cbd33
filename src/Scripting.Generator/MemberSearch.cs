using System;
using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

/// <summary>Finds the members of a type that scripts can use.</summary>
internal static class MemberSearch
{
    /// <summary>
    /// The type's own exposed members, those of base types that have no script class, and the inherited overloads
    /// of its methods.
    /// </summary>
    /// <param name="type">The type.</param>
    /// <param name="listed">Names of members that are exposed without an attribute.</param>
    /// <param name="isRegistered">Whether a base type has a class of its own.</param>
    public static List<Member> Find(INamedTypeSymbol type, ISet<string> listed, Func<INamedTypeSymbol, bool> isRegistered)
    {
        var found = new List<Member>();
        var isAllOpen = type.FindAttribute(ScriptAttributes.Open) is not null;
        var onlyOverloads = false;
        for (var at = type; at is not null && at.SpecialType is not (SpecialType.System_Object or SpecialType.System_ValueType); at = at.BaseType)
        {
            onlyOverloads |= !SymbolEqualityComparer.Default.Equals(at, type) && isRegistered(at);
            foreach (var symbol in at.GetMembers())
            {
                if (symbol is IMethodSymbol { IsExtensionMethod: true } || (IsConstructor(symbol) && !SymbolEqualityComparer.Default.Equals(at, type)))
                    continue;
                if (NameOf(symbol, listed, isAllOpen && !onlyOverloads) is { } name && !IsHidden(symbol, name, found, onlyOverloads))
                    found.Add(new Member(name, symbol));
            }
        }
        if (type.FindAttribute(ScriptAttributes.Type)?.Named<bool>("HasNew") == true)
            found.InsertRange(0, type.InstanceConstructors.Where(c => c.Parameters.Length == 0).Select(c => new Member("New", c)));
        // The overloads of types that aren't ours can't be renamed.
        return listed.Count == 0 ? found : [.. found.Where(member => MemberRules.HiddenBy(member, found) is null)];
    }

    /// <summary>The name under which a member is exposed; null if it isn't.</summary>
    private static string? NameOf(ISymbol symbol, ISet<string> listed, bool isAllOpen)
    {
        if (symbol.FindAttribute(ScriptAttributes.Member) is { } attribute)
            return attribute.StringArgument() ?? (IsConstructor(symbol) ? "New" : symbol.Name);
        if (symbol.DeclaredAccessibility != Accessibility.Public)
            return null;
        if (IsConstructor(symbol))
            return listed.Contains("New") || (isAllOpen && symbol is IMethodSymbol { Parameters.Length: > 0 }) ? "New" : null;
        // What describes shared state is for owners in C#.
        if (symbol is IFieldSymbol { Type.Name: "Overridable" })
            return null;
        if (symbol.IsImplicitlyDeclared || symbol is IMethodSymbol { MethodKind: not MethodKind.Ordinary } or INamedTypeSymbol)
            return null;
        return (listed.Contains(symbol.Name) || (isAllOpen && !symbol.IsOverride)) && MemberRules.Problem(symbol) is null ? symbol.Name : null;
    }

    private static bool IsHidden(ISymbol symbol, string name, List<Member> found, bool onlyOverloads)
    {
        if (symbol is not IMethodSymbol method)
            return onlyOverloads || found.Any(other => other.Name == name && other.Symbol.Kind == symbol.Kind);
        var overloads = found.Where(other => other.Name == name && other.Symbol is IMethodSymbol).ToArray();
        return (onlyOverloads && overloads.Length == 0) || overloads.Any(other => HasSameParameters((IMethodSymbol)other.Symbol, method));
    }

    private static bool IsConstructor(ISymbol symbol) => symbol is IMethodSymbol { MethodKind: MethodKind.Constructor };

    private static bool HasSameParameters(IMethodSymbol a, IMethodSymbol b) =>
        a.Parameters.Length == b.Parameters.Length &&
        a.Parameters.Zip(b.Parameters, (x, y) => SymbolEqualityComparer.Default.Equals(x.Type, y.Type)).All(same => same);
}
