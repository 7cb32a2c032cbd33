/*
 * Reports an error where a void delegate is called through a null-conditional Invoke, in the two
 * assemblies named below. Initialize checks the assembly once per compilation and registers
 * Analyze only there; Analyze then looks at the syntax first and asks for the type only if that
 * fits.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Analyzers;

/// <summary>
/// Rejects <c>listeners?.Invoke(…)</c> on events and callbacks: a listener that throws would keep the later ones, and the rest of the
/// caller, from running. <c>Raise</c> calls each by itself.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class BareInvokeAnalyzer : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor Rule = new(
        "ENGINE002",
        "A listener that throws stops the others",
        "A listener of '{0}' that throws stops the others and the caller: call Raise, or Events.CallEach for other kinds of delegates",
        "Reliability",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(Rule);

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        // Analyze may run on several threads at once, so it must not keep state in fields.
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(static start =>
        {
            // Where scripts can listen.
            if (start.Compilation.AssemblyName is "Brennik.Engine" or "Brennik.Runtime")
                start.RegisterSyntaxNodeAction(Analyze, SyntaxKind.ConditionalAccessExpression);
        });
    }

    private static void Analyze(SyntaxNodeAnalysisContext context)
    {
        var access = (ConditionalAccessExpressionSyntax)context.Node;
        // Matches Invoke directly after the operator, as in "Clicked?.Invoke()". Delegates that
        // return a value pass, and so does a class with an Invoke method of its own, since
        // DelegateInvokeMethod is null for it.
        if (access.WhenNotNull is InvocationExpressionSyntax { Expression: MemberBindingExpressionSyntax { Name.Identifier.ValueText: "Invoke" } }
            && context.SemanticModel.GetTypeInfo(access.Expression, context.CancellationToken).Type is INamedTypeSymbol { DelegateInvokeMethod.ReturnsVoid: true })
        {
            // The error is placed on the operator, and the message quotes the expression before
            // it, here "Clicked".
            context.ReportDiagnostic(Diagnostic.Create(Rule, access.OperatorToken.GetLocation(), access.Expression));
        }
    }
}
