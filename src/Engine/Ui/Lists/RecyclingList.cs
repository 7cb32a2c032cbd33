using System.Numerics;

namespace Engine;

/// <summary>
/// A virtualised column from the top, or row from the left, on a scroll view. Cells have individual lengths; only the visible ones
/// are active, and those that scroll out are reused.
/// </summary>
[ScriptType("ScrollList.RecyclingList")]
[Requires(typeof(ScrollRect))]
[CallbackOrder(ScrollRect.FollowerOrder)]
public sealed partial class RecyclingList : UiBehaviour
{
    private const int MaxCells = 1_000_000;

    /// <summary>Each cell's distance from the start of the content, and as the last entry the end of the last cell plus one spacing.</summary>
    private readonly List<float> offsets = [];

    private bool isReloadPending;
    private float pendingScrollFraction;

    /// <summary>Set while the data source is being called, during which reloads are deferred.</summary>
    private bool isUpdating;

    [Saved("direction"), ScriptMember]
    public ScrollAxis Direction { get; set; } = ScrollAxis.Vertical;

    /// <summary>The gap between cells. Like the padding, it takes effect at the next reload.</summary>
    [Saved("spacing"), ScriptMember]
    public float Spacing { get; set; }

    [Saved("padding"), ScriptMember]
    public Padding Padding { get; set; }

    /// <summary>The data source. Setting it reloads the list before the next frame is drawn.</summary>
    [ScriptMember]
    public IRecyclingListSource? Source
    {
        get;
        set
        {
            field = value;
            isReloadPending = true;
        }
    }

    /// <summary>The number of cells at the last reload.</summary>
    [ScriptMember] public int NumberOfCells => Math.Max(offsets.Count - 1, 0);

    [ScriptMember] public ScrollRect ScrollRect => field != null ? field : field = GetComponent<ScrollRect>()!;

    /// <summary>The distance from the start of the content to the start of the viewport.</summary>
    [ScriptMember]
    public float ScrollPosition
    {
        get => Content.AnchoredPosition[Axis] * ScrollSign;
        set => Content.AnchoredPosition = Vector2.Zero.WithElement(Axis, (value > 0f ? MathF.Min(value, ScrollRange) : 0f) * ScrollSign);
    }

    /// <summary>The largest scroll position.</summary>
    [ScriptMember] public float ScrollRange => MathF.Max(Content.Rect.Size[Axis] - ViewLength, 0f);

    private int Axis => Direction == ScrollAxis.Horizontal ? 0 : 1;

    private float ScrollSign => Axis == 0 ? -1f : 1f;

    private float ViewLength => ScrollRect.View.Rect.Size[Axis];

    /// <summary>The scroll view's content, which is created if it has none.</summary>
    private RectTransform Content
    {
        get
        {
            if (ScrollRect.Content == null)
            {
                ScrollRect.Content = (RectTransform)new GameObject("Content", typeof(RectTransform)) { Layer = GameObject.Layer }.Transform;
                ScrollRect.Content.SetParent(ScrollRect.View, keepWorldTransform: false);
            }
            return ScrollRect.Content;
        }
    }

    /// <summary>Asks the data source for everything again and scrolls to a fraction of the range.</summary>
    [ScriptMember]
    public void ReloadData(float scrollFraction = 0f)
    {
        isReloadPending = isUpdating;
        pendingScrollFraction = isUpdating ? scrollFraction : 0f;
        if (isUpdating)
            return;
        jump?.Stop();
        isUpdating = true;
        RecycleOutside(0, 0);
        var length = MeasureCells();
        isUpdating = false;
        if (this == null)
            return;

        ScrollRect.Horizontal = Axis == 0;
        ScrollRect.Vertical = Axis == 1;
        Place(Content, 0f, length, default);
        PlaceContent(() => ScrollRange * Maths.Clamp01(scrollFraction));
    }

    protected override void OnLateFrame()
    {
        if (isReloadPending)
            ReloadData(pendingScrollFraction);
        else
            UpdateWindow();
    }

    /// <summary>Refuses a number of cells that would take all memory, such as that of rows with 0 columns.</summary>
    public static int CheckCount(int count) => count <= MaxCells ? count : throw new InvalidOperationException($"A list can't have {count} cells.");

    /// <summary>Fills the offsets and returns the content's length. A data source that fails leaves the list empty.</summary>
    private float MeasureCells()
    {
        offsets.Clear();
        double offset = Axis == 0 ? Padding.Left : Padding.Top;
        try
        {
            var source = Source;
            var count = CheckCount(source?.GetNumberOfCells(this) ?? 0);
            for (var i = 0; i < count && this != null; i++)
            {
                offsets.Add((float)offset);
                var size = source!.GetCellViewSize(this, i);
                offset += (size > 0f ? size : 0f) + Spacing;
            }
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
            offsets.Clear();
        }
        if (offsets.Count == 0)
            return 0f;
        offsets.Add((float)offset);
        return (float)offset - Spacing + (Axis == 0 ? Padding.Right : Padding.Bottom);
    }

    private float CellLength(int index) => offsets[index + 1] - offsets[index] - Spacing;

    /// <summary>Puts a rectangle at a distance from its parent's start and stretches it across the axis.</summary>
    private void Place(RectTransform rect, float offset, float length, Padding padding)
    {
        var isRow = Axis == 0;
        rect.AnchorMin = isRow ? Vector2.Zero : Vector2.UnitY;
        rect.AnchorMax = isRow ? Vector2.UnitY : Vector2.One;
        rect.Pivot = Vector2.UnitY;
        rect.SizeDelta = isRow ? new Vector2(length, -padding.Vertical) : new Vector2(-padding.Horizontal, length);
        rect.AnchoredPosition = isRow ? new Vector2(offset, -padding.Top) : new Vector2(padding.Left, -offset);
    }
}
