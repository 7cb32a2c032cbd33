/// <summary>The coordinates of a cell of the logic grid.</summary>
[ScriptOpen]
public readonly record struct GridPoint(int X, int Y);
