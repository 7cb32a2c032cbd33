namespace Engine;

/// <summary>
/// The post-processing of one camera on the built-in path. If the camera has command buffers or image effects, the camera target is
/// an off-screen image from construction on, and <see cref="Run"/> brings it through them to the real one.
/// </summary>
internal readonly ref struct BuiltInPostChain
{
    private const int DepthBits = 24;

    private readonly Camera camera;
    private readonly CameraTarget cameraTarget;
    private readonly List<IImageEffect> effects = ListPool<IImageEffect>.Take();
    private readonly RenderTexture? image;

    public BuiltInPostChain(Camera camera, in CameraTarget cameraTarget)
    {
        this.camera = camera;
        this.cameraTarget = cameraTarget;
        camera.GameObject.GetComponents(effects);
        effects.RemoveAll(static effect => effect is not Behaviour { IsRunning: true });
        if (effects.Count == 0 && camera.CommandBuffers.Count == 0)
            return;
        var format = camera.AllowHdr ? RenderTextureFormat.DefaultHDR : RenderTextureFormat.Default;
        image = RenderTexture.GetTemporary(camera.PixelWidth, camera.PixelHeight, DepthBits, format);
        cameraTarget.CopyTo(image, image);
        UseAsCameraTarget(image);
    }

    /// <summary>The off-screen image; null if the camera draws straight into its target.</summary>
    public RenderTexture? Image => image;

    public void Run()
    {
        if (image == null)
            return;
        for (var i = 0; i < camera.CommandBuffers.Count; i++)
        {
            if (camera.CommandBuffers[i].Event == CameraEvent.BeforeImageEffects)
                camera.CommandBuffers[i].Commands.Execute();
        }

        // The last effect saves a copy by drawing into the real target, if it covers all of it.
        var target = camera.Target;
        var coversTarget = camera.PixelRect == Whole(target);
        var source = image;
        for (var i = 0; i < effects.Count; i++)
        {
            var destination = coversTarget && i == effects.Count - 1 ? target : RenderTexture.GetTemporary(image.Descriptor with { DepthBits = 0 });
            Apply(effects[i], source, destination);
            ReleaseIntermediate(source);
            source = destination;
        }

        Targets.SetCamera(target, camera.PixelRect);
        if (source != target)
        {
            Graphics.Blit(source, null);
            ReleaseIntermediate(source);
        }
        cameraTarget.TakeDepth(image);
    }

    public void Dispose()
    {
        RenderTexture.ReleaseTemporary(image);
        ListPool<IImageEffect>.Return(effects);
    }

    private static Rect Whole(RenderTexture texture) => new(0, 0, texture.Width, texture.Height);

    private static void UseAsCameraTarget(RenderTexture texture) => Targets.SetCamera(texture, Whole(texture));

    private static void Apply(IImageEffect effect, RenderTexture source, RenderTexture destination)
    {
        UseAsCameraTarget(destination);
        var writeCount = destination.WriteCount;
        var isDrawn = false;
        try
        {
            effect.RenderImage(source, destination);
            isDrawn = destination.WriteCount != writeCount;
        }
        catch (Exception e)
        {
            Log.Exception(e, (Behaviour)effect);
        }
        if (!isDrawn)
            Graphics.Blit(source, destination);
    }

    private void ReleaseIntermediate(RenderTexture texture)
    {
        if (texture != image)
            RenderTexture.ReleaseTemporary(texture);
    }
}
