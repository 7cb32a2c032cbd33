/*
 * Checks when a finished frame goes from the offscreen Display.Screen to the window. DrawFrame
 * draws and presents one frame in a plain colour, optionally after a shadow map, and WindowCorner
 * reads what the window itself shows. The tests then bind, clear or write to targets and compare
 * the two images, since a frame may stay pending after Present but must reach the window before
 * later drawing replaces it.
 */
using Silk.NET.OpenGL;

namespace Engine.Tests;

public sealed class PresentTests : GraphicsTest
{
    private static readonly Color32 Red = new(255, 0, 0, 255), Green = new(0, 255, 0, 255), Blue = new(0, 0, 255, 255);

    /// <summary>
    /// Created on first use, so tests without shadows never allocate it.
    /// </summary>
    private RenderTexture ShadowMap => field != null ? field : field = new RenderTexture(new RenderTextureDescriptor(8, 8, RenderTextureFormat.Depth, DepthBits: 16));

    [Fact]
    public void A_frame_with_shadows_reaches_the_window_before_the_next_one_draws_over_it()
    {
        DrawFrame(Red, hasShadows: true);
        Targets.Bind(Display.Screen, default);
        // Only the left half turns green. The window pixel that is read lies in that half, so red
        // there proves that the frame was delivered before the clear.
        Targets.SetViewport(new Rect(0, 0, Display.Width / 2, Display.Height));
        Targets.Clear(true, true, new Color(0f, 1f, 0f, 1f));
        Near(Green, At(Display.Screen, 0.25f, 0.5f));
        Near(Red, At(Display.Screen, 0.75f, 0.5f));
        Near(Red, WindowCorner());
    }

    [Fact]
    public void A_screen_that_is_cleared_for_a_depth_pre_pass_keeps_the_last_frame_for_the_window()
    {
        DrawFrame(Red, hasShadows: true);
        Targets.Bind(Display.Screen, default);
        Targets.Clear(true, true, new Color(0f, 1f, 0f, 1f));
        // Depth-only writing leaves the frame pending; the first colour writing after it has to
        // deliver the frame.
        Targets.BeginWriting(isDepthOnly: true);
        Assert.True(Display.HasPendingFrame);
        Targets.BeginWriting(isDepthOnly: false);
        Near(Red, WindowCorner());
        Near(Green, At(Display.Screen, 0.5f, 0.5f));
    }

    [Fact]
    public void A_depth_pre_pass_alone_puts_a_frame_off_until_the_next_one_shades_the_scene()
    {
        var reflection = new RenderTexture(new RenderTextureDescriptor(8, 8));
        var scene = new RenderTexture(new RenderTextureDescriptor(Display.Width, Display.Height, DepthBits: 24));
        DrawFrame(Blue, hasShadows: false);
        Targets.Bind(Display.Screen, default);
        Targets.Clear(true, true, new Color(1f, 0f, 0f, 1f));
        Targets.BeginWriting(isDepthOnly: true);
        // Nothing but depth was written since the red clear, so the window keeps the blue frame.
        Display.Present();
        Near(Blue, WindowCorner());
        Targets.Bind(reflection, default);
        // Colour writing to the small reflection target must not deliver the red frame, and
        // neither must binding and clearing the scene. Only colour writing to the target of the
        // display's size does.
        Targets.BeginWriting(isDepthOnly: false);
        Targets.Bind(scene, default);
        Targets.Clear(true, true, Color.Black);
        Near(Blue, WindowCorner());
        Targets.Bind(scene, default);
        Targets.BeginWriting(isDepthOnly: false);
        Near(Red, WindowCorner());
    }

    [Fact]
    public void A_frame_without_shadows_reaches_the_window_at_once()
    {
        DrawFrame(Red, hasShadows: true);
        DrawFrame(Blue, hasShadows: false);
        Near(Blue, WindowCorner());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Kernels_and_read_backs_get_the_finished_frame(bool hasShadows)
    {
        var kernel = new TexelKernel(Display.Screen);
        for (var i = 0; i < 500; i++)
        {
            var color = i % 2 == 0 ? Red : Blue;
            DrawFrame(color, hasShadows);
            // Red gives 1 and blue gives 0, so a kernel that sees the frame before fails in every
            // round after the first.
            Assert.Equal(color.R / 255f, kernel.ReadRed());
            if (i >= 250) // a read-back waits for all drawing, which would help the kernel
                Near(color, At(Display.Screen, 0.5f, 0.5f));
        }
    }

    private void DrawFrame(Color32 color, bool hasShadows)
    {
        if (hasShadows)
        {
            Targets.Bind(ShadowMap, default);
            Targets.Clear(true, false, Color.Black);
        }
        Targets.Bind(Display.Screen, default);
        Targets.Clear(true, true, new Color(color.R / 255f, color.G / 255f, color.B / 255f, 1f));
        // Clears depth only, so the colour from the line above stays.
        Targets.Clear(true, false, Color.Black);
        Display.Present();
    }

    private static Color32 WindowCorner()
    {
        var gl = GraphicsDevice.Gl;
        // Framebuffer 0 is the window's own, so this reads its lower left pixel and not
        // Display.Screen.
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, 0);
        gl.ReadPixels(0, 0, 1, 1, PixelFormat.Rgba, PixelType.UnsignedByte, out Color32 pixel);
        return pixel;
    }
}
