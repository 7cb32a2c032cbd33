/// <summary>The search record of one cell of the logic grid.</summary>
internal struct GridCell
{
    /// <summary>The value of <see cref="F"/> in a cell that was expanded; no path can improve on it.</summary>
    public const int Closed = -1;

    /// <summary>The number of the search that last reached the cell; the other fields are stale if it isn't the current one.</summary>
    public int visited;

    /// <summary>The cost from the start plus the Manhattan distance to the end.</summary>
    public int F;

    /// <summary>The index of the cell that it was reached from.</summary>
    public int Parent;
}
