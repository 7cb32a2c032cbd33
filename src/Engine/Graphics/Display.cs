using System.Runtime.InteropServices;
using SDL;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The window with its OpenGL context, and the screen target that is copied into it at the end of a frame.</summary>
public static unsafe class Display
{
    /// <summary>
    /// On a dense display an image is sharpened until its short side has this many pixels, to which phone games limit their resolution.
    /// </summary>
    private const float SharpShortSide = 1080f;

    /// <summary>Whether Mesa's no-op driver stands in for the real one. It crashes where others don't.</summary>
    private static readonly bool IsNoOp = Environment.GetEnvironmentVariable("GALLIUM_NOOP") is not null;

    private static SDL_Window* window;
    private static SDL_GLContextState* context;

    private static RenderTexture screen = null!;
    private static bool isFullScreen;
    private static int windowWidth;
    private static int windowHeight;
    private static float maxPixelsPerUnit;
    private static int swapInterval = 1;
    private static int presentsPerFrame = 1;

    /// <summary>The upper limit of the screen target's short side in full screen, in pixels; it is upscaled.</summary>
    private static int maxShortSide = int.MaxValue;

    public static bool IsOpen => window is not null;

    /// <summary>Whether it draws without a display server, so that nobody sees or clicks anything.</summary>
    public static bool IsOffscreen { get; private set; }

    /// <summary>Size of the screen target in pixels; never 0, even while the window is minimised.</summary>
    public static int Width { get; private set; }

    /// <inheritdoc cref="Width"/>
    public static int Height { get; private set; }

    /// <summary>The render target of cameras that have no target texture.</summary>
    public static RenderTexture Screen
    {
        get
        {
            Targets.ClearPending(); // whoever asks for it may read it
            return screen;
        }
    }

    internal static SDL_Window* Window => window;

    /// <summary>Pixels of the screen target for one of the units in which the desktop measures windows.</summary>
    private static float PixelsPerUnit => Math.Min(SDL3.SDL_GetWindowPixelDensity(window), maxPixelsPerUnit);

    /// <summary>Whether the screen target holds a finished frame that the window doesn't show yet.</summary>
    internal static bool HasPendingFrame { get; private set; }

    /// <summary>Whether this frame has drawn shadows or a depth pre-pass.</summary>
    internal static bool HasDrawnDepthAlone { get; set; }

