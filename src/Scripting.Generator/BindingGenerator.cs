using System;
using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Scripting.Generator;

/// <summary>
/// Generates the binding between C# and scripts from the attributes on types and members. The assembly of the binding library also
/// gets that of the engine, which lies below it and can't know it.
/// </summary>
[Generator]
public sealed class BindingGenerator : IIncrementalGenerator
{
    private static readonly DiagnosticDescriptor CannotExpose = new(
        "SCRIPT001", "Member can't be exposed to scripts", "'{0}' can't be exposed to scripts: {1}", "Scripting", DiagnosticSeverity.Error, true);

    public void Initialize(IncrementalGeneratorInitializationContext context) =>
        context.RegisterSourceOutput(context.CompilationProvider, Generate);

    private static void Generate(SourceProductionContext context, Compilation compilation)
    {
        var catalog = compilation.GetTypeByMetadataName("Scripting.ScriptCatalog");
        var attributes = compilation.GetTypeByMetadataName("Engine." + ScriptAttributes.Type)?.ContainingAssembly;
        if (catalog is null || attributes is null)
            return;
        var types = TypesOf(compilation.Assembly.GlobalNamespace);
        var foreign = compilation.Assembly.GetAttributes().AsEnumerable();
        if (SymbolEqualityComparer.Default.Equals(catalog.ContainingAssembly, compilation.Assembly))
        {
            types = TypesOf(attributes.GlobalNamespace).Concat(types);
            foreign = attributes.GetAttributes().Concat(foreign);
        }
        new AssemblyBinding(compilation, context, CannotExpose).Write(types, foreign);
    }

    private static IEnumerable<INamedTypeSymbol> TypesOf(INamespaceOrTypeSymbol parent) => parent.GetMembers().SelectMany(member => member switch
    {
        INamespaceSymbol inner => TypesOf(inner),
        INamedTypeSymbol type => TypesOf(type).Prepend(type),
        _ => [],
    });
}
