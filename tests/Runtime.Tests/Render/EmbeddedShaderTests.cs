namespace Runtime.Tests.Render;

public sealed class EmbeddedShaderTests : RuntimeTest
{
    [Fact]
    public void Every_embedded_shader_is_found_without_a_pipeline_and_parses()
    {
        var names = ShaderLibrary.ShaderNames.ToList();

        Assert.Contains("SrpEngine/FinalBlit", names);
        Assert.All(names, static name => Assert.True(Shader.Find(name)!.IsSupported));
    }

    [Fact]
    public void A_missing_file_of_directives_is_reported_with_the_line_that_includes_it()
    {
        var file = ShaderParser.Parse("shader \"Test/Lost\"\nsurface\n    include \"lost.directives\"", "lost.shader");

        Assert.StartsWith("lost.shader:3: \"include \"lost.directives\"\" can't be read", Assert.Single(file.Errors));
    }
}
