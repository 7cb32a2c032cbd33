using Silk.NET.OpenGL;

namespace Engine;

/// <summary>A cache of framebuffer objects, one for each combination of attachments.</summary>
internal static class Framebuffers
{
    private static readonly Dictionary<(uint Color, uint Depth, int Level), uint> Cache = [];
    private static uint bound;

    /// <param name="color">The colour texture, or 0.</param>
    /// <param name="depth">The depth texture, or 0.</param>
    /// <param name="hasStencil">The depth texture holds a stencil too.</param>
    /// <param name="level">The mip level of the colour texture.</param>
    public static void Bind(uint color, uint depth, bool hasStencil, int level = 0)
    {
        var framebuffer = Get(color, depth, hasStencil, level);
        if (framebuffer == bound)
            return;
        GraphicsDevice.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        bound = framebuffer;
    }

    public static void CopyToWindow(RenderTexture screen, int width, int height)
    {
        var gl = GraphicsDevice.Gl;
        // Both sides are sRGB-encoded already, so the blit must not convert.
        gl.Disable(EnableCap.FramebufferSrgb);
        gl.Disable(EnableCap.ScissorTest);
        // Some drivers only notice a new window size when the window itself is bound for drawing.
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        bound = 0;
        gl.Viewport(0, 0, (uint)width, (uint)height);
        var filter = screen.Width == width && screen.Height == height ? BlitFramebufferFilter.Nearest : BlitFramebufferFilter.Linear;
        gl.BlitNamedFramebuffer(Get(screen.Handle, screen.DepthHandle, screen.HasStencil, 0), 0,
            0, 0, screen.Width, screen.Height, 0, 0, width, height, ClearBufferMask.ColorBufferBit, filter);
        gl.Enable(EnableCap.FramebufferSrgb);
    }

    /// <summary>Deletes the framebuffers to which a texture is attached, before the texture is deleted.</summary>
    public static void Evict(uint texture)
    {
        foreach (var (key, framebuffer) in Cache)
        {
            if (key.Color != texture && key.Depth != texture)
                continue;
            Delete(framebuffer);
            Cache.Remove(key);
        }
    }

    private static uint Get(uint color, uint depth, bool hasStencil, int level)
    {
        if (Cache.TryGetValue((color, depth, level), out var framebuffer))
            return framebuffer;
        var gl = GraphicsDevice.Gl;
        gl.CreateFramebuffers(1, out framebuffer);
        if (color != 0)
            gl.NamedFramebufferTexture(framebuffer, FramebufferAttachment.ColorAttachment0, color, level);
        else
        {
            gl.NamedFramebufferDrawBuffer(framebuffer, ColorBuffer.None);
            gl.NamedFramebufferReadBuffer(framebuffer, ColorBuffer.None);
        }
        if (depth != 0)
            gl.NamedFramebufferTexture(framebuffer, hasStencil ? FramebufferAttachment.DepthStencilAttachment : FramebufferAttachment.DepthAttachment, depth, 0);
        var status = gl.CheckNamedFramebufferStatus(framebuffer, FramebufferTarget.Framebuffer);
        if (status != GLEnum.FramebufferComplete)
            Log.Error($"The framebuffer is incomplete: {status}.");
        Cache[(color, depth, level)] = framebuffer;
        return framebuffer;
    }

    private static void Delete(uint framebuffer)
    {
        if (bound == framebuffer)
            bound = 0;
        GraphicsDevice.Gl.DeleteFramebuffer(framebuffer);
    }
}
