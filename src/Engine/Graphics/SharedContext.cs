using SDL;

namespace Engine;

/// <summary>An OpenGL context for work on another thread; see <see cref="Display.ShareContext"/>.</summary>
internal sealed unsafe class SharedContext(SDL_Window* window, SDL_GLContextState* context) : IDisposable
{
    /// <summary>Binds it to the calling thread, or releases it.</summary>
    public bool MakeCurrent(bool isCurrent) => SDL3.SDL_GL_MakeCurrent(window, isCurrent ? context : null);

    /// <summary>Call it on the main thread, after the other thread has released the context.</summary>
    public void Dispose() => Display.Destroy(window, context);
}
