using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

/// <summary>A type without attributes that an assembly exposes to scripts.</summary>
internal sealed class ForeignType(AttributeData attribute)
{
    public INamedTypeSymbol Type { get; } = (INamedTypeSymbol)attribute.ConstructorArguments[0].Value!;

    public string Path { get; } = (string)attribute.ConstructorArguments[1].Value!;

    public HashSet<string> Members { get; } = [.. attribute.ConstructorArguments[2].Values.Select(value => (string)value.Value!)];
}
