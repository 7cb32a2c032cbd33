using System.Numerics;

namespace Engine;

/// <summary>
/// The world's navigation mesh: level convex polygons at any heights, with links and carved obstacles. Changes take effect at the
/// next query. Every query sees only the areas of its mask.
/// </summary>
public static class NavMesh
{
    /// <summary>Metres within which the ends of a path are snapped to the mesh.</summary>
    private const float SnapDistance = 1f;

    internal static NavWorld World { get; } = new();

    /// <exception cref="InvalidDataException">The data is corrupt; nothing was added.</exception>
    public static NavMeshInstance AddData(NavMeshData data) => World.Add(data.ToPolygons(), link: null);

    /// <summary>Adds a copy of the link.</summary>
    public static NavMeshInstance AddLink(NavMeshLinkData link) => World.Add([], link with { });

    /// <summary>Removes all data and links. Obstacles go with their objects.</summary>
    public static void RemoveAll() => World.RemoveInstances();

    /// <summary>Finds the nearest point of the mesh within a distance, measured in three dimensions.</summary>
    public static bool SamplePosition(Vector3 point, out Vector3 nearest, float maxDistance, int areaMask) =>
        World.Graph.FindNearest(point, maxDistance, areaMask, out nearest) != NavGraph.NoPolygon;

    /// <summary>
    /// Follows a straight line at the height of its start to the first edge of the mesh: where it leaves the mesh or, from a start
    /// off the mesh, where it enters it.
    /// </summary>
    /// <returns>Whether an edge cuts the line; if not, the hit is the end.</returns>
    public static bool Raycast(Vector3 start, Vector3 end, out Vector3 hit, int areaMask) => World.Graph.Raycast(start, end, areaMask, out hit);

    /// <summary>Finds a short path between the points of the mesh that are nearest to two points. There are no partial paths.</summary>
    public static bool CalculatePath(Vector3 start, Vector3 end, int areaMask, NavMeshPath path)
    {
        path.Clear();
        var graph = World.Graph;
        var first = graph.FindNearest(start, SnapDistance, areaMask, out start);
        var last = graph.FindNearest(end, SnapDistance, areaMask, out end);
        return first != NavGraph.NoPolygon && last != NavGraph.NoPolygon && graph.Search.FindPath(first, start, last, end, areaMask, path.Points);
    }
}
