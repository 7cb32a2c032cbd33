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
        var isBindingLibrary = SymbolEqualityComparer.Default.Equals(catalog.ContainingAssembly, compilation.Assembly);
        var surface = isBindingLibrary ? new ScriptSurface([attributes, compilation.Assembly]) : new ScriptSurface([compilation.Assembly], below: attributes);
        new AssemblyBinding(compilation, context, CannotExpose).Write(surface);
    }
}
