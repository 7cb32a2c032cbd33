using Analyzers;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Engine.Tests;

public sealed class DestroyedObjectAnalyzerTests
{
    private static readonly MetadataReference[] References =
    [
        MetadataReference.CreateFromFile(typeof(object).Assembly.Location),
        MetadataReference.CreateFromFile(Path.Join(Path.GetDirectoryName(typeof(object).Assembly.Location), "System.Runtime.dll")),
        MetadataReference.CreateFromFile(typeof(EngineObject).Assembly.Location),
    ];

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
    public async Task Null_tests_that_miss_destroyed_objects_are_errors(string statement, int errors)
    {
        var source = $"using Engine; class Sample {{ void Run<T>(Light light, T generic, string text) where T : Component {{ {statement} }} }}";
        var cancellation = TestContext.Current.CancellationToken;
        var compilation = CSharpCompilation.Create(
            "sample", [CSharpSyntaxTree.ParseText(source, cancellationToken: cancellation)], References, new(OutputKind.DynamicallyLinkedLibrary));
        var diagnostics = await compilation.WithAnalyzers([new DestroyedObjectAnalyzer()]).GetAllDiagnosticsAsync(cancellation);
        Assert.Equal(Enumerable.Repeat("ENGINE001", errors), diagnostics.Where(found => found.Severity == DiagnosticSeverity.Error).Select(found => found.Id));
    }
}
