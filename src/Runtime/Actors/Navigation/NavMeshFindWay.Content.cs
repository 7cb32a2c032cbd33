using System.Numerics;

// The data, links and walls that scripts put into the mesh. Removing something twice does nothing.
public static partial class NavMeshFindWay
{
    /// <summary>Metres; enough to cut both planes.</summary>
    private const float WallHeight = 100f;

    private static readonly PerGame<LinkedList<NavMeshInstance>> navMeshDataList = new(static () => []);
    private static readonly PerGame<LinkedList<NavMeshInstance>> linkInstanceList = new(static () => []);
    private static readonly PerGame<LinkedList<GameObject>> obstacleList = new(static () => [], RemoveAll);

    [ScriptMember]
    public static NavMeshDataHandle AddNavMeshData(NavMeshData meshData)
    {
        ArgumentNullException.ThrowIfNull(meshData);
        return new NavMeshDataHandle { Node = navMeshDataList.Value.AddLast(NavMesh.AddData(meshData)) };
    }

    [ScriptMember] public static void RemoveNavMeshData(NavMeshDataHandle? handle) => Unlink(handle?.Node)?.Remove();

    [ScriptMember] public static void RemoveAllNavMeshData() => RemoveAll(navMeshDataList.Value);

    /// <summary>Adds a link on the ground plane, whatever heights its ends have.</summary>
    [ScriptMember]
    public static NavLinkHandle AddNavMeshLink(NavMeshLinkData linkData)
    {
        ArgumentNullException.ThrowIfNull(linkData);
        var (start, end) = (linkData.StartPosition, linkData.EndPosition);
        var link = linkData with { StartPosition = OnPlane(start.X, start.Z, level: 0), EndPosition = OnPlane(end.X, end.Z, level: 0) };
        return new NavLinkHandle { Node = linkInstanceList.Value.AddLast(NavMesh.AddLink(link)) };
    }

    [ScriptMember] public static void RemoveMeshLink(NavLinkHandle? handle) => Unlink(handle?.Node)?.Remove();

    [ScriptMember] public static void RemoveAllMeshLink() => RemoveAll(linkInstanceList.Value);

    /// <summary>Carves a rectangle out of both planes.</summary>
    [ScriptMember]
    public static NavObstacleHandle SetBlockWall(float minX, float minZ, float maxX, float maxZ)
    {
        var wall = new GameObject("Dynamic_NavObstacle");
        wall.Transform.Position = OnPlane((minX + maxX) / 2f, (minZ + maxZ) / 2f, level: 0);
        wall.AddComponent<NavMeshObstacle>().Size = new Vector3(MathF.Abs(maxX - minX), WallHeight, MathF.Abs(maxZ - minZ));
        return new NavObstacleHandle { Node = obstacleList.Value.AddLast(wall) };
    }

    [ScriptMember] public static void RemoveBlockWall(NavObstacleHandle? handle) => DestroyWall(Unlink(handle?.Node));

    [ScriptMember] public static void RemoveAllBlockWall() => RemoveAll(obstacleList.Value);

    [ScriptMember]
    public static void ClearAll()
    {
        RemoveAllBlockWall();
        RemoveAllMeshLink();
        RemoveAllNavMeshData();
    }

    /// <summary>Takes a node out of its list and returns its value; null if it is in no list.</summary>
    private static T? Unlink<T>(LinkedListNode<T>? node) where T : class
    {
        if (node?.List is not { } list)
            return null;
        list.Remove(node);
        return node.Value;
    }

    private static void RemoveAll(LinkedList<NavMeshInstance> instances)
    {
        foreach (var instance in instances)
            instance.Remove();
        instances.Clear();
    }

    private static void RemoveAll(LinkedList<GameObject> walls)
    {
        foreach (var wall in walls)
            DestroyWall(wall);
        walls.Clear();
    }

    private static void DestroyWall(GameObject? wall)
    {
        if (wall == null)
            return;
        // The object lives until the end of the frame, but the next query shall find the way open.
        wall.SetActive(false);
        EngineObject.Destroy(wall);
    }

    /// <summary>Stands for navigation data that was added.</summary>
    [ScriptOpen]
    public readonly struct NavMeshDataHandle
    {
        internal LinkedListNode<NavMeshInstance>? Node { get; init; }
    }

    /// <summary>Stands for a link that was added.</summary>
    [ScriptOpen]
    public readonly struct NavLinkHandle
    {
        internal LinkedListNode<NavMeshInstance>? Node { get; init; }
    }

    /// <summary>Stands for a wall that was set.</summary>
    [ScriptOpen]
    public readonly struct NavObstacleHandle
    {
        internal LinkedListNode<GameObject>? Node { get; init; }
    }
}
