/*
 * Generates the other half of partial properties that carry an attribute. Initialize selects the
 * properties, Describe turns each into a file name and source text, and the output step adds that
 * as a file. The generated getter reads a private field, and the setter writes through a static
 * state object that can reach the field by reference.
 */
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Analyzers;

/// <summary>
/// Writes the body of a partial property with [Overridable], and beside it a state that features can override: for "Color" that is
/// "ColorState".
/// </summary>
[Generator]
public sealed class OverridableGenerator : IIncrementalGenerator
{
    /// <summary>
    /// Types are written with their full names and their nullable marks, so the generated file
    /// needs no using directives.
    /// </summary>
    private static readonly SymbolDisplayFormat TypeFormat = SymbolDisplayFormat.FullyQualifiedFormat
        .AddMiscellaneousOptions(SymbolDisplayMiscellaneousOptions.IncludeNullableReferenceTypeModifier);

    public void Initialize(IncrementalGeneratorInitializationContext context) => context.RegisterSourceOutput(
        context.SyntaxProvider.ForAttributeWithMetadataName("Engine.OverridableAttribute", static (node, _) => ((PropertyDeclarationSyntax)node).Modifiers.Any(SyntaxKind.PartialKeyword), Describe),
        static (output, source) => output.AddSource(source.File, source.Text));

    /// <summary>
    /// Returns plain strings, not symbols: they compare by value, so a property whose text stays
    /// the same causes no new output.
    /// </summary>
    private static (string File, string Text) Describe(GeneratorAttributeSyntaxContext context, System.Threading.CancellationToken token)
    {
        var property = (IPropertySymbol)context.TargetSymbol;
        var owner = property.ContainingType;
        var type = property.Type.ToDisplayString(TypeFormat);
        // The optional name of a method to call on a change; null if the attribute has no
        // argument.
        var onChanged = context.Attributes[0].ConstructorArguments.FirstOrDefault().Value as string;
        var field = "overridable" + property.Name;
        // Generated files don't take over the project's nullable setting, so it is switched on
        // here.
        var text = new StringBuilder("#nullable enable\n");
        if (!owner.ContainingNamespace.IsGlobalNamespace)
            text.Append($"namespace {owner.ContainingNamespace.ToDisplayString()};\n");
        // Only the bare name is written, so the owner must be a partial, top-level class without
        // type parameters.
        text.Append($"{(owner.IsStatic ? "static " : "")}partial class {owner.Name}\n{{\n");
        text.Append($"    private {(property.IsStatic ? "static " : "")}{type} {field} = default!;\n");
        text.Append($"    /// <summary>The overrides of <see cref=\"{property.Name}\"/>.</summary>\n");
        if (property.IsStatic)
        {
            text.Append($"    public static readonly global::Engine.Overridable<{type}> {property.Name}State = new(static () => ref {field}, {onChanged ?? "null"});\n");
            AppendProperty("Write(value)");
        }
        else
        {
            // One static state serves all instances, so the callback gets its object as a
            // parameter. For "Refresh" the text is "static target => target.Refresh()".
            var change = onChanged is null ? "null" : $"static target => target.{onChanged}()";
            text.Append($"    public static readonly global::Engine.Overridable<{owner.Name}, {type}> {property.Name}State = new(static target => ref target.{field}, {change});\n");
            AppendProperty("Write(this, value)");
        }
        text.Append("}\n");
        // The name must be unique within the generator, hence both owner and property.
        return ($"{owner.ToDisplayString()}.{property.Name}.g.cs", text.ToString());

        // Both halves of a partial property must agree in accessibility, static and type, so these
        // are repeated from the declaration.
        void AppendProperty(string write) => text.Append(
            $"    {SyntaxFacts.GetText(property.DeclaredAccessibility)} {(property.IsStatic ? "static " : "")}partial {type} {property.Name} "
            + $"{{ get => {field}; set => {property.Name}State.{write}; }}\n");
    }
}
