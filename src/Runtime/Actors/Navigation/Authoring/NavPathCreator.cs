namespace Game.NavPath;

/// <summary>Keeps a network of paths in a scene for authoring tools. The running game doesn't use it.</summary>
public sealed class NavPathCreator : Behaviour
{
    public const float defaultWidth = 2f;

    public List<NavPointData> points = [];
    public List<NavPathData> paths = [];
    public int selectPoint;
    public long lastModifyTime;
    public long lastSaveTime;
}
