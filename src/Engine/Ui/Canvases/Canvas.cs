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

    private Canvas? above;
    private bool isAboveKnown;
    private CanvasDrawing? drawing;

    /// <summary>Counts for a root canvas; the others follow theirs.</summary>
    [Saved("mode"), ScriptMember]
    public CanvasMode Mode
    {
        get;
        set
        {
            field = value;
            FollowScreen();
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
            FollowScreen();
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
            FollowScreen();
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
                TellBelow(Transform, static part => part.RaiseCanvasChanged());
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
            TellOfNewScale();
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
            value = Usable(value);
            if (scaleFactor == value)
                return;
            scaleFactor = value;
            FollowScreen();
            TellOfNewScale();
        }
    }

    private float scaleFactor = 1f;

    [ScriptMember]
    public bool IsRoot => Above is null;

    [ScriptMember]
    public Canvas RootCanvas => Above is { } next ? next.RootCanvas : this;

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

    internal bool IsSortedAlone => IsRoot || OverrideSorting;

    /// <summary>The picture that this canvas is a part of.</summary>
    internal CanvasDrawing Drawing => IsSortedAlone ? drawing ??= new CanvasDrawing(this) : Above!.Drawing;

    /// <summary>The next canvas above, if there is one.</summary>
    private Canvas? Above
    {
        get
        {
            if (!isAboveKnown || (above is not null && !above.IsActiveAndEnabled))
            {
                above = FindAbove(Transform.Parent);
                isAboveKnown = IsRunning;
            }
            return above;
        }
    }

    /// <summary>A graphic has come, gone or moved to another place in the order.</summary>
    internal void MarkOrderChanged()
    {
        if (IsRunning)
            Drawing.MarkOrderChanged();
    }

    /// <summary>Draws anew what has changed; a canvas that is a part of another one's picture leaves that to it.</summary>
    internal void UpdateDrawing(ref int sequence)
    {
        if (IsSortedAlone)
            Drawing.Update(ref sequence);
    }

    /// <summary>A graphic looks different.</summary>
    internal void MarkChanged()
    {
        if (IsRunning)
            Drawing.MarkChanged();
    }

    protected override void OnEnable()
    {
        isAboveKnown = false;
        Running.Add(this);
        FollowScreen();
        TellBelow(Transform, static part => part.RaiseCanvasChanged());
    }

    protected override void OnDisable()
    {
        Running.Remove(this);
        isAboveKnown = false;
        drawing?.Release();
        drawing = null;
        TellBelow(Transform, static part => part.RaiseCanvasChanged());
    }

    protected override void OnParentChanged() => OnCanvasChanged();

    protected override void OnCanvasChanged()
    {
        isAboveKnown = false;
        if (!IsSortedAlone)
        {
            drawing?.Release();
            drawing = null;
        }
        FollowScreen();
    }

    private protected override void OnMoved() => drawing?.MarkMoved();

    private protected override void OnLayerChanged() => drawing?.MarkMoved();

    private static float Usable(float scale) => float.IsFinite(scale) ? MathF.Max(scale, 0.001f) : 1f;

    private void SetSorting(ref int field, int value)
    {
        if (field == value)
            return;
        field = value;
        drawing?.MarkMoved();
    }

    private void TellOfNewScale()
    {
        if (IsRunning)
            TellBelow(Transform, static part => (part as Graphic)?.MarkAllDirty());
    }
}
