using System.Numerics;

namespace Brennik;

/// <summary>A virtualised carousel of equal pages, from the left or from the bottom, that shrink with their distance from the centre.</summary>
[ScriptType]
public sealed class PageView : ListView, IRestingPlaces
{
    public PageDirectionEnum pageDirection;
    public Vector2 pageSize;
    public float spacing;

    /// <summary>The smallest scale of a page.</summary>
    public float pageScale = 0.7f;

    /// <summary>The distance in world units at which a page's scale has fallen to one half; 0 or less turns scaling off.</summary>
    public float scaleRange = 200f;

    /// <summary>Snaps to the nearest page when idle.</summary>
    public bool snapping;

    public float snapSpeed = 1f;

    /// <summary>The axis along which the pages lie.</summary>
    public enum PageDirectionEnum { Horizontal = 0, Vertical = 1 }

    /// <summary>The index of the page at the centre of the viewport.</summary>
    [ScriptMember] public int ActiveCellsMiddleIndex => Maths.ToInt(MathF.Floor(ScrollRect.Scrolled[Axis] / Pitch + 0.5f));

    public override bool StartsAtBottom => Axis == 1;

    public int Axis => pageDirection == PageDirectionEnum.Vertical ? 1 : 0;

    private float Pitch => pageSize[Axis] + spacing;

    private float ViewLength => ScrollView.Rect.Size[Axis];

    /// <summary>The empty space at each end of the content, which lets the first and the last page be centred.</summary>
    private float Margin => (ViewLength - pageSize[Axis]) / 2f;

    public float RestingPlace(float scrolled, int steps) => (MathF.Round(scrolled / Pitch, MidpointRounding.ToEven) + steps) * Pitch;

    protected override Vector2 CalculateContentSize(int cellCount) =>
        pageSize.WithElement(Axis, pageSize[Axis] * cellCount + spacing * Math.Max(cellCount - 1, 0) + 2f * Margin);

    private protected override bool HaveCellsSize(Vector2 content) => base.HaveCellsSize(pageSize);

    protected override Vector2 ContentSizeAfterResize(Vector2 size) => CalculateContentSize(CellCount);

    protected override (int Start, int End) CalculateCurrentActiveCellRange(Vector2 position)
    {
        var viewStart = position[Axis] * ScrollRange[Axis] - Margin;
        var first = (viewStart + spacing / 2f) / Pitch;
        var last = (viewStart + ViewLength - spacing / 2f) / Pitch;
        return (Maths.ToInt(MathF.Floor(first)), Maths.ToInt(MathF.Floor(last + 1f)));
    }

    protected override void LayoutCell(RectTransform cell, int index)
    {
        cell.Place(0, anchor: 0f, pageSize.X);
        cell.Place(1, anchor: 0f, pageSize.Y);
        cell.Pivot = new Vector2(0.5f);
        cell.AnchoredPosition = (pageSize / 2f).WithElement(Axis, ViewLength / 2f + Pitch * index);
    }

    protected override Vector2 GetCellPositionAtIndex(int index) => Vector2.Zero.WithElement(Axis, Pitch * index);

    protected override void UpdateCell(RectTransform cell, int index)
    {
        if (scaleRange <= 0f)
            return;
        var distance = MathF.Abs((cell.GetWorldCenter() - ScrollView.GetWorldCenter())[Axis]);
        cell.LocalScale = new Vector3(MathF.Max(pageScale, 1f / (distance / scaleRange + 1f)));
    }

    protected override void UpdateSnapping() => ScrollRect.Snap(this, snapping && Pitch > 0f ? snapSpeed : 0f);
}
