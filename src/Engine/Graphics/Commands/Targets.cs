using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The bound render targets, viewport and scissor rectangle.</summary>
internal static class Targets
{
    private static RenderTexture? color;
    private static RenderTexture? depth;
    private static int level;
    private static Rect viewport;
    private static Rect? scissor;

    /// <summary>An area of the screen that is still to be cleared to a colour, once the window has got the last frame.</summary>
    private static (Color Background, Rect Area)? pendingClear;

    /// <summary>What <see cref="TargetId.Camera"/> resolves to: the screen while no camera is rendering.</summary>
    public static RenderTexture CameraTarget
    {
        get => field != null ? field : Display.Screen;
        private set;
    } = null!;

    /// <summary>The camera's viewport, in pixels.</summary>
    public static Rect CameraViewport { get; private set; }

    public static void SetCamera(RenderTexture target, Rect area)
    {
        CameraTarget = target;
        CameraViewport = area;
    }

    public static RenderTexture? Resolve(TargetId id)
    {
        if (id.IsCamera)
            return CameraTarget;
        if (id.IsCurrent)
            return color;
        return id.IsNamed ? NamedTargets.Find(id.Name) : id.Texture;
    }

    /// <summary>Binds a colour target with its own depth or that of another target, and resets the viewport to the whole target or the camera's.</summary>
    public static void Bind(TargetId colorId, TargetId depthId, int mipLevel = 0)
    {
        if (colorId.IsCurrent)
            return;
        ClearPending();
        var newColor = Resolve(colorId);
        var newDepth = depthId.IsNone ? newColor : Resolve(depthId);
        if (newColor == null && newDepth == null)
        {
            Log.Warning("A missing or destroyed render target was bound; the camera's target is used instead.");
            newColor = newDepth = CameraTarget;
        }
        if (newColor != null && newDepth != null && (newColor.Width != newDepth.Width || newColor.Height != newDepth.Height))
        {
            Log.Warning($"'{newColor.Name}' and the depth of '{newDepth.Name}' have different sizes; it is drawn without depth.");
            newDepth = null;
        }
        if (newColor != null)
        {
            newColor.Create();
            newColor.WriteCount++;
            newColor.IsDrawnTo = true;
        }
        if (newDepth != null)
        {
            newDepth.Create();
            newDepth.IsDrawnTo = true;
        }
        (color, depth, level) = (newColor, newDepth, mipLevel);
        BindFramebuffer();
        var shown = ReferenceEquals(newColor, null) ? newDepth! : newColor;
        SetScissor(null);
        SetViewport(colorId.IsCamera || (colorId.IsNone && depthId.IsCamera)
            ? CameraViewport
            : new Rect(0, 0, Math.Max(shown.Width >> mipLevel, 1), Math.Max(shown.Height >> mipLevel, 1)));
    }

    public static void SetViewport(Rect area)
    {
        viewport = area;
        GraphicsDevice.Gl.Viewport((int)area.X, (int)area.Y, (uint)area.Width, (uint)area.Height);
        ViewBlock.SetTargetSize((int)area.Width, (int)area.Height);
    }

    public static void SetScissor(Rect? area)
    {
        scissor = area;
        var gl = GraphicsDevice.Gl;
        if (area is not { } part)
        {
            gl.Disable(EnableCap.ScissorTest);
            return;
        }
        gl.Enable(EnableCap.ScissorTest);
        gl.Scissor((int)part.X, (int)part.Y, (uint)Math.Max(part.Width, 0), (uint)Math.Max(part.Height, 0));
    }

    /// <summary>Clears the viewport, regardless of the last draw's write masks.</summary>
    public static void Clear(bool clearDepth, bool clearColor, Color background)
    {
        if (clearDepth && clearColor && Display.HasPendingFrame && ReferenceEquals(color, Display.Screen))
        {
            // A depth pre-pass can be drawn meanwhile.
            pendingClear = (background, viewport);
            clearColor = false;
        }
        if (clearDepth || clearColor)
            Clear(clearDepth, clearColor, background, viewport);
    }

    private static void Clear(bool clearDepth, bool clearColor, Color background, Rect area)
    {
        BeginWriting(isDepthOnly: !clearColor, isClear: true);
        var gl = GraphicsDevice.Gl;
        var old = scissor;
        SetScissor(area);
        RenderStates.EnableAllWrites();
        var linear = background.ToLinear();
        gl.ClearColor(linear.R, linear.G, linear.B, linear.A);
        gl.ClearDepth(1f);
        gl.ClearStencil(0);
        var what = clearDepth ? ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit : 0;
        if (clearColor)
            what |= ClearBufferMask.ColorBufferBit;
        gl.Clear(what);
        SetScissor(old);
    }

    /// <summary>Called before each draw and clear.</summary>
    /// <param name="isDepthOnly">Whether it writes depth and no colour.</param>
    /// <param name="isClear">Whether it is a clear, which costs next to nothing.</param>
    public static void BeginWriting(bool isDepthOnly, bool isClear = false)
    {
        if (!GraphicsDevice.IsLlvmpipe || (color == null && depth == null))
            return;
        Display.HasDrawnDepthAlone |= !HasColor || (isDepthOnly && !isClear);
        if (HasColor && !isDepthOnly)
        {
            if (Display.HasPendingFrame && (Display.IsScreen(color!) || (!isClear && Display.IsCloseInSize(color!))))
            {
                Display.PresentPending();
                SetViewport(viewport);
                SetScissor(scissor);
            }
            ClearPending();
        }
        // The software rasteriser reads, converts and writes back an attached colour target even if all its channels are masked.
        BindFramebuffer(withColor: !isDepthOnly || level > 0 || depth is not { DepthHandle: not 0 });
    }

    /// <summary>Does the colour clear that <c>Clear</c> has put off, if there is one.</summary>
    public static void ClearPending()
    {
        if (pendingClear is not { } clear)
            return;
        pendingClear = null;
        Clear(clearDepth: false, clearColor: true, clear.Background, clear.Area);
    }

    /// <summary>Takes a snapshot to be restored after a nested camera has drawn.</summary>
    public static TargetsSnapshot Save() => new(color, depth, level, viewport, scissor, CameraTarget, CameraViewport);

    public static void Restore(in TargetsSnapshot state)
    {
        ClearPending();
        (color, depth, level) = (state.Color, state.Depth, state.Level);
        SetCamera(state.CameraTarget, state.CameraViewport);
        if (color == null && depth == null)
            return;
        BindFramebuffer();
        SetViewport(state.Viewport);
        SetScissor(state.Scissor);
    }

    private static bool HasColor => color is { IsDepthOnly: false };

    private static void BindFramebuffer(bool withColor = true) => Framebuffers.Bind(
        withColor && HasColor ? color!.Handle : 0,
        depth.OrNull()?.DepthHandle ?? 0,
        depth is { HasStencil: true },
        level);
}
