using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

/// <summary>A type without marks that an assembly opens to scripts.</summary>
internal sealed class ForeignType(AttributeData mark)
{
    public INamedTypeSymbol Type { get; } = (INamedTypeSymbol)mark.ConstructorArguments[0].Value!;

    public string Path { get; } = (string)mark.ConstructorArguments[1].Value!;

    public HashSet<string> Members { get; } = [.. mark.ConstructorArguments[2].Values.Select(value => (string)value.Value!)];
}
