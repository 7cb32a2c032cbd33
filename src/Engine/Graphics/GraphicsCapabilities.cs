using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The features and limits of the GPU as this engine uses it. Valid once the display is open.</summary>
[ScriptType("Engine.Rendering.GraphicsCapabilities")]
public static class GraphicsCapabilities
{
    /// <summary>Parts of the names of drivers that rasterise on the CPU, or discard their work.</summary>
    private static readonly string[] SoftwareDrivers = ["llvmpipe", "softpipe", "SwiftShader", "Basic Render", "NOOP"];

    /// <summary>Whether the CPU does the drawing, so that a game should start at a modest quality level.</summary>
    [ScriptMember]
    public static bool IsSoftwareRenderer => SoftwareDrivers.Any(static name => GraphicsDevice.Name.Contains(name, StringComparison.OrdinalIgnoreCase));

    [ScriptMember] public static bool ComputeShaders => GraphicsDevice.IsRunning;

    /// <summary>How many buffers a compute shader can read and write.</summary>
    public static int ComputeBuffers =>
        Math.Min(QueryLimit(GLEnum.MaxComputeShaderStorageBlocks), QueryLimit(GLEnum.MaxShaderStorageBufferBindings) - (int)BufferSlot.FirstBinding);

    /// <summary>How many buffers a vertex shader can read, besides the engine's own.</summary>
    public static int VertexBuffers => QueryLimit(GLEnum.MaxVertexShaderStorageBlocks) - 1;

    /// <summary>Always false: OpenGL runs compute work in order with drawing.</summary>
    public static bool AsyncCompute => false;

    /// <summary>Whether buffers can be read back without stalling, see <see cref="Engine.AsyncReadback"/>.</summary>
    [ScriptMember] public static bool AsyncReadback => GraphicsDevice.IsRunning;

    [ScriptMember] public static bool Instancing => true;

    /// <summary>Whether texels can be copied on the GPU, see <see cref="TextureCopy"/>.</summary>
    public static bool CopyTexture => GraphicsDevice.IsRunning;

    [ScriptMember] public static int MaxTextureSize => GraphicsDevice.MaxTextureSize;

    /// <summary>Always false: texture coordinates start at the bottom left, in render textures too.</summary>
    public static bool UvStartsAtTop => false;

    /// <summary>Always false: OpenGL has no load and store actions for render targets.</summary>
    public static bool LoadStoreActions => false;

    /// <summary>The maximum work group size along each axis, and in total.</summary>
    public static (int X, int Y, int Z, int Total) MaxComputeGroup => (
        QueryLimit(GLEnum.MaxComputeWorkGroupSize, 0),
        QueryLimit(GLEnum.MaxComputeWorkGroupSize, 1),
        QueryLimit(GLEnum.MaxComputeWorkGroupSize, 2),
        QueryLimit(GLEnum.MaxComputeWorkGroupInvocations));

    /// <summary>Always false: the screen target encodes to sRGB by itself.</summary>
    public static bool DisplayNeedsConversion => false;

    public static bool Supports(RenderTextureFormat format) => Enum.IsDefined(format);

    public static bool Supports(TextureFormat format) => TextureFormats.IsSupported(format);

    /// <summary>Whether compute shaders can read and write textures of this format.</summary>
    public static bool SupportsRandomWrite(RenderTextureFormat format) =>
        Enum.IsDefined(format) && format is not (RenderTextureFormat.Depth or RenderTextureFormat.Shadowmap or RenderTextureFormat.RGB565);

    private static int QueryLimit(GLEnum limit, uint index = 0)
    {
        if (!GraphicsDevice.IsRunning)
            return 0;
        var gl = GraphicsDevice.Gl;
        if (limit != GLEnum.MaxComputeWorkGroupSize)
            return gl.GetInteger(limit);
        gl.GetInteger(limit, index, out int size);
        return size;
    }
}
