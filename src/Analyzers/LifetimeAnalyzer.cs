/*
 * Reports calls that omit an optional lifetime argument, in the two assemblies named below.
 * Initialize registers Analyze for invocations there, and Analyze looks for a lifetime that the
 * compiler filled in from the parameter's default.
 */
using System.Collections.Immutable;
using System.Linq;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Analyzers;

/// <summary>Rejects calls that begin something without saying how long it lasts. Only scripts leave that out.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class LifetimeAnalyzer : DiagnosticAnalyzer
{
    private static readonly DiagnosticDescriptor Rule = new(
        "ENGINE003",
        "A callback without an owner",
        "Say how long the callback of '{0}' lasts: pass the component whose it is, Lifetime.Game or Lifetime.Program",
        "Reliability",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(Rule);

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        // The name is tested once per compilation, so other assemblies pay nothing for each call.
        context.RegisterCompilationStartAction(static start =>
        {
            if (start.Compilation.AssemblyName is "Brennik.Engine" or "Brennik.Runtime")
                start.RegisterOperationAction(Analyze, OperationKind.Invocation);
        });
    }

    private static void Analyze(OperationAnalysisContext context)
    {
        var call = (IInvocationOperation)context.Operation;
        // Operations also list the arguments that the source leaves out, marked as DefaultValue;
        // the syntax wouldn't show them. An argument that is written out has another kind and
        // passes. The type is compared as text, so the question mark of the nullable type is part
        // of the match.
        if (call.Arguments.Any(static argument => argument.ArgumentKind == ArgumentKind.DefaultValue && argument.Parameter!.Type.ToDisplayString() == "Engine.Lifetime?"))
            context.ReportDiagnostic(Diagnostic.Create(Rule, call.Syntax.GetLocation(), call.TargetMethod.Name));
    }
}
