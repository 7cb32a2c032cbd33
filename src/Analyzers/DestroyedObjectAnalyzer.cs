/*
 * Reports null tests that skip the overloaded equality operator, when the tested expression is an
 * engine object. Initialize looks up the base type and registers four kinds of syntax; Analyze
 * picks the tested operand out of each and hands it to the local Check. Check reports it if its
 * type derives from the base type and it doesn't already end in a call to OrNull.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Analyzers;

/// <summary>
/// Rejects the null tests that bypass the equality operator of engine objects and so take a destroyed object for a live one:
/// <c>?.</c>, <c>??</c>, <c>??=</c>, <c>is null</c> and <c>is not null</c>.
/// </summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class DestroyedObjectAnalyzer : DiagnosticAnalyzer
{
    private const string UseOrNull = "call OrNull() first";

    private static readonly DiagnosticDescriptor Rule = new(
        "ENGINE001",
        "Null test ignores destroyed engine objects",
        "'{0}' takes a destroyed {1} for a live one: {2}, or use ReferenceEquals if that is intended",
        "Reliability",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true);

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => ImmutableArray.Create(Rule);

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(start =>
        {
            // Symbols belong to one compilation, so the type is looked up anew for each and passed
            // along, not kept in a field. A compilation that doesn't know the type has nothing to
            // check.
            if (start.Compilation.GetTypeByMetadataName("Engine.EngineObject") is not { } engineObject)
                return;
            start.RegisterSyntaxNodeAction(
                node => Analyze(node, engineObject),
                SyntaxKind.ConditionalAccessExpression,
                SyntaxKind.CoalesceExpression,
                SyntaxKind.CoalesceAssignmentExpression,
                SyntaxKind.IsPatternExpression);
        });
    }

    private static void Analyze(SyntaxNodeAnalysisContext context, INamedTypeSymbol engineObject)
    {
        // The cases rely on the kinds registered above. BinaryExpressionSyntax also stands for "+"
        // and "==", so another binary kind registered there would be reported as "??".
        switch (context.Node)
        {
            case ConditionalAccessExpressionSyntax access:
                Check(access.Expression, access.OperatorToken, "?.", UseOrNull);
                break;
            case BinaryExpressionSyntax coalesce:
                Check(coalesce.Left, coalesce.OperatorToken, "??", UseOrNull);
                break;
            // The left side has to be assignable, which the result of a call to OrNull isn't, so
            // the advice differs.
            case AssignmentExpressionSyntax assignment:
                Check(assignment.Left, assignment.OperatorToken, "??=", "test with '== null'");
                break;
            case IsPatternExpressionSyntax test when TestsForNull(test.Pattern):
                Check(test.Expression, test.IsKeyword, "is " + test.Pattern, "test with '== null' or '!= null'");
                break;
        }

        void Check(ExpressionSyntax operand, SyntaxToken token, string syntax, string advice)
        {
            // The type is null for an operand that has none of its own, such as a null literal.
            var type = context.SemanticModel.GetTypeInfo(operand, context.CancellationToken).Type;
            if (type is not null && DerivesFrom(type, engineObject) && !EndsWithOrNull(operand))
                context.ReportDiagnostic(Diagnostic.Create(Rule, token.GetLocation(), syntax, type.Name, advice));
        }
    }

    /// <summary>
    /// Searches nested patterns for the literal: "not null" goes through the negation to the
    /// constant and gives true, and so does "null or Door". A type pattern such as "Door door"
    /// gives false.
    /// </summary>
    private static bool TestsForNull(PatternSyntax pattern) => pattern switch
    {
        ConstantPatternSyntax constant => constant.Expression.IsKind(SyntaxKind.NullLiteralExpression),
        UnaryPatternSyntax negation => TestsForNull(negation.Pattern),
        ParenthesizedPatternSyntax parenthesized => TestsForNull(parenthesized.Pattern),
        BinaryPatternSyntax binary => TestsForNull(binary.Left) || TestsForNull(binary.Right),
        _ => false,
    };

    /// <summary>
    /// Looks at the outermost call and goes by its name only. In "door.OrNull()?.Open()" the
    /// operand is "door.OrNull()", which passes; in "a?.b.OrNull()" the part after the operator is
    /// examined.
    /// </summary>
    private static bool EndsWithOrNull(ExpressionSyntax expression) => expression switch
    {
        ParenthesizedExpressionSyntax parenthesized => EndsWithOrNull(parenthesized.Expression),
        ConditionalAccessExpressionSyntax access => EndsWithOrNull(access.WhenNotNull),
        InvocationExpressionSyntax { Expression: MemberAccessExpressionSyntax member } => member.Name.Identifier.ValueText == "OrNull",
        _ => false,
    };

    private static bool DerivesFrom(ITypeSymbol type, INamedTypeSymbol baseType)
    {
        // A type parameter has no base type, so its constraints are searched instead. With "where
        // T : U" the search goes on through U.
        if (type is ITypeParameterSymbol parameter)
            return parameter.ConstraintTypes.Any(constraint => DerivesFrom(constraint, baseType));
        // A type counts as derived from itself. The recursion ends at object or at an interface,
        // which have no base type.
        return SymbolEqualityComparer.Default.Equals(type, baseType) || (type.BaseType is { } next && DerivesFrom(next, baseType));
    }
}
