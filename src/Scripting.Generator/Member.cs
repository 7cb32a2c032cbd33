using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

/// <summary>A member that is exposed to scripts, under the name that they know.</summary>
internal readonly record struct Member(string Name, ISymbol Symbol);
