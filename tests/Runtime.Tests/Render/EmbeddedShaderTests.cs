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
}
