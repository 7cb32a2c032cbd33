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

    [Fact]
    public void Shaders_of_games_may_blur_along_a_line()
    {
        var material = new Material(Shader.Create("""
            shader "Test/Own blur"
            common
            #include "post.glsl"
            end
            pass Forward
                vertex
                    void main() { fullscreenVertex(); }
                end
                fragment
                    void main() { target = mix(zoomBlur(_MainTex, uv, 1.0, 4.0), lineBlur(_MainTex, uv, vec2(0.1)), 0.5); }
                end
            """, "own-blur.shader"));
        var target = new RenderTexture(new RenderTextureDescriptor(8, 8));
        var commands = CommandBuffer.Get();
        commands.Blit(Texture2D.White, target, material, pass: 0);
        commands.Execute();
        Assert.All(target.Read().Rgba, static shade => Assert.InRange(shade, 253, 255));
    }
}
