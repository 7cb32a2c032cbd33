/*
 * Compiles single statements in memory, runs an analyzer over them and checks how many errors it
 * reports. Each theory row holds a statement and its expected number of errors, and both theories
 * hand them to Check with their own analyzer and diagnostic id. Check declares the variables that
 * the statements use.
 */
using Analyzers;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Engine.Tests;

public sealed class AnalyzerTests
{
    /// <summary>
    /// The engine's assembly refers to System.Runtime, which forwards basic types to the core
    /// library that holds object, so the sample needs both.
    /// </summary>
    private static readonly MetadataReference[] References =
    [
        MetadataReference.CreateFromFile(typeof(object).Assembly.Location),
        MetadataReference.CreateFromFile(Path.Join(Path.GetDirectoryName(typeof(object).Assembly.Location), "System.Runtime.dll")),
        MetadataReference.CreateFromFile(typeof(EngineObject).Assembly.Location),
    ];

    /// <summary>
    /// Each faulty null test counts: in the row with OrNull()?.Transform?.Name only the second ?.
    /// is an error, since OrNull covers the first.
    /// </summary>
    [Theory]
    [InlineData("_ = light?.Name;", 1)]
    [InlineData("_ = light ?? light;", 1)]
    [InlineData("light ??= light;", 1)]
    [InlineData("_ = light is null || light is not null;", 2)]
    [InlineData("_ = light is null or { Enabled: false };", 1)]
    [InlineData("_ = generic?.Name;", 1)]
    [InlineData("_ = light.OrNull()?.Transform?.Name;", 1)]
    [InlineData("_ = light.OrNull()?.Transform.OrNull() ?? generic.OrNull()?.Transform;", 0)]
    [InlineData("_ = light == null || ReferenceEquals(light, null) || light is Light { Enabled: true };", 0)]
    [InlineData("_ = text?.Trim() ?? (text is null ? text ??= \"\" : text);", 0)]
    public Task Null_tests_that_miss_destroyed_objects_are_errors(string statement, int errors) => Check(new DestroyedObjectAnalyzer(), "ENGINE001", statement, errors);

    /// <summary>
    /// An owner counts only as an argument of the call that takes the callback; SetOwner afterwards
    /// still leaves one error.
    /// </summary>
    [Theory]
    [InlineData("Tweens.DelayedCall(1f, () => { });", 1)]
    [InlineData("Tweens.To(() => 0f, value => light.Intensity = value, 1f, 1f).SetOwner(light);", 1)]
    [InlineData("Tweens.DelayedCall(1f, () => { }, light).SetEase(Ease.Linear);", 0)]
    [InlineData("Tweens.DelayedCall(1f, () => { }, Lifetime.Game);", 0)]
    public Task Callbacks_without_an_owner_are_errors(string statement, int errors) => Check(new LifetimeAnalyzer(), "ENGINE003", statement, errors);

    private static async Task Check(DiagnosticAnalyzer analyzer, string id, string statement, int errors)
    {
        var source = $"using Engine; class Sample {{ void Run<T>(Light light, T generic, string text) where T : Component {{ {statement} }} }}";
        var cancellation = TestContext.Current.CancellationToken;
        var compilation = CSharpCompilation.Create(
            "Brennik.Runtime", [CSharpSyntaxTree.ParseText(source, cancellationToken: cancellation)], References, new(OutputKind.DynamicallyLinkedLibrary));
        var diagnostics = await compilation.WithAnalyzers([analyzer]).GetAllDiagnosticsAsync(cancellation);
        // Compiler errors are among these diagnostics too, so a statement that doesn't compile
        // fails even a row that expects 0.
        Assert.Equal(Enumerable.Repeat(id, errors), diagnostics.Where(found => found.Severity == DiagnosticSeverity.Error).Select(found => found.Id));
    }
}
