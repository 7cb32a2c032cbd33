using System.Numerics;

namespace Engine;

/// <summary>
/// Draws the graphics below its object. One below another canvas is a part of that one's picture, in its place in the
/// hierarchy, unless it has a sorting order of its own.
/// </summary>
[ScriptType("Engine.Canvas")]
public sealed partial class Canvas : UiBehaviour
{
    private static readonly List<Canvas> Running = [];

    private Canvas? parentCanvas;
    private bool isParentCanvasKnown;
    private CanvasBatcher? batcher;

    /// <summary>Counts for a root canvas; the others follow theirs.</summary>
    [Saved("mode"), ScriptMember]
    public CanvasMode Mode
    {
        get;
        set
        {
            field = value;
            FitToScreen();
        }
    }

    /// <summary>The camera that a canvas of the mode <see cref="CanvasMode.Camera"/> lies before, and through which the pointer is seen.</summary>
    [Saved("worldCamera"), ScriptMember]
    public Camera? WorldCamera
    {
        get => IsRoot ? field : RootCanvas.WorldCamera;
        set
        {
            field = value;
            FitToScreen();
        }
    }

    /// <summary>How far before the camera the canvas lies.</summary>
    [Saved("planeDistance"), ScriptMember]
    public float PlaneDistance
    {
        get;
        set
        {
            field = value;
            FitToScreen();
        }
    } = 100f;

    /// <summary>Higher ones are drawn over lower ones. A canvas below another one needs <see cref="OverrideSorting"/> too.</summary>
    [Saved("sortingOrder"), ScriptMember]
    public int SortingOrder { get; set => SetSorting(ref field, value); }

    [Saved("sortingLayer"), ScriptMember]
    public int SortingLayer { get; set => SetSorting(ref field, value); }

    /// <summary>Takes a canvas out of the picture of the one above and sorts it by its own order.</summary>
    [Saved("overrideSorting"), ScriptMember]
    public bool OverrideSorting
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (IsRunning && !IsRoot)
                Broadcast(Transform, static behaviour => behaviour.RaiseCanvasChanged());
        }
    }

    /// <summary>Moves graphics to whole pixels.</summary>
    [Saved("pixelPerfect"), ScriptMember]
    public bool PixelPerfect
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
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
    public bool IsRoot => ParentCanvas is null;

    [ScriptMember]
    public Canvas RootCanvas => ParentCanvas is { } next ? next.RootCanvas : this;

    /// <summary>The nearest canvas on an object or above it that is switched on.</summary>
    public static Canvas? FindAbove(Transform? transform)
    {
        for (var at = transform; at is not null; at = at.Parent)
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
        for (var at = transform; at is not null; at = at.Parent)
        {
            if (at.GameObject.GetComponent<CanvasScaler>() is not null)
                return at;
            if (at.GameObject.GetComponent<Canvas>() is { IsActiveAndEnabled: true })
                top = at;
        }
        return top;
    }

    internal static List<Canvas> All => Running;

    internal bool IsSortingRoot => IsRoot || OverrideSorting;

    /// <summary>The picture that this canvas is a part of.</summary>
    internal CanvasBatcher Batcher => IsSortingRoot ? batcher ??= new CanvasBatcher(this) : ParentCanvas!.Batcher;

    /// <summary>The next canvas above, if there is one.</summary>
    private Canvas? ParentCanvas
    {
        get
        {
            if (!isParentCanvasKnown || (parentCanvas is not null && !parentCanvas.IsActiveAndEnabled))
            {
                parentCanvas = FindAbove(Transform.Parent);
                isParentCanvasKnown = IsRunning;
            }
            return parentCanvas;
        }
    }

    /// <summary>A graphic has come, gone or moved to another place in the order.</summary>
    internal void MarkOrderChanged()
    {
        if (IsRunning)
            Batcher.MarkOrderChanged();
    }

    /// <summary>Draws anew what has changed; a canvas that is a part of another one's picture leaves that to it.</summary>
    internal void UpdateBatches(ref int sequence)
    {
        if (IsSortingRoot)
            Batcher.Update(ref sequence);
    }

    /// <summary>A graphic looks different.</summary>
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

    protected override void OnDisable()
    {
        Running.Remove(this);
        isParentCanvasKnown = false;
        batcher?.Release();
        batcher = null;
        Broadcast(Transform, static behaviour => behaviour.RaiseCanvasChanged());
    }

    protected override void OnParentChanged() => OnCanvasChanged();

    protected override void OnCanvasChanged()
    {
        isParentCanvasKnown = false;
        if (!IsSortingRoot)
        {
            batcher?.Release();
            batcher = null;
        }
        FitToScreen();
    }

    private protected override void OnMoved() => batcher?.MarkMoved();

    private protected override void OnLayerChanged() => batcher?.MarkMoved();

    private static float ClampScale(float scale) => float.IsFinite(scale) ? MathF.Max(scale, 0.001f) : 1f;

    private void SetSorting(ref int field, int value)
    {
        if (field == value)
            return;
        field = value;
        batcher?.MarkMoved();
    }

    private void RebuildGraphics()
    {
        if (IsRunning)
            Broadcast(Transform, static behaviour => (behaviour as Graphic)?.MarkAllDirty());
    }
}
