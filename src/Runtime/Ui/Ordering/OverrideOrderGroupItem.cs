/// <summary>The members that are ordered above one canvas.</summary>
internal sealed class OverrideOrderGroupItem(Canvas canvas)
{
    public readonly Canvas groupCanvas = canvas;
    public readonly HashSet<IOverrideOrder> orderSet = [];

    /// <summary>The canvas's sorting order at the last check.</summary>
    public int groupOverrideOrder = canvas.SortingOrder;

    public bool isDirtry;

    public bool IsInvalid() => groupCanvas == null;
}
