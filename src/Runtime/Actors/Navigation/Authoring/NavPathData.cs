namespace Game.NavPath;

/// <summary>An authored path between two points, given by their indices.</summary>
[Saved]
public sealed class NavPathData
{
    public int point0;
    public int point1;
    public float width = NavPathCreator.defaultWidth;

    public bool IsLinkTo(int p) => p == point0 || p == point1;
}
