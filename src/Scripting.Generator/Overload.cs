using System.Linq;
using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

/// <summary>One overload of a function: its receiver, parameters and results.</summary>
internal sealed class Overload
{
    public Overload(IMethodSymbol method)
    {
        Method = method;
        var isConstructor = method.MethodKind == MethodKind.Constructor;
        HasSelf = method.IsExtensionMethod || (!method.IsStatic && !isConstructor);
        // What scripts begin lasts as long as their game.
        Parameters = [.. method.Parameters.Skip(method.IsExtensionMethod ? 1 : 0).Where(parameter => parameter.Type.ToDisplayString() != "Engine.Lifetime?")];
        Result = isConstructor ? method.ContainingType : method.ReturnsVoid ? null : method.ReturnType;
        Results = [.. (Result is null ? [] : new[] { Result }).Concat(
            method.Parameters.Where(parameter => parameter.RefKind is RefKind.Out or RefKind.Ref).Select(parameter => parameter.Type))];
    }

    public IMethodSymbol Method { get; }

    public bool HasSelf { get; }

    public IParameterSymbol[] Parameters { get; }

    public ITypeSymbol? Result { get; }

    /// <summary>The result and after it the output parameters.</summary>
    public ITypeSymbol[] Results { get; }

    public int First => HasSelf ? 2 : 1;

    public bool TakesRest => Parameters.LastOrDefault()?.IsParams == true;

    public int MaxArguments => First - 1 + Parameters.Length;

    /// <summary>The last parameters may be left out if they are optional or nullable, or only return something.</summary>
    public int MinArguments => MaxArguments - Enumerable.Reverse(Parameters).TakeWhile(p => p.IsParams || p.RefKind == RefKind.Out || ValueCode.MayBeOmitted(p)).Count();
}
