/// <summary>The members that are ordered above one canvas.</summary>
internal sealed class OverrideOrderGroupItem(Canvas canvas)
{
    public readonly Canvas groupCanvas = canvas;
    public readonly HashSet<IOverrideOrder> orderSet = [];

    /// <summary>The canvas's sorting order at the last check.</summary>
    public int groupOverrideOrder = canvas.SortingOrder;

    public bool isDirtry;

    /// <summary>The members in the sequence in which they last got their orders.</summary>
    public readonly List<IOverrideOrder> ordered = [];

    /// <summary>Whether the band is too narrow for all members, so that those in closed windows go without an order.</summary>
    public bool isCrowded;

    public bool IsInvalid() => groupCanvas == null;
}
