using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

/// <summary>A member that is exposed to scripts, under the name that they know.</summary>
internal readonly record struct Member(string Name, ISymbol Symbol)
{
    /// <summary>Whether scripts call it; an extension method may be a variable to them instead.</summary>
    public bool IsFunction => Symbol is IMethodSymbol && Symbol.FindAttribute(ScriptAttributes.Variable) is null;
}
