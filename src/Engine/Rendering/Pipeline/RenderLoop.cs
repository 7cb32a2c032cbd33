namespace Engine;

/// <summary>The drawing step of a frame: hands the running cameras to the pipeline, or to the built-in path.</summary>
internal static class RenderLoop
{
    private static readonly RenderContext Context = new();
    private static readonly List<Camera> Order = [];

    private static Camera[] screenCameras = [];
    private static bool isRendering;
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
            if (camera.IsRunning && !camera.IsOnScreen)
                RenderSingle(camera);
        }
        Order.RemoveAll(static camera => !camera.IsRunning || !camera.IsOnScreen);
        if (screenCameras.Length != Order.Count)
            screenCameras = new Camera[Order.Count];
        Order.CopyTo(screenCameras);
        CameraTarget.BeginScreen(Order.Count > 0 ? Order[0] : null);
        // Nobody sees a minimised window, but the game goes on in it, with animators and effects that would pause out of view.
        if (Application.IsPaused)
            RendererTable.KeepVisible();
        else
            Render(screenCameras, Display.Screen);
        QueuedMeshes.RemoveOldest(queuedMeshes);
        GraphicsSettings.UnlockPipeline();
    }

    /// <summary>Renders one camera at once, between frames or from inside another camera.</summary>
    public static void RenderNow(Camera camera)
    {
        if (!Display.IsOpen)
            return;
        if (camera.IsRendering)
        {
            Log.Error($"The camera '{camera.Name}' can't be rendered from inside its own rendering.");
            return;
        }
        if (isRendering && camera.Target != null)
        {
            GraphicsSettings.CurrentPipeline?.PrepareNested(camera);
            Context.RenderNested(camera, Camera.Current);
            return;
        }
        var targets = Targets.Save();
        ViewBlock.BeginFrame();
        SceneEnvironment.Publish();
        RenderSingle(camera);
        Targets.Restore(targets);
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

    private static void RenderSingle(Camera camera)
    {
        if (camera.Target == null)
            return;
        Single[0] = camera;
        Render(Single, camera.Target);
        Array.Clear(Single); // nothing here may keep a destroyed camera alive
    }

    private static void Render(Camera[] cameras, RenderTexture target)
    {
        Targets.SetCamera(target, new Rect(0, 0, target.Width, target.Height));
        isRendering = true;
        try
        {
            if (GraphicsSettings.CurrentPipeline is { } pipeline)
            {
                pipeline.Render(Context, cameras);
            }
            else
            {
                foreach (var camera in cameras)
                    BuiltInPath.Render(Context, camera);
            }
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
        // State left behind by a failed pass must not affect the next render call.
        isRendering = false;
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
}
