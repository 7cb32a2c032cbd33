using System.Collections.Generic;
using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

/// <summary>A type as scripts see it.</summary>
/// <param name="Symbol">The C# type.</param>
/// <param name="Path">Its dotted name in the scripts' global table; null if it has no name there.</param>
/// <param name="IsOnDemand">Whether the name only exists once a script has required it.</param>
/// <param name="Members">The members that scripts can use.</param>
internal sealed record ExposedType(INamedTypeSymbol Symbol, string? Path, bool IsOnDemand, List<Member> Members);
