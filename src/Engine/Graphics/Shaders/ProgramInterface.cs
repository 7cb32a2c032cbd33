/*
 * Asks OpenGL what a linked program declares and turns the answers into slots that values can be
 * bound to. Read sorts the active uniforms into images, samplers and plain uniforms, and
 * ReadBuffers lists the storage and uniform blocks. Both also write the chosen units and bindings
 * into the program, so a slot and its program agree from then on.
 */
using System.Text;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>Reflects the uniforms, samplers, images and storage blocks of a linked program.</summary>
internal static class ProgramInterface
{
    /// <summary>Blocks that the engine binds itself.</summary>
    private static readonly string[] EngineBlocks = ["Objects", "View"];

    public static (Uniform[], SamplerSlot[], ImageSlot[]) Read(uint program, Shader shader)
    {
        var gl = GraphicsDevice.Gl;
        var uniforms = new List<Uniform>();
        var samplers = new List<SamplerSlot>();
        var images = new List<ImageSlot>();
        var count = gl.GetProgram(program, ProgramPropertyARB.ActiveUniforms);
        for (var i = 0u; i < count; i++)
        {
            var name = gl.GetActiveUniform(program, i, out var size, out var type);
            // OpenGL reports an array by its first element: "weights[0]" is looked up as
            // "weights", with its length in size.
            name = name.EndsWith("[0]", StringComparison.Ordinal) ? name[..^3] : name;
            var location = gl.GetUniformLocation(program, name);
            if (location < 0)
                continue; // a member of a uniform block
            if (ImageSlot.IsImage(type))
            {
                // The unit is the count before the slot is added, so images get 0, 1, 2 and so on.
                // Image units are numbered apart from texture units, hence the separate count for
                // samplers below.
                gl.ProgramUniform1(program, location, images.Count);
                images.Add(new ImageSlot(Shader.Id(name), images.Count, ImageSlot.FormatOf(type)));
                continue;
            }
            // Types that SamplerKind doesn't list end up as plain uniforms.
            if (SamplerKind(type) is not { } kind)
            {
                uniforms.Add(new Uniform(Shader.Id(name), location, type, size));
                continue;
            }
            gl.ProgramUniform1(program, location, samplers.Count);
            samplers.Add(new SamplerSlot(Shader.Id(name), samplers.Count, kind, IsShadow(type), DefaultTextureName(shader, name)));
        }
        return ([.. uniforms], [.. samplers], [.. images]);
    }

    /// <summary>The storage and uniform blocks that the program declares, each with a binding of its own.</summary>
    public static BufferSlot[] ReadBuffers(uint program)
    {
        var gl = GraphicsDevice.Gl;
        var buffers = new List<BufferSlot>();
        foreach (var (index, name) in Blocks(program, GLEnum.ShaderStorageBlock))
        {
            // With FirstBinding at 2, the first block gets binding 2 and the next one 3, clear of
            // the engine's own.
            var binding = BufferSlot.FirstBinding + (uint)buffers.Count;
            gl.ShaderStorageBlockBinding(program, index, binding);
            buffers.Add(new BufferSlot(name, BufferTargetARB.ShaderStorageBuffer, binding));
        }

        foreach (var (index, name) in Blocks(program, GLEnum.UniformBlock))
        {
            // The count goes on from the storage blocks: after two of them, the first uniform
            // block gets binding 4.
            var binding = BufferSlot.FirstBinding + (uint)buffers.Count;
            gl.UniformBlockBinding(program, index, binding);
            buffers.Add(new BufferSlot(name, BufferTargetARB.UniformBuffer, binding));
        }

        return [.. buffers];
    }

    private static unsafe List<(uint Index, string Name)> Blocks(uint program, GLEnum kind)
    {
        // In bytes, with the closing zero: OpenGL cuts longer names to 127 characters.
        const uint maxNameLength = 128;
        var gl = GraphicsDevice.Gl;
        gl.GetProgramInterface(program, kind, GLEnum.ActiveResources, out var count);
        var blocks = new List<(uint, string)>();
        var text = stackalloc byte[(int)maxNameLength];
        for (var i = 0u; i < count; i++)
        {
            uint length;
            gl.GetProgramResourceName(program, kind, i, maxNameLength, &length, text);
            // The length that OpenGL returns leaves out the closing zero.
            var name = Encoding.ASCII.GetString(text, (int)length);
            // The index must remain OpenGL's own, since the binding calls take it; skipped blocks
            // therefore leave gaps in it.
            if (!EngineBlocks.Contains(name))
                blocks.Add((i, name));
        }

        return blocks;
    }

    /// <summary>
    /// Falls back to "white" both for a sampler without a property and for a property without a
    /// default texture.
    /// </summary>
    private static string DefaultTextureName(Shader shader, string name) =>
        shader.Properties.FirstOrDefault(property => property.Name == name)?.DefaultTexture ?? "white";

    /// <summary>
    /// Null tells Read that the type isn't a sampler it handles. Shadow samplers share the
    /// dimension of their plain kind; IsShadow tells them apart.
    /// </summary>
    private static TextureDimension? SamplerKind(UniformType type) => type switch
    {
        UniformType.Sampler2D or UniformType.Sampler2DShadow or UniformType.IntSampler2D or UniformType.UnsignedIntSampler2D => TextureDimension.Texture2D,
        UniformType.Sampler2DArray or UniformType.Sampler2DArrayShadow => TextureDimension.Texture2DArray,
        UniformType.SamplerCube => TextureDimension.Cube,
        UniformType.Sampler3D => TextureDimension.Texture3D,
        _ => null,
    };

    private static bool IsShadow(UniformType type) => type is UniformType.Sampler2DShadow or UniformType.Sampler2DArrayShadow;
}
