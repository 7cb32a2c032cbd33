using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

/// <summary>Collects the delegate types that are marshalled, so that functions can become callbacks of them.</summary>
internal sealed class CallbackTypes(Compilation compilation)
{
    private readonly Dictionary<string, INamedTypeSymbol> found = [];

    public IEnumerable<KeyValuePair<string, INamedTypeSymbol>> Found => found.OrderBy(pair => pair.Key, System.StringComparer.Ordinal);

    /// <summary>Adds a type if it is a delegate, along with the delegate types in its signature or type arguments.</summary>
    public void Add(ITypeSymbol type)
    {
        if (type is IArrayTypeSymbol array)
            Add(array.ElementType);
        if (type is not INamedTypeSymbol named)
            return;
        foreach (var argument in named.TypeArguments)
            Add(argument);
        if (named is not { TypeKind: TypeKind.Delegate, DelegateInvokeMethod: { } invoke } || found.ContainsKey(named.AtRunTime()) || !CanMarshal(named, invoke))
            return;
        found.Add(named.AtRunTime(), named);
        foreach (var parameter in invoke.Parameters)
            Add(parameter.Type);
        Add(invoke.ReturnType);
    }

    private bool CanMarshal(INamedTypeSymbol type, IMethodSymbol invoke) =>
        MemberRules.Problem(invoke) is null && invoke.Parameters.All(parameter => parameter.RefKind == RefKind.None) &&
        compilation.IsSymbolAccessibleWithin(type, compilation.Assembly);
}
