using Silk.NET.OpenGL;

namespace Engine;

/// <summary>What the graphics device and this engine's use of it can do. Valid once the display is open.</summary>
public static class GraphicsCapabilities
{
    public static bool ComputeShaders => GraphicsDevice.IsRunning;

    /// <summary>How many buffers a compute shader can read and write.</summary>
    public static int ComputeBuffers => QueryLimit(GLEnum.MaxComputeShaderStorageBlocks);

    /// <summary>How many buffers a vertex shader can read, besides the engine's own.</summary>
    public static int VertexBuffers => QueryLimit(GLEnum.MaxVertexShaderStorageBlocks) - 1;

    /// <summary>Compute work beside the drawing: it always runs in order with it.</summary>
    public static bool AsyncCompute => false;

    /// <summary>Reading a buffer back without waiting for the device.</summary>
    public static bool AsyncReadback => GraphicsDevice.IsRunning;

    public static bool Instancing => true;

    /// <summary>Hints that a target needn't be loaded or stored: this device has no use for them.</summary>
    public static bool LoadStoreActions => false;

    /// <summary>The largest group of compute threads along each axis, and in all.</summary>
    public static (int X, int Y, int Z, int Total) MaxComputeGroup => (
        QueryLimit(GLEnum.MaxComputeWorkGroupSize, 0),
        QueryLimit(GLEnum.MaxComputeWorkGroupSize, 1),
        QueryLimit(GLEnum.MaxComputeWorkGroupSize, 2),
        QueryLimit(GLEnum.MaxComputeWorkGroupInvocations));

    /// <summary>The display shows linear colours as they are meant: pictures copied to it need no conversion.</summary>
    public static bool DisplayNeedsConversion => false;

    public static bool Supports(RenderTextureFormat format) => Enum.IsDefined(format);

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
