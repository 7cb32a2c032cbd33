using System.Numerics;

namespace Engine;

// Nearest points and straight lines. Neither needs the portals.
internal sealed partial class NavGraph
{
    /// <summary>Metres above or below a ray's start within which polygons count as its plane.</summary>
    private const float RayHeightRange = 1f;

    /// <summary>The polygon nearest to a point within a distance, or <see cref="NoPolygon"/>, in which case the point is passed through.</summary>
    public int FindNearest(Vector3 point, float maxDistance, int areaMask, out Vector3 nearest)
    {
        nearest = point;
        if (!(maxDistance >= 0f) || !float.IsFinite(point.LengthSquared()) || uncut.Length == 0)
            return NoPolygon;
        maxDistance += Planar.Tolerance;
        // The search widens step by step, so that a generous limit costs nothing near the mesh.
        for (var radius = MathF.Min(grid.CellSize, maxDistance); ; radius = MathF.Min(radius * 4f, maxDistance))
        {
            var polygon = FindNearestWithin(point, radius, areaMask, ref nearest);
            if (polygon != NoPolygon || radius >= maxDistance)
                return polygon;
        }
    }

    /// <summary>
    /// Covers the line with the intervals in which it passes through polygons; the first gap is an edge. Unlike a walk from portal
    /// to portal, this can't go astray at a vertex or along an edge, which is where paths run.
    /// </summary>
    public bool Raycast(Vector3 from, Vector3 to, int areaMask, out Vector3 hit)
    {
        hit = to;
        if (!float.IsFinite(from.LengthSquared() + to.LengthSquared()))
        {
            hit = from;
            return true;
        }
        var start = Planar.Flatten(from);
        var direction = Planar.Flatten(to) - start;
        NavPolygon? last = null;
        for (var covered = 0f; covered < 1f;)
        {
            var reached = covered;
            foreach (var index in grid.At(start + direction * covered))
            {
                for (var piece = index; piece != NoPolygon; piece = nextPieces[piece])
                {
                    if (polygons[piece] is { } polygon && IsInPlane(polygon, from.Y, areaMask) &&
                        polygon.Clip(start, direction, out var enter, out var leave) && enter <= covered && leave > reached)
                    {
                        (last, reached) = (polygon, leave);
                    }
                }
            }
            if (last is null)
                return FindEntry(start, direction, from.Y, areaMask, ref hit);
            if (reached == covered)
            {
                hit = Planar.Lift(last.ClosestPoint(start + direction * covered), last.Height);
                return true;
            }
            covered = reached;
        }
        return false;
    }

    private static bool IsInPlane(NavPolygon polygon, float height, int areaMask) =>
        NavAreas.Contains(areaMask, polygon.Area) && MathF.Abs(polygon.Height - height) <= RayHeightRange;

    private int FindNearestWithin(Vector3 point, float radius, int areaMask, ref Vector3 nearest)
    {
        var flat = Planar.Flatten(point);
        var (first, last) = (grid.CellOf(flat - new Vector2(radius)), grid.CellOf(flat + new Vector2(radius)));
        var (found, least) = (NoPolygon, radius * radius);
        for (var row = first.Row; row <= last.Row && least > 0f; row++)
        {
            foreach (var index in grid.InRow(row, first.Column, last.Column))
            {
                for (var piece = index; piece != NoPolygon; piece = nextPieces[piece])
                {
                    if (polygons[piece] is not { } polygon || !NavAreas.Contains(areaMask, polygon.Area))
                        continue;
                    var nearestOfBox = Planar.Lift(Vector2.Clamp(flat, polygon.Min, polygon.Max), polygon.Height);
                    if (Vector3.DistanceSquared(nearestOfBox, point) >= least)
                        continue;
                    var candidate = Planar.Lift(polygon.ClosestPoint(flat), polygon.Height);
                    var distance = Vector3.DistanceSquared(candidate, point);
                    if (distance < least)
                        (found, least, nearest) = (piece, distance, candidate);
                }
            }
        }
        return found;
    }

    private bool FindEntry(Vector2 start, Vector2 direction, float height, int areaMask, ref Vector3 hit)
    {
        var (first, last) = (grid.CellOf(Vector2.Min(start, start + direction)), grid.CellOf(Vector2.Max(start, start + direction)));
        var earliest = float.PositiveInfinity;
        for (var row = first.Row; row <= last.Row; row++)
        {
            foreach (var index in grid.InRow(row, first.Column, last.Column))
            {
                for (var piece = index; piece != NoPolygon; piece = nextPieces[piece])
                {
                    if (polygons[piece] is { } polygon && IsInPlane(polygon, height, areaMask) && polygon.Clip(start, direction, out var enter, out _) && enter < earliest)
                        (earliest, hit) = (enter, Planar.Lift(polygon.ClosestPoint(start + direction * enter), polygon.Height));
                }
            }
        }
        return earliest <= 1f;
    }
}
