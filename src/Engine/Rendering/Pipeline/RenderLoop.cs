namespace Engine;

/// <summary>The drawing step of a frame: hands the running cameras to the pipeline, or to the built-in path.</summary>
internal static class RenderLoop
{
    private static readonly RenderContext Context = new();
    private static readonly List<Camera> Order = [];

    private static Camera[] screenCameras = [];
    private static readonly Camera[] Single = new Camera[1];

    public static void Run()
    {
        if (!Display.IsOpen)
            return;
        FrameTimings.BeginDrawing();
        ViewBlock.BeginFrame();
        SceneEnvironment.Publish();
        var queuedMeshes = QueuedMeshes.Count;
        GraphicsSettings.LockPipeline();
        Sort();
        foreach (var camera in Order)
        {
            // Drawing calls components, which may change other cameras.
            if (!camera.IsRunning || camera.TargetTexture == null)
                continue;
            Single[0] = camera;
            Render(Single, camera.Target);
        }
        Array.Clear(Single); // nothing here may keep a destroyed camera alive
        Order.RemoveAll(static camera => !camera.IsRunning || camera.TargetTexture != null);
        if (screenCameras.Length != Order.Count)
            screenCameras = new Camera[Order.Count];
        Order.CopyTo(screenCameras);
        Render(screenCameras, Display.Screen);
        QueuedMeshes.RemoveOldest(queuedMeshes);
        GraphicsSettings.UnlockPipeline();
    }

    public static void EndFrame()
    {
        if (!Display.IsOpen)
            return;
        FrameTimings.EndDrawing();
        Display.Present();
        QuadStream.EndFrame();
        GraphicsDevice.EndFrame();
    }

    private static void Render(Camera[] cameras, RenderTexture target)
    {
        var all = new Rect(0, 0, target.Width, target.Height);
        Targets.SetCamera(target, all);
        // Areas outside every viewport must not show the previous frame.
        if (cameras.Length == 0 || cameras[0].PixelRect != all)
            ClearTarget();
        try
        {
            if (GraphicsSettings.CurrentPipeline is { } pipeline)
                pipeline.Render(Context, cameras);
            else
                BuiltInPath.Render(Context, cameras);
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
        // State left behind by a failed pass must not affect the next render call.
        Camera.Current = null;
        RenderStates.InvertCulling = false;
        Context.EndCall();
        NamedTargets.ReleaseAll();
        Targets.SetScissor(null);
    }

    private static void Sort()
    {
        Order.Clear();
        Order.AddRange(Camera.All);
        Order.Sort(static (a, b) =>
        {
            var depth = a.Depth.CompareTo(b.Depth);
            return depth != 0 ? depth : a.InstanceId.CompareTo(b.InstanceId);
        });
    }

    private static void ClearTarget()
    {
        Targets.Bind(TargetId.Camera, default);
        Targets.Clear(true, true, Color.Black);
    }
}
