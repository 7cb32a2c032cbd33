using System.Text.RegularExpressions;

namespace Runtime.Tests.Render;

public sealed partial class EmbeddedShaderTests : RuntimeTest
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

    /// <summary>Its own functions are the same as all of the include, but that they return nothing of use.</summary>
    [Theory]
    [InlineData("surface.glsl")]
    [InlineData("lighting.glsl")]
    [InlineData("fog.glsl")]
    [InlineData("grading.glsl")]
    [InlineData("bokeh.glsl")]
    public void A_games_shader_may_name_its_functions_like_those_of_an_include(string include)
    {
        var functions = Function().Matches(ShaderIncludes.Expand($"#include \"{include}\"").Text)
            .Select(static found => $"{found.Groups["head"].Value} {{ {(found.Groups["type"].Value == "void" ? "" : $"{found.Groups["type"].Value} own; return own;")} }}").Distinct().ToArray();
        Assert.Contains(functions, static function => function.Contains("viewProjectionTimes(vec4"));
        var isSurface = include == "surface.glsl";
        var shader = Shader.Create($"""
            shader "Test/Own names"
            common
            #include "{include}"
            #define saturate(x) clamp(x, 0.0, 1.0)
            {string.Join('\n', functions)}
            end
            {(isSurface ? "surface" : "pass Forward")}
                vertex
                    {(isSurface ? "void modifyVertex(inout Vertex v) { }" : "void main() { gl_Position = vec4(0.0); }")}
                end
                fragment
                    {(isSurface ? "void describeSurface(inout Surface s) { s.color = vec3(saturate(2.0)); }" : "void main() { }")}
                end
            """, "own-names.shader");
        Assert.All(shader.Passes, pass => Assert.Same(shader, pass.Program(MaterialState.Empty(shader)).Owner));
    }

    /// <summary>A surface has its "main" from the library. Without an error, the shader's own would draw nothing.</summary>
    [Fact]
    public void A_surface_with_a_main_function_is_an_error()
    {
        var shader = Shader.Create("""
            shader "Test/Own main"
            surface color
                fragment
                    void describeSurface(inout Surface s) { }
                    void main() { }
                end
            """, "own-main.shader");
        Assert.NotSame(shader, shader.Passes[0].Program(MaterialState.Empty(shader)).Owner);
        var line = Array.LastIndexOf(ShaderLibrary.Include("surfacepass.glsl")!.Split('\n'), "void main()") + 1;
        Assert.Contains($":{line}: ", Assert.Single(TakeErrors()));
    }

    /// <summary>What a product with the camera's matrix may be, besides a position.</summary>
    [Theory]
    [InlineData("(viewProjection * f)[0]")]
    [InlineData("(viewProjection * (2))[0]")]
    [InlineData("(viewProjection * mat2x4(f))[0]")]
    [InlineData("(viewProjection * mat3x4(f))[0]")]
    [InlineData("(viewProjection * mat4(f))[0]")]
    public void The_cameras_matrix_takes_every_factor(string product)
    {
        var shader = Shader.Create($$"""
            shader "Test/Product"
            common
            #include "scene.glsl"
            end
            pass Forward
                vertex
                    void main() { float f = time.x; gl_Position = {{product}}; }
                end
                fragment
                    void main() { }
                end
            """, "product.shader");
        Assert.Same(shader, shader.Passes[0].Program(MaterialState.Empty(shader)).Owner);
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

    // Structs exist in one stage only, and the macro takes the place of a function.
    [GeneratedRegex(@"^(?<head>(?<type>[a-z]\w*) (?!saturate)\w+\((?![^()]*\b[A-Z])[^()]*\))\s*\{", RegexOptions.Multiline)]
    private static partial Regex Function();
}
