using Silk.NET.OpenGL;

namespace Engine;

/// <summary>Asks a linked program which values it takes.</summary>
internal static class ProgramInterface
{
    public static (Uniform[], SamplerSlot[]) Read(uint program, Shader shader)
    {
        var gl = GraphicsDevice.Gl;
        var uniforms = new List<Uniform>();
        var samplers = new List<SamplerSlot>();
        var count = gl.GetProgram(program, ProgramPropertyARB.ActiveUniforms);
        for (var i = 0u; i < count; i++)
        {
            var name = gl.GetActiveUniform(program, i, out var size, out var type);
            name = name.EndsWith("[0]", StringComparison.Ordinal) ? name[..^3] : name;
            var location = gl.GetUniformLocation(program, name);
            if (location < 0)
                continue; // it lies in a block
            if (SamplerKind(type) is not { } kind)
            {
                uniforms.Add(new Uniform(Shader.Id(name), location, type, size));
                continue;
            }
            gl.ProgramUniform1(program, location, samplers.Count);
            samplers.Add(new SamplerSlot(Shader.Id(name), samplers.Count, kind, IsShadow(type), StandIn(shader, name)));
        }
        return ([.. uniforms], [.. samplers]);
    }

    private static string StandIn(Shader shader, string name) =>
        shader.Properties.FirstOrDefault(property => property.Name == name)?.DefaultTexture ?? "white";

    private static TextureKind? SamplerKind(UniformType type) => type switch
    {
        UniformType.Sampler2D or UniformType.Sampler2DShadow or UniformType.IntSampler2D or UniformType.UnsignedIntSampler2D => TextureKind.Flat,
        UniformType.Sampler2DArray or UniformType.Sampler2DArrayShadow => TextureKind.Array,
        UniformType.SamplerCube => TextureKind.Cube,
        UniformType.Sampler3D => TextureKind.Volume,
        _ => null,
    };

    private static bool IsShadow(UniformType type) => type is UniformType.Sampler2DShadow or UniformType.Sampler2DArrayShadow;
}
