/// <summary>The indices of the named navigation areas, each looked up once.</summary>
public static class NavMeshLayer
{
    public static int walkable { get; } = NavAreas.IndexOf("Walkable");

    public static int building { get; } = NavAreas.IndexOf("Building");

    public static int road { get; } = NavAreas.IndexOf("Road");

    public static int water { get; } = NavAreas.IndexOf("Water");
}
