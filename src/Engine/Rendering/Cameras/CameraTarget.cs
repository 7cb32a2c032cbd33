namespace Engine;

/// <summary>
/// What a camera draws on: its texture or the screen, what of that it clears, and what it keeps of earlier images. Both render paths
/// go by it, also when an off-screen image stands in for the target while the camera is drawn.
/// </summary>
public readonly struct CameraTarget
{
    private readonly Camera camera;
    private readonly RenderTexture texture;

    private CameraTarget(Camera camera, RenderTexture texture, bool isFirst)
    {
        this.camera = camera;
        this.texture = texture;
        Area = camera.PixelRect;
        ClearsColor = camera.ClearMode is CameraClear.Sky or CameraClear.Color || (isFirst && camera.ClearMode == CameraClear.Depth);
        ClearsDepth = camera.ClearMode != CameraClear.Nothing || !texture.HasMatchingDepth;
    }

    /// <summary>The camera's viewport, in pixels.</summary>
    public Rect Area { get; }

    /// <summary>Whether the viewport starts in the background colour. A camera that clears only depth does so too if it is the target's first in the frame.</summary>
    public bool ClearsColor { get; }

    public bool ClearsDepth { get; }

    private static Shader CopyDepth => field != null ? field : field = ShaderLibrary.Find("Brennik/CopyDepth")!;

    /// <summary>Whether the camera has something to draw on: a script may have destroyed its texture.</summary>
    public static bool Exists(Camera camera) => camera.Target != null;

    /// <summary>Called once each time a camera is drawn, before anything reaches its target.</summary>
    public static CameraTarget Begin(Camera camera)
    {
        var texture = camera.Target;
        texture.LendDepth();
        // A camera that is drawn again starts anew, and so does what is drawn over it.
        var isFirst = texture.FirstDraw.Frame != Time.FrameCount || texture.FirstDraw.Camera == camera.InstanceId;
        var target = new CameraTarget(camera, texture, isFirst);
        if (isFirst)
            texture.FirstDraw = (Time.FrameCount, camera.InstanceId, KeepsImage: !target.ClearsColor);
        if (texture.WriteCount == 0 && !(target.ClearsColor && target.Area == Whole(texture)))
            Clear(texture, Color.Clear);
        texture.HasMatchingDepth = true;
        return target;
    }

    /// <summary>Starts a frame on the screen. Areas outside every viewport must not show the previous one.</summary>
    internal static void BeginScreen(Camera? first)
    {
        var screen = Display.Screen;
        screen.FirstDraw = default;
        if (first == null || screen.WriteCount == 0 || first.PixelRect != Whole(screen))
            Clear(screen, Color.Black);
    }

    public bool IsTargetOf(Camera other) => ReferenceEquals(texture, other.Target);

    /// <summary>
    /// The screen's texture, if it is the target, the viewport covers it and an off-screen image would be no different. An image that is
    /// drawn there needn't be copied.
    /// </summary>
    public RenderTexture? ScreenAs(RenderTextureDescriptor image) =>
        ReferenceEquals(texture, Display.Screen) && Area == Whole(texture) && texture.Descriptor == image with { DepthBits = texture.Descriptor.DepthBits }
            ? texture
            : null;

    /// <summary>Brings an off-screen image to the target, also if another camera has begun meanwhile.</summary>
    /// <param name="image">Handed to the delegate, which can be static then.</param>
    /// <param name="draw">Draws the colours into <see cref="TargetId.Camera"/>.</param>
    /// <param name="depth">The image's depth.</param>
    public void Take<T>(T image, Action<T> draw, RenderTexture? depth)
    {
        var targets = Targets.Save();
        Targets.SetCamera(texture, Area);
        draw(image);
        TakeDepth(depth);
        Targets.Restore(targets);
    }

    /// <summary>Starts an image of any size, off-screen or the target itself, with what the camera keeps of its target.</summary>
    public void CopyTo(RenderTexture color, RenderTexture depth)
    {
        if (!ClearsColor && !ReferenceEquals(color, texture))
            Copy(texture, color, color, null);
        if (!ClearsDepth)
            Copy(texture.DepthBuffer!, null, depth, MaterialState.Empty(CopyDepth));
    }

    /// <summary>
    /// Called when the colours of an off-screen image have reached the target. Its depth follows into textures, where scripts may render
    /// more cameras at any time, and to the screen only if some camera keeps it: it takes a full-screen pass.
    /// </summary>
    public void TakeDepth(RenderTexture? depth)
    {
        texture.HasMatchingDepth = depth != null && IsDepthKept();
        if (!texture.HasMatchingDepth)
            return;
        var targets = Targets.Save();
        Targets.Bind(TargetId.None, texture);
        Targets.SetViewport(Area);
        DrawCalls.Blit(depth!.DepthBuffer, TargetId.Current, MaterialState.Empty(CopyDepth));
        Targets.Restore(targets);
    }

    private static Rect Whole(RenderTexture texture) => new(0, 0, texture.Width, texture.Height);

    private static void Clear(RenderTexture texture, Color color)
    {
        Targets.Bind(texture, default);
        Targets.Clear(true, true, color);
    }

    private void Copy(RenderTexture source, RenderTexture? color, RenderTexture depth, MaterialState? material)
    {
        Targets.Bind(color, depth);
        // All of the target is drawn, scaled and offset so that only the viewport lands in the image.
        var (x, y) = (depth.Width / Area.Width, depth.Height / Area.Height);
        Targets.SetViewport(new Rect(-Area.X * x, -Area.Y * y, source.Width * x, source.Height * y));
        DrawCalls.Blit(source, TargetId.Current, material);
    }

    private bool IsDepthKept()
    {
        if (!ReferenceEquals(texture, Display.Screen))
            return true;
        var all = Camera.All;
        for (var i = 0; i < all.Count; i++)
        {
            var other = all[i];
            if (other.ClearMode == CameraClear.Nothing && IsTargetOf(other))
                return true;
        }
        return camera.ClearMode == CameraClear.Nothing;
    }
}
