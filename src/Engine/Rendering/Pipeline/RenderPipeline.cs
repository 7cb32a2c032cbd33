namespace Engine;

/// <summary>Draws what the cameras of a frame see.</summary>
public abstract class RenderPipeline : IDisposable
{
    /// <summary>Raised by pipelines before they draw a camera.</summary>
    public static event Action<RenderContext, Camera>? CameraBeginning;

    /// <summary>Raised by pipelines after they have drawn a camera.</summary>
    public static event Action<RenderContext, Camera>? CameraEnded;

    public bool IsDisposed { get; private set; }

    /// <summary>Called once a frame for the cameras of the screen, in the order of their depth, and once for each camera with a texture of its own.</summary>
    public abstract void Render(RenderContext context, Camera[] cameras);

    /// <summary>Called before a script renders a camera from a callback of the frame. What the pipeline holds back for the same target must get there first.</summary>
    public virtual void PrepareNested(Camera camera)
    {
    }

    public void Dispose()
    {
        if (IsDisposed)
            return;
        IsDisposed = true;
        Dispose(true);
        GC.SuppressFinalize(this);
    }

    protected virtual void Dispose(bool disposing)
    {
    }

    /// <summary>Raises the callbacks that precede a camera's culling. Renderers may still be changed.</summary>
    /// <returns>Whether the camera can be drawn: false if its target texture is gone.</returns>
    protected static bool BeginCamera(RenderContext context, Camera camera)
    {
        camera.BeginRendering();
        CameraBeginning.Raise(context, camera);
        return camera.Target != null;
    }

    protected static void EndCamera(RenderContext context, Camera camera)
    {
        CameraEnded.Raise(context, camera);
        camera.EndRendering();
    }
}