    /// <summary>
    /// Opens the window, once in a run: textures and shaders that were made for a closed one can't be drawn in the next. Throws a
    /// <see cref="DisplayException"/> if there is no display or no OpenGL 4.5.
    /// </summary>
    /// <param name="title">The window title.</param>
    /// <param name="width">Width in pixels, of which a dense display gives the window more.</param>
    /// <param name="height">Height in pixels.</param>
    /// <param name="offscreen">Draws without any display server.</param>
    /// <param name="reportsErrors">Logs the driver's errors, which slows it down. The environment variable OPENGL_ERRORS does so too.</param>
    public static void Open(string title, int width, int height, bool offscreen = false, bool reportsErrors = false)
    {
        if (IsOpen)
            throw new InvalidOperationException("The display is open already.");
        NativeHeap.KeepFreedMemory();

        // In large buffer uploads the no-op driver crashes while its driver thread is on; the software renderer has no such thread.
        if (IsNoOp)
            SDL3.SDL_setenv_unsafe("GALLIUM_THREAD", "0", 0);
        if (offscreen)
            SDL3.SDL_SetHint(SDL3.SDL_HINT_VIDEO_DRIVER, "offscreen"u8);
        else if (Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") is null)
            SDL3.SDL_SetHint(SDL3.SDL_HINT_VIDEO_DRIVER, "x11,kmsdrm"u8); // Wayland needs that variable and would print an error
        if (!SDL3.SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO))
            throw new DisplayException($"No display could be opened: {SDL3.SDL_GetError()}");
        DisplayServer.HandleEnd();
        SDL3.SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 4);
        SDL3.SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 5);
        SDL3.SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, SDL3.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL3.SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
        SDL3.SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        IsOffscreen = offscreen;
        maxPixelsPerUnit = Math.Max(SharpShortSide / Math.Min(width, height), 1f);
        const SDL_WindowFlags flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        window = SDL3.SDL_CreateWindow(title, width, height, flags);
        if (window is null)
            throw Failure("No window could be opened");
        context = SDL3.SDL_GL_CreateContext(window);
        if (context is null)
            throw Failure("The graphics driver offers no OpenGL 4.5");
        reportsErrors |= Environment.GetEnvironmentVariable("OPENGL_ERRORS") is not null;
        GraphicsDevice.Start(GL.GetApi(static name => SDL3.SDL_GL_GetProcAddress(name)), reportsErrors);
        SetVerticalSync(1);
        Engine.Screen.ResolutionRequested += Resize;
        FollowWindow();
    }

    /// <summary>The window title.</summary>
    public static void SetTitle(string title) => SDL3.SDL_SetWindowTitle(window, title);

    /// <summary>Sets the swap interval; 0 turns vertical sync off. An offscreen display never waits.</summary>
    public static void SetVerticalSync(int interval)
    {
        swapInterval = interval;
        if (!IsOpen)
            return;
        var actual = 0;
        SDL3.SDL_GL_SetSwapInterval(IsOffscreen ? 0 : interval);
        SDL3.SDL_GL_GetSwapInterval(&actual);
        // Wayland has only 0 and 1, so a frame that is to stay for two syncs is presented twice.
        presentsPerFrame = actual > 0 ? Math.Max(interval / actual, 1) : 1;
    }

    public static void Close()
    {
        if (!IsOpen)
            return;
        Engine.Screen.ResolutionRequested -= Resize;
        HasPendingFrame = false;
        EngineObject.DestroyNow(screen);
        ShaderPrecompiler.Stop();
        GraphicsDevice.Stop();
        Destroy(window, context);
        if (!IsNoOp)
            SDL3.SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO); // would end the contexts that are left
        window = null;
        context = null;
    }

    /// <summary>Destroys a window and its context. Those of the no-op driver stay until the process ends: since Mesa 25 it crashes at their end.</summary>
    internal static void Destroy(SDL_Window* window, SDL_GLContextState* context)
    {
        if (IsNoOp)
            return;
        SDL3.SDL_GL_DestroyContext(context);
        SDL3.SDL_DestroyWindow(window);
    }

    /// <summary>Resizes the screen target to match the window.</summary>
    internal static void FollowWindow()
    {
        int width, height;
        SDL3.SDL_GetWindowSizeInPixels(window, &width, &height);
        (windowWidth, windowHeight) = (Math.Max(width, 1), Math.Max(height, 1));
        var fillsScreen = (SDL3.SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0;
        var scale = maxShortSide == int.MaxValue
            ? PixelsPerUnit / SDL3.SDL_GetWindowPixelDensity(window)
            : Math.Min((float)maxShortSide / Math.Min(windowWidth, windowHeight), 1f);
        (width, height) = (Maths.RoundToInt(windowWidth * scale), Maths.RoundToInt(windowHeight * scale));
        if (width == Width && height == Height && fillsScreen == isFullScreen && screen != null)
            return;
        HasPendingFrame = false;
        EngineObject.DestroyNow(screen);
        (Width, Height, isFullScreen) = (width, height, fillsScreen);
        screen = new RenderTexture(new RenderTextureDescriptor(width, height, DepthBits: 24)) { Name = "Screen" };
        Engine.Screen.Report(width, height, isFullScreen);
    }

    /// <summary>
    /// Shows the screen target in the window. That waits for the software rasteriser's threads, so in scenes with shadows or a depth
    /// pre-pass it is put off until the next frame shades the scene: its scripts, shadows, depth pre-pass and small images, such as
    /// reflections, are drawn while the threads finish this one.
    /// </summary>
    internal static void Present()
    {
        Targets.ClearPending();
        PresentPending();
        HasPendingFrame = !Application.IsEnding;
        if (GraphicsDevice.IsLlvmpipe && HasDrawnDepthAlone)
            GraphicsDevice.Gl.Flush();
        else
            PresentPending();
        HasDrawnDepthAlone = false;
    }

    /// <summary>Shows the frame that <see cref="Present"/> has put off, if there is one.</summary>
    internal static void PresentPending()
    {
        if (!HasPendingFrame)
            return;
        HasPendingFrame = false;
        for (var i = 0; i < presentsPerFrame; i++)
        {
            Framebuffers.CopyToWindow(screen, windowWidth, windowHeight);
            SDL3.SDL_GL_SwapWindow(window);
        }
        EarlyFlush.AfterWait();
    }

    internal static bool IsScreen(RenderTexture? target) => ReferenceEquals(target, screen);

    /// <summary>Whether a target may be the one that the scene is drawn into, perhaps at a reduced resolution.</summary>
    internal static bool IsCloseInSize(RenderTexture target) => target.Width * 2 >= Width;

    /// <summary>Creates a context for another thread, which shares textures, buffers and programs with this one; null if the system has none.</summary>
    internal static SharedContext? ShareContext()
    {
        // When the other thread ends, the driver still cleans up after it, so closing the display must not unload the driver.
        NativeLibrary.TryLoad("libEGL.so.1", out _);
        SDL3.SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_SHARE_WITH_CURRENT_CONTEXT, 1);
        // A window can be drawn into from one thread only, so the other one gets its own, which is never shown.
        var hidden = SDL3.SDL_CreateWindow("", 1, 1, SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
        var shared = hidden is null ? null : SDL3.SDL_GL_CreateContext(hidden);
        MakeCurrent(true);
        SetVerticalSync(swapInterval); // SDL switches it off for all windows when a context is made on Wayland
        if (shared is not null)
            return new SharedContext(hidden, shared);
        if (hidden is not null)
            SDL3.SDL_DestroyWindow(hidden);
        return null;
    }

    /// <summary>Binds the OpenGL context to the calling thread, or releases it so that another thread can take it.</summary>
    internal static void MakeCurrent(bool isCurrent)
    {
        if (!SDL3.SDL_GL_MakeCurrent(window, isCurrent ? context : null))
            throw new DisplayException($"The OpenGL context can't change threads: {SDL3.SDL_GetError()}");
    }

    private static void Resize(int width, int height, bool fullScreen)
    {
        fullScreen &= !IsOffscreen; // there is no screen to fill
        maxShortSide = fullScreen ? Math.Min(width, height) : int.MaxValue;
        SDL3.SDL_SetWindowFullscreen(window, fullScreen);
        if (!fullScreen)
            SDL3.SDL_SetWindowSize(window, Maths.RoundToInt(width / PixelsPerUnit), Maths.RoundToInt(height / PixelsPerUnit));
    }

    private static DisplayException Failure(string what)
    {
        var error = new DisplayException($"{what}: {SDL3.SDL_GetError()}");
        if (window is not null)
            SDL3.SDL_DestroyWindow(window);
        window = null;
        SDL3.SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
        return error;
    }
}
