namespace Engine;

/// <summary>Navigation data or a link that was added to the navigation mesh.</summary>
public sealed class NavMeshInstance
{
    private readonly NavWorld world;

    internal NavMeshInstance(NavWorld world, IReadOnlyList<NavPolygon> polygons, NavMeshLinkData? link)
    {
        this.world = world;
        Polygons = polygons;
        Link = link;
    }

    internal IReadOnlyList<NavPolygon> Polygons { get; }

    internal NavMeshLinkData? Link { get; }

    /// <summary>Takes it out of the mesh; does nothing the second time.</summary>
    public void Remove() => world.Remove(this);
}
