using System.Text;

namespace Engine;

/// <summary>
/// Writes the GLSL that declares a shader's properties. They are uniforms, except those of an <see cref="InstancedLayout"/>: these
/// become flat varyings of the same name, which a generated main function fills before it calls the shader's own.
/// </summary>
internal static class PropertyDeclarations
{
    /// <param name="shader">The shader whose properties are declared.</param>
    /// <param name="layout">The properties that vary per instance.</param>
    /// <param name="isVertexStage">The vertex stage outputs the varyings, the fragment stage receives them.</param>
    public static string Of(ShaderFile shader, InstancedLayout layout, bool isVertexStage)
    {
        var code = new StringBuilder();
        foreach (var (name, type) in Variables(shader))
        {
            var qualifier = layout.IndexOf(Shader.Id(name)) < 0 ? "uniform" : isVertexStage ? "flat out" : "flat in";
            code.Append($"{qualifier} {type} {name};\n");
        }

        if (isVertexStage && !layout.IsEmpty)
            code.Append("#define main shaderMain\n");
        return code.ToString();
    }

    /// <summary>The code that follows the vertex stage of an instanced variant.</summary>
    public static string VertexMain(ShaderFile shader, InstancedLayout layout)
    {
        if (layout.IsEmpty)
            return "";
        var code = new StringBuilder("#undef main\n");
        code.Append($"layout(std430) readonly buffer {InstancedLayout.BlockName} {{ vec4 instancedValues[]; }};\nvoid main()\n{{\n");
        foreach (var (name, type) in Variables(shader))
        {
            if (layout.IndexOf(Shader.Id(name)) is >= 0 and var index)
                code.Append($"    {name} = {type}(instancedValues[gl_InstanceID * {layout.Count} + {index}]);\n");
        }

        return code.Append("    shaderMain();\n}\n").ToString();
    }

    /// <summary>Whether the shader declares the property as a float or a vector; integers wouldn't survive as floats.</summary>
    public static bool CanVaryPerInstance(ShaderFile shader, int id) =>
        Variables(shader).Any(variable => variable.Type is "float" or "vec4" && Shader.Id(variable.Name) == id);

    private static IEnumerable<(string Name, string Type)> Variables(ShaderFile shader)
    {
        foreach (var property in shader.Properties)
        {
            yield return (property.Name, property.GlslType);
            if (property.Kind == ShaderPropertyKind.Texture)
                yield return (property.Name + "_ST", "vec4");
        }
    }
}
