namespace Engine;

/// <summary>
/// Draws the graphics below its object. A nested canvas is batched with its parent canvas, in
/// hierarchy order, unless it overrides sorting. Disabling a root canvas hides the canvases nested in it too.
/// </summary>
[ScriptType("Engine.Canvas")]
public sealed partial class Canvas : UiBehaviour
{
    private static readonly List<Canvas> Running = [];

    [OutlivesUse] private Canvas? parentCanvas;
    private bool isParentCanvasKnown;
    private CanvasBatcher? batcher;

    /// <summary>The render mode of a root canvas; nested canvases follow their root.</summary>
    [Saved("mode"), ScriptMember]
    public CanvasMode Mode { get; set => Set(ref field, value); }

    /// <summary>The camera that a canvas in <see cref="CanvasMode.Camera"/> mode sits in front of, also used for raycasts.</summary>
    [Saved("worldCamera"), ScriptMember]
    public Camera? WorldCamera
    {
        get => IsRoot ? field : RootCanvas.WorldCamera;
        set => Set(ref field, value);
    }

    /// <summary>The distance from the camera to the canvas plane.</summary>
    [Saved("planeDistance"), ScriptMember]
    public float PlaneDistance { get; set => Set(ref field, value); } = 100f;

    /// <summary>Higher orders draw on top. A nested canvas also needs <see cref="OverrideSorting"/>.</summary>
    [Saved("sortingOrder"), ScriptMember, Overridable(nameof(OnMoved))]
    public partial int SortingOrder { get; set; }

    [Saved("sortingLayer"), ScriptMember]
    public int SortingLayer
    {
        get;
        set
        {
            if (Change(ref field, value))
                OnMoved();
        }
    }

    /// <summary>Batches a nested canvas separately and sorts it by its own order.</summary>
    [Saved("overrideSorting"), ScriptMember, Overridable(nameof(ChangeBatches))]
    public partial bool OverrideSorting { get; set; }

    /// <summary>Whether rectangular masks around the canvas clip all that is in it, also while it overrides sorting.</summary>
    public bool StaysInMasks
    {
        get;
        set
        {
            if (Change(ref field, value) && IsRunning)
                Broadcast(Transform, static behaviour => behaviour.RaiseCanvasChanged());
        }
    }

    /// <summary>Snaps graphics to the pixel grid.</summary>
    [Saved("pixelPerfect"), ScriptMember]
    public bool PixelPerfect
    {
        get;
        set
        {
            if (Change(ref field, value))
                RebuildGraphics();
        }
    }

    [Saved("additionalShaderChannels"), ScriptMember]
    public ShaderChannels AdditionalShaderChannels { get; set; }

    /// <summary>Screen pixels in one unit. A canvas scaler on the object sets it.</summary>
    [ScriptMember]
    public float ScaleFactor
    {
        get => IsRoot ? scaleFactor : RootCanvas.ScaleFactor;
        set
        {
            value = ClampScale(value);
            if (scaleFactor == value)
                return;
            scaleFactor = value;
            FitToScreen();
            RebuildGraphics();
        }
    }

    private float scaleFactor = 1f;

    [ScriptMember]
    public bool IsRoot => ParentCanvas == null;

    [ScriptMember]
    public Canvas RootCanvas => ParentCanvas is { } next ? next.RootCanvas : this;

    /// <summary>The canvas whose sorting order this one is drawn in: itself, or one above.</summary>
    public Canvas SortingCanvas => IsSortingRoot ? this : ParentCanvas!.SortingCanvas;

    /// <summary>The camera for converting screen points to this canvas; null for an overlay.</summary>
    public Camera? ScreenCamera => RootCanvas is { Mode: not CanvasMode.Overlay } root ? root.WorldCamera : null;

    /// <summary>The number of draw calls of the last canvas pass, for all graphics that are sorted with this canvas.</summary>
    [ScriptMember]
    public int BatchCount => IsRunning ? Batcher.Batches.Count : 0;

    /// <summary>The nearest enabled canvas on an object or its ancestors.</summary>
    public static Canvas? FindAbove(Transform? transform)
    {
        for (var at = transform; at != null; at = at.Parent)
        {
            if (at.GameObject.GetComponent<Canvas>() is { IsActiveAndEnabled: true } canvas)
                return canvas;
        }
        return null;
    }

    /// <summary>The space in which clip rectangles are given: that of the nearest canvas scaler, else of the topmost canvas.</summary>
    internal static Transform ClipSpaceOf(Transform transform)
    {
        var top = transform;
        for (var at = transform; at != null; at = at.Parent)
        {
            if (at.GameObject.GetComponent<CanvasScaler>() != null)
                return at;
            if (at.GameObject.GetComponent<Canvas>() is { IsActiveAndEnabled: true })
                top = at;
        }
        return top;
    }

    internal static List<Canvas> All => Running;

