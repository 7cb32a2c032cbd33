namespace Engine;

/// <summary>
/// Everything that makes up the navigation mesh. New data needs a new graph; obstacles and links change only what lies around them, at
/// the next query.
/// </summary>
internal sealed class NavWorld
{
    private readonly List<NavMeshInstance> instances = [];
    private readonly List<NavMeshObstacle> obstacles = [];

    /// <summary>Holes that were filled or cut since the last query.</summary>
    private readonly List<NavHole> changedHoles = [];

    private NavGraph? graph;
    private bool isCarved = true;

    public NavGraph Graph
    {
        get
        {
            if (graph is null || !isCarved)
                Update();
            return graph!;
        }
    }

    public NavMeshInstance Add(IReadOnlyList<NavPolygon> polygons, NavMeshLinkData? link)
    {
        var instance = new NavMeshInstance(this, polygons, link);
        instances.Add(instance);
        if (link is null)
            graph = null;
        else
            graph?.Attach(link);
        return instance;
    }

    public void Remove(NavMeshInstance instance)
    {
        if (!instances.Remove(instance))
            return;
        if (instance.Link is null)
            graph = null;
        else
            graph?.Detach(instance.Link);
    }

    public void RemoveInstances()
    {
        instances.Clear();
        graph = null;
    }

    public void Add(NavMeshObstacle obstacle)
    {
        obstacles.Add(obstacle);
        isCarved = false;
    }

    public void Remove(NavMeshObstacle obstacle)
    {
        obstacles.Remove(obstacle);
        Recarve(obstacle);
    }

    /// <summary>Takes note of an obstacle that was moved, resized or removed.</summary>
    public void Recarve(NavMeshObstacle obstacle)
    {
        if (obstacle.Hole is { } hole)
            changedHoles.Add(hole);
        obstacle.Hole = null;
        isCarved = false;
    }

    private void Update()
    {
        var holes = new List<NavHole>(obstacles.Count);
        foreach (var obstacle in obstacles)
        {
            var isNew = obstacle.Hole is null;
            obstacle.Hole ??= obstacle.MakeHole();
            if (obstacle.Hole is not { } hole)
                continue;
            holes.Add(hole);
            if (isNew)
                changedHoles.Add(hole);
        }
        if (graph is null)
            Build(instances.SelectMany(static instance => instance.Polygons), holes);
        else if (graph.Carve(holes, changedHoles))
            Build(graph.HalveCrowded(holes), holes);
        changedHoles.Clear();
        isCarved = true;
    }

    private void Build(IEnumerable<NavPolygon> polygons, List<NavHole> holes)
    {
        graph = new NavGraph([.. polygons]);
        if (graph.Carve(holes, holes))
        {
            Build(graph.HalveCrowded(holes), holes);
            return;
        }
        foreach (var instance in instances)
        {
            if (instance.Link is not null)
                graph.Attach(instance.Link);
        }
    }
}
