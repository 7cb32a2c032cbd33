namespace Engine;

/// <summary>Everything that makes up the navigation mesh, and the graph that is rebuilt from it after a change.</summary>
internal sealed class NavWorld
{
    private readonly List<NavMeshInstance> instances = [];
    private readonly List<NavMeshObstacle> obstacles = [];
    private NavGraph? graph;

    public NavGraph Graph => graph ??= Build();

    public void Invalidate() => graph = null;

    public bool Contains(NavMeshInstance instance) => instances.Contains(instance);

    public NavMeshInstance Add(IReadOnlyList<NavPolygon> polygons, NavMeshLinkData? link)
    {
        var instance = new NavMeshInstance(this, polygons, link);
        instances.Add(instance);
        Invalidate();
        return instance;
    }

    public void Remove(NavMeshInstance instance)
    {
        if (instances.Remove(instance))
            Invalidate();
    }

    public void RemoveInstances()
    {
        instances.Clear();
        Invalidate();
    }

    public void Add(NavMeshObstacle obstacle)
    {
        obstacles.Add(obstacle);
        Invalidate();
    }

    public void Remove(NavMeshObstacle obstacle)
    {
        obstacles.Remove(obstacle);
        Invalidate();
    }

    private NavGraph Build()
    {
        var polygons = instances.SelectMany(instance => instance.Polygons).ToList();
        foreach (var obstacle in obstacles)
        {
            if (obstacle.Volume() is var (footprint, bottom, top))
                polygons = Carving.Subtract(polygons, footprint, bottom, top);
        }
        return new NavGraph([.. polygons], instances.Select(instance => instance.Link).OfType<NavMeshLinkData>());
    }
}
