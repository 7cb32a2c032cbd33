using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

/// <summary>Decides whether a member can be exposed to scripts.</summary>
internal static class MemberRules
{
    /// <summary>Returns why the member can't be exposed, or null if it can.</summary>
    public static string? Problem(ISymbol symbol) => symbol switch
    {
        IMethodSymbol { IsGenericMethod: true } => "it is generic",
        IMethodSymbol { ReturnType.IsRefLikeType: true } method when !ValueCode.IsByteSpan(method.ReturnType) => "scripts can only get bytes from a span",
        IMethodSymbol { IsExtensionMethod: true } method when method.Parameters[0].Type is not INamedTypeSymbol => "it extends no class",
        IMethodSymbol method => method.Parameters.Select(parameter => parameter.Type).Append(method.ReturnType).Select(Problem)
            .FirstOrDefault(problem => problem is not null),
        IPropertySymbol { IsIndexer: true } => "it is an indexer",
        IPropertySymbol property => Problem(property.Type),
        IFieldSymbol field => Problem(field.Type),
        IEventSymbol handler => Problem(handler.Type),
        _ => null,
    };

    /// <summary>Whether it is a variable whose value scripts get as a copy.</summary>
    public static bool IsCopied(ISymbol symbol) => symbol switch
    {
        IPropertySymbol property => IsCopied(property.Type),
        IFieldSymbol field => IsCopied(field.Type),
        _ => false,
    };

    private static bool IsCopied(ITypeSymbol type) =>
        type is IArrayTypeSymbol ? !ValueCode.IsBytes(type) : type is { TypeKind: TypeKind.Struct, SpecialType: SpecialType.None };

    /// <summary>An earlier overload that takes every call that is meant for this one.</summary>
    public static ISymbol? HiddenBy(Member member, IEnumerable<Member> members)
    {
        if (!member.IsFunction)
            return null;
        var overload = new Overload((IMethodSymbol)member.Symbol);
        return members.Where(other => other.Name == member.Name && other.IsFunction).TakeWhile(other => !SymbolEqualityComparer.Default.Equals(other.Symbol, member.Symbol))
            .FirstOrDefault(other => new Overload((IMethodSymbol)other.Symbol).Hides(overload)).Symbol;
    }

    private static string? Problem(ITypeSymbol type) => type.CanMarshal() ? null : $"scripts can't have values of the type '{type.InMessages()}'";
}
