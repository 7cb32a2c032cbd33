namespace Engine;

/// <summary>Renders the scene from its transform, looking along its forward axis.</summary>
[ScriptType("Engine.Camera")]
public sealed partial class Camera : Behaviour
{
    public const string MainTag = "MainCamera";

    private static readonly List<Camera> Running = [];

    /// <summary>Among the cameras of one target, lower ones draw first.</summary>
    [Saved, ScriptMember]
    public float Depth { get; set; }

    [Saved, ScriptMember]
    public CameraClear ClearMode { get; set; } = CameraClear.Sky;

    [Saved, ScriptMember]
    public Color BackgroundColor { get; set; } = new(0.19f, 0.3f, 0.47f, 0f);

    /// <summary>A bit for each layer that the camera sees.</summary>
    [Saved, ScriptMember]
    public uint CullingMask { get; set; } = uint.MaxValue;

    /// <summary>The texture that the camera draws into; null for the screen.</summary>
    [Saved, ScriptMember]
    public RenderTexture? TargetTexture
    {
        get;
        set
        {
            field = value;
            MarkTarget();
        }
    }

    /// <summary>The viewport, as fractions of the target's size.</summary>
    [Saved, ScriptMember]
    public Rect Viewport { get; set; } = new(0f, 0f, 1f, 1f);

    /// <summary>Lets the camera render into an HDR intermediate target.</summary>
    [Saved, ScriptMember]
    public bool AllowHdr { get; set; } = true;

    [Saved, ScriptMember]
    public DepthTextureMode DepthTextureMode { get; set; }

    /// <summary>The camera's own sky material; null uses the scene's.</summary>
    [Saved, ScriptMember]
    public Material? Sky { get; set; }

    [Saved]
    public bool UseOcclusionCulling { get; set; } = true;

    /// <summary>The first running camera tagged "MainCamera", or null.</summary>
    [ScriptMember] public static Camera? Main => Running.Find(static camera => camera.GameObject.Tag == MainTag);

    public static int AllCount => Running.Count;

    /// <summary>The camera that is being drawn; null outside the render call.</summary>
    public static Camera? Current { get; internal set; }

    /// <summary>A camera whose texture was destroyed draws nowhere, not on the screen.</summary>
    internal bool IsOnScreen => ReferenceEquals(TargetTexture, null);

    /// <summary>The target in use: the camera's own texture, even a destroyed one, or the screen.</summary>
    internal RenderTexture Target => IsOnScreen ? Display.Screen : TargetTexture!;

    /// <summary>The viewport, in pixels.</summary>
    [ScriptMember]
    public Rect PixelRect
    {
        get
        {
            var (width, height) = TargetSize;
            var left = MathF.Round(Maths.Clamp01(Viewport.X) * width);
            var bottom = MathF.Round(Maths.Clamp01(Viewport.Y) * height);
            var right = MathF.Round(Maths.Clamp01(Viewport.X + Viewport.Width) * width);
            var top = MathF.Round(Maths.Clamp01(Viewport.Y + Viewport.Height) * height);
            return new Rect(left, bottom, MathF.Max(right - left, 1f), MathF.Max(top - bottom, 1f));
        }
    }

    [ScriptMember] public int PixelWidth => (int)PixelRect.Width;

    [ScriptMember] public int PixelHeight => (int)PixelRect.Height;

    private (int Width, int Height) TargetSize => TargetTexture != null
        ? (TargetTexture.Width, TargetTexture.Height)
        : (Math.Max(Display.Width, 1), Math.Max(Display.Height, 1));

    /// <summary>Writes as many running cameras as fit, in no fixed order, and returns their number.</summary>
    public static int GetAll(Span<Camera> cameras)
    {
        var count = Math.Min(cameras.Length, Running.Count);
        for (var i = 0; i < count; i++)
            cameras[i] = Running[i];
        return count;
    }

    internal static IReadOnlyList<Camera> All => Running;

    protected override void OnEnable() => Running.Add(this);

    protected override void OnDisable() => Running.Remove(this);
}
