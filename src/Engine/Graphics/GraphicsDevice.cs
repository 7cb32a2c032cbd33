using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The OpenGL context, its limits, and the deferred deletion of GPU resources.</summary>
internal static class GraphicsDevice
{
    private static readonly ConcurrentQueue<(GpuResourceKind Kind, uint Handle)> Released = new();
    private static DebugProc? debugCallback;

    public static GL Gl { get; private set; } = null!;

    public static bool IsRunning { get; private set; }

    public static string Name { get; private set; } = "";

    public static string Version { get; private set; } = "";

    /// <summary>Whether the driver is Mesa's llvmpipe, which transforms vertices on the calling thread and shades on worker threads.</summary>
    public static bool IsLlvmpipe { get; private set; }

    public static int MaxTextureSize { get; private set; }

    /// <summary>How many textures exist on the GPU.</summary>
    public static int TextureCount { get; private set; }

    /// <summary>
    /// Called before the calling thread reads a texture, as the software rasteriser does in copies, read-backs and kernels. It overlooks
    /// drawing that is still under way if the texture was also sampled a short time ago.
    /// </summary>
    public static void WaitForDrawing(object? texture)
    {
        if (IsLlvmpipe && texture is RenderTexture { IsDrawnTo: true })
            Gl.Finish();
    }

    /// <param name="gl">The functions of the current context.</param>
    /// <param name="reportsErrors">Logs OpenGL errors. It keeps drivers from working on a thread of their own, so it is for development.</param>
    public static void Start(GL gl, bool reportsErrors)
    {
        Gl = gl;
        IsRunning = true;
        Name = gl.GetStringS(StringName.Renderer);
        IsLlvmpipe = Name.StartsWith("llvmpipe", StringComparison.Ordinal);
        Version = gl.GetStringS(StringName.Version);
        MaxTextureSize = gl.GetInteger(GetPName.MaxTextureSize);
        if (reportsErrors)
            ListenForErrors();
        gl.Enable(EnableCap.FramebufferSrgb);
        gl.Enable(EnableCap.TextureCubeMapSeamless);
        gl.Disable(EnableCap.Dither);
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
        // Default attribute values for meshes that lack these channels.
        gl.VertexAttrib4((uint)VertexChannel.Normal, 0f, 1f, 0f, 0f);
        gl.VertexAttrib4((uint)VertexChannel.Tangent, 1f, 0f, 0f, -1f);
        gl.VertexAttrib4((uint)VertexChannel.Color, 1f, 1f, 1f, 1f);
        InstanceAttributes.Start();
        InstanceBuffer.Start();
        ViewBlock.Start();
        ArrayUploads.Start();
    }

    /// <summary>Called before the context is destroyed together with all its resources.</summary>
    public static void Stop() => IsRunning = false;

    public static uint CreateTexture(TextureTarget target)
    {
        Gl.CreateTextures(target, 1, out uint handle);
        TextureCount++;
        return handle;
    }

    /// <summary>Creates a texture with the texels of another one, in the same memory, which lasts as long as either. Its sampling is its own.</summary>
    public static uint CreateTextureView(TextureTarget target, Texture original)
    {
        var handle = Gl.GenTexture();
        Gl.TextureView(handle, target, original.Handle, original.StoredFormat, 0, (uint)original.MipCount, 0, 1);
        TextureCount++;
        return handle;
    }

    /// <summary>Queues a resource for deletion at the end of the frame. Safe on any thread, including finalisers.</summary>
    public static void Release(GpuResourceKind kind, uint handle)
    {
        if (handle != 0)
            Released.Enqueue((kind, handle));
    }

    /// <summary>Fences the frame's ring buffers and deletes the resources that were released.</summary>
    public static void EndFrame()
    {
        InstanceBuffer.EndFrame();
        ViewBlock.EndFrame();
        ArrayUploads.EndFrame();
        RenderTexturePool.Trim();
        DeleteReleased();
    }

    public static void DeleteReleased()
    {
        while (Released.TryDequeue(out var item))
        {
            switch (item.Kind)
            {
                case GpuResourceKind.Texture:
                    Framebuffers.Evict(item.Handle);
                    TextureUnits.Evict(item.Handle);
                    Gl.DeleteTexture(item.Handle);
                    TextureCount--;
                    break;
                case GpuResourceKind.Buffer:
                    Gl.DeleteBuffer(item.Handle);
                    break;
                case GpuResourceKind.VertexArray:
                    GlBindings.EvictVertexArray(item.Handle);
                    InstanceAttributes.Evict(item.Handle);
                    Gl.DeleteVertexArray(item.Handle);
                    break;
                case GpuResourceKind.Program:
                    Gl.DeleteProgram(item.Handle);
                    break;
            }
        }
    }

    private static unsafe void ListenForErrors()
    {
        debugCallback = static (source, type, id, severity, length, message, _) =>
        {
            // Compiler errors are logged elsewhere, with file names.
            if (type is GLEnum.DebugTypeError && source != GLEnum.DebugSourceShaderCompiler)
                Log.Error($"OpenGL: {Marshal.PtrToStringUTF8(message, length)}");
        };
        Gl.Enable(EnableCap.DebugOutput);
        Gl.Enable(EnableCap.DebugOutputSynchronous);
        Gl.DebugMessageCallback(debugCallback, null);
        Gl.DebugMessageControl(DebugSource.DontCare, DebugType.DontCare, DebugSeverity.DebugSeverityNotification, 0, null, false);
    }
}