    /// <summary>Whether this canvas and its root are both enabled, so that it draws and receives input.</summary>
    internal bool IsShown => IsActiveAndEnabled && RootCanvas.IsActiveAndEnabled;

    internal bool IsSortingRoot => IsRoot || OverrideSorting;

    /// <summary>The canvas with <see cref="StaysInMasks"/> that this one is or lies in; null if there is none.</summary>
    internal Canvas? MaskedCanvas => StaysInMasks ? this : ParentCanvas.OrNull()?.MaskedCanvas;

    /// <summary>The batcher of this canvas's sorting root.</summary>
    internal CanvasBatcher Batcher => IsSortingRoot ? batcher ??= new CanvasBatcher(this) : ParentCanvas!.Batcher;

    /// <summary>The nearest enabled canvas on an ancestor, else the disabled root above, else null.</summary>
    private Canvas? ParentCanvas
    {
        get
        {
            if (!isParentCanvasKnown || (!ReferenceEquals(parentCanvas, null) && !parentCanvas.IsActiveAndEnabled))
            {
                parentCanvas = FindAbove(Transform.Parent).OrNull() ?? FindTopmost(Transform.Parent);
                isParentCanvasKnown = IsRunning;
            }
            return parentCanvas;
        }
    }

    /// <summary>Called when a graphic was added, removed or reordered.</summary>
    internal void MarkOrderChanged()
    {
        if (IsRunning)
            Batcher.MarkOrderChanged();
    }

    /// <summary>Rebuilds changed batches; a nested canvas leaves that to its sorting root.</summary>
    internal void UpdateBatches(ref int sequence)
    {
        if (IsSortingRoot && IsShown)
            Batcher.Update(ref sequence);
    }

    /// <summary>Called when a graphic's mesh, material or clipping has changed.</summary>
    internal void MarkChanged()
    {
        if (IsRunning)
            Batcher.MarkChanged();
    }

    protected override void OnEnable()
    {
        isParentCanvasKnown = false;
        Running.Add(this);
        FitToScreen();
        Broadcast(Transform, static behaviour => behaviour.RaiseCanvasChanged());
    }

    protected override void OnStart()
    {
        if (!IsRoot || EffectiveMode != CanvasMode.Camera)
            return;
        var camera = WorldCamera!;
        var fault = (camera.CullingMask & 1u << GameObject.Layer) == 0 ? $"doesn't draw its layer, '{Layers.NameOf(GameObject.Layer)}'"
            : PlaneDistance < camera.Near || PlaneDistance > camera.Far ? $"sees from {camera.Near} to {camera.Far}, and its planeDistance is {PlaneDistance}"
            : null;
        if (fault is not null)
            Log.Warning($"The canvas '{Name}' can't be seen, because its camera '{camera.Name}' {fault}.", this);
    }

    protected override void OnDisable()
    {
        Running.Remove(this);
        CanvasPass.ChangeCount++;
        // The graphics below know only this canvas, so they can't leave its parent's batches by themselves.
        parentCanvas.OrNull()?.MarkOrderChanged();
        isParentCanvasKnown = false;
        batcher?.Release();
        batcher = null;
        Broadcast(Transform, static behaviour => behaviour.RaiseCanvasChanged());
    }

    protected override void OnParentChanged() => OnCanvasChanged();

    protected override void OnCanvasChanged()
    {
        isParentCanvasKnown = false;
        if (!IsSortingRoot || !IsShown)
        {
            batcher?.Release();
            batcher = null;
        }
        FitToScreen();
    }

    private protected override void OnMoved() => batcher?.MarkMoved();

    private protected override void OnLayerChanged() => Broadcast(Transform, static behaviour => (behaviour as Canvas).OrNull()?.batcher?.MarkMoved());

    /// <summary>The outermost canvas on an object or its ancestors, enabled or not.</summary>
    private static Canvas? FindTopmost(Transform? transform)
    {
        Canvas? topmost = null;
        for (var at = transform; at != null; at = at.Parent)
            topmost = at.GameObject.GetComponent<Canvas>().OrNull() ?? topmost;
        return topmost;
    }

    private static float ClampScale(float scale) => float.IsFinite(scale) ? MathF.Max(scale, 0.001f) : 1f;

    /// <summary>The graphics leave or join the parent's batches.</summary>
    private void ChangeBatches()
    {
        if (!IsRunning || IsRoot)
            return;
        ParentCanvas!.MarkOrderChanged();
        Broadcast(Transform, static behaviour => behaviour.RaiseCanvasChanged());
    }

    private void Set<T>(ref T field, T value)
    {
        field = value;
        FitToScreen();
    }

    private void RebuildGraphics()
    {
        if (IsRunning)
            Broadcast(Transform, static behaviour => (behaviour as Graphic).OrNull()?.MarkAllDirty());
    }
}
