using System;
using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

/// <summary>Finds the members of a type that scripts can use.</summary>
internal static class MemberSearch
{
    /// <summary>
    /// The type's own open members, with those of types above it that have no class of their own, and the further variants
    /// of its functions that stand above it.
    /// </summary>
    /// <param name="type">The type.</param>
    /// <param name="listed">Names of members that are open without a mark.</param>
    /// <param name="isRegistered">Whether a type above it has a class of its own.</param>
    public static List<Member> Find(INamedTypeSymbol type, ISet<string> listed, Func<INamedTypeSymbol, bool> isRegistered)
    {
        var found = new List<Member>();
        var isAllOpen = type.Mark(Marks.Open) is not null;
        var onlyVariants = false;
        for (var at = type; at is not null && at.SpecialType is not (SpecialType.System_Object or SpecialType.System_ValueType); at = at.BaseType)
        {
            onlyVariants |= !SymbolEqualityComparer.Default.Equals(at, type) && isRegistered(at);
            foreach (var symbol in at.GetMembers())
            {
                if (symbol is IMethodSymbol { IsExtensionMethod: true } || (IsConstructor(symbol) && !SymbolEqualityComparer.Default.Equals(at, type)))
                    continue;
                if (NameOf(symbol, listed, isAllOpen && !onlyVariants) is { } name && !IsHidden(symbol, name, found, onlyVariants))
                    found.Add(new Member(name, symbol));
            }
        }
        if (type.Mark(Marks.Type)?.Named<bool>("HasNew") == true)
            found.AddRange(type.InstanceConstructors.Where(c => c.Parameters.Length == 0).Select(c => new Member("New", c)));
        return found;
    }

    /// <summary>The name under which a member is open; none if it isn't.</summary>
    private static string? NameOf(ISymbol symbol, ISet<string> listed, bool isAllOpen)
    {
        if (symbol.Mark(Marks.Member) is { } mark)
            return mark.Text() ?? (IsConstructor(symbol) ? "New" : symbol.Name);
        if (symbol.DeclaredAccessibility != Accessibility.Public)
            return null;
        if (IsConstructor(symbol))
            return listed.Contains("New") || (isAllOpen && !symbol.IsImplicitlyDeclared) ? "New" : null;
        if (symbol.IsImplicitlyDeclared || symbol is IMethodSymbol { MethodKind: not MethodKind.Ordinary } or INamedTypeSymbol)
            return null;
        return (listed.Contains(symbol.Name) || (isAllOpen && !symbol.IsOverride)) && MemberRules.Problem(symbol) is null ? symbol.Name : null;
    }

    private static bool IsHidden(ISymbol symbol, string name, List<Member> found, bool onlyVariants)
    {
        if (symbol is not IMethodSymbol method)
            return onlyVariants || found.Any(other => other.Name == name && other.Symbol.Kind == symbol.Kind);
        var variants = found.Where(other => other.Name == name && other.Symbol is IMethodSymbol).ToArray();
        return (onlyVariants && variants.Length == 0) || variants.Any(other => HasSameParameters((IMethodSymbol)other.Symbol, method));
    }

    private static bool IsConstructor(ISymbol symbol) => symbol is IMethodSymbol { MethodKind: MethodKind.Constructor };

    private static bool HasSameParameters(IMethodSymbol a, IMethodSymbol b) =>
        a.Parameters.Length == b.Parameters.Length &&
        a.Parameters.Zip(b.Parameters, (x, y) => SymbolEqualityComparer.Default.Equals(x.Type, y.Type)).All(same => same);
}
