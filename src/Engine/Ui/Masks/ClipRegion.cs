using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// What turned masks, and soft ones in one another, leave visible. The clip rectangle of the shaders can't describe that, so the triangles are cut
/// before they are drawn, and soft edges become transparent vertices. That works with every material.
/// </summary>
internal sealed class ClipRegion
{
    private static readonly List<UiVertex> Polygons = [];

    private List<Edge> edges = [];
    private List<Edge> oldEdges = [];

    /// <param name="Normal">Points inwards.</param>
    /// <param name="Offset">The distance of the canvas's origin from the edge.</param>
    /// <param name="Softness">How far inside the edge the content has faded in.</param>
    private readonly record struct Edge(Vector2 Normal, float Offset, float Softness)
    {
        public float DistanceOf(Vector2 point) => Vector2.Dot(Normal, point) + Offset;
    }

    /// <summary>Describes the intersection of masks.</summary>
    /// <param name="masks">The masks.</param>
    /// <param name="canvas">The root canvas, in whose space meshes are cut.</param>
    /// <returns>Whether it has changed.</returns>
    public bool Set(List<RectMask> masks, Transform canvas)
    {
        (edges, oldEdges) = (oldEdges, edges);
        edges.Clear();
        foreach (var mask in masks)
            Add(mask, canvas);
        return !CollectionsMarshal.AsSpan(edges).SequenceEqual(CollectionsMarshal.AsSpan(oldEdges));
    }

    /// <summary>Whether all of a rectangle is fully visible.</summary>
    public bool Contains(in Rect box)
    {
        foreach (ref readonly var edge in CollectionsMarshal.AsSpan(edges))
        {
            var outermost = new Vector2(edge.Normal.X > 0f ? box.X : box.Max.X, edge.Normal.Y > 0f ? box.Y : box.Max.Y);
            if (edge.DistanceOf(outermost) < edge.Softness)
                return false;
        }
        return true;
    }

    /// <summary>Adds what is visible of triangles whose vertices are in the streams already.</summary>
    /// <param name="streams">The mesh.</param>
    /// <param name="first">The index of the vertex that the triangles call 0.</param>
    /// <param name="indices">Three for each triangle.</param>
    public void AddVisible(VertexStreams streams, int first, ReadOnlySpan<int> indices)
    {
        for (var i = 0; i + 2 < indices.Length; i += 3)
        {
            Polygons.Clear();
            for (var corner = 0; corner < 3; corner++)
                Polygons.Add(streams[first + indices[i + corner]]);
            Cut(streams, 0, 0);
        }
    }

    private void Add(RectMask mask, Transform canvas)
    {
        var toCanvas = CanvasSpace.Between(mask.RectTransform, canvas);
        var rect = CanvasSpace.Inset(mask.RectTransform.Rect, mask.Padding);
        ReadOnlySpan<Vector2> corners = [rect.Min, new(rect.X, rect.Max.Y), rect.Max, new(rect.Max.X, rect.Y)];
        var centre = toCanvas.TransformPoint(new Vector3(rect.Center, 0f)).AsVector2();
        for (var i = 0; i < 4; i++)
        {
            var from = toCanvas.TransformPoint(new Vector3(corners[i], 0f)).AsVector2();
            var along = toCanvas.TransformPoint(new Vector3(corners[(i + 1) % 4], 0f)).AsVector2() - from;
            var normal = new Vector2(along.Y, -along.X).Normalized();
            // Mirrored masks have their corners in the other order.
            if (Vector2.Dot(normal, centre - from) < 0f)
                normal = -normal;
            edges.Add(new Edge(normal, -Vector2.Dot(normal, from), i % 2 == 0 ? mask.Softness.X : mask.Softness.Y));
        }
    }

    /// <summary>Cuts the last of the <see cref="Polygons"/>, which begins at an index, along the remaining edges, and adds what is left of it.</summary>
    private void Cut(VertexStreams streams, int start, int edgeIndex)
    {
        for (; edgeIndex < edges.Count; edgeIndex++)
        {
            var edge = edges[edgeIndex];
            var (nearest, farthest) = (float.PositiveInfinity, float.NegativeInfinity);
            foreach (ref readonly var vertex in CollectionsMarshal.AsSpan(Polygons)[start..])
            {
                var distance = edge.DistanceOf(vertex.Position.AsVector2());
                (nearest, farthest) = (MathF.Min(nearest, distance), MathF.Max(farthest, distance));
            }
            if (farthest <= 0f)
                return;
            if (nearest >= edge.Softness)
                continue;
            if (edge.Softness > 0f && farthest > edge.Softness)
            {
                // The part that is clear of the soft edge goes on by itself.
                var end = Polygons.Count;
                AddPart(start, end, edge, edge.Softness, isInner: true);
                Cut(streams, end, edgeIndex + 1);
                CollectionsMarshal.SetCount(Polygons, end);
                AddPart(start, end, edge, edge.Softness, isInner: false);
                Polygons.RemoveRange(start, end - start);
            }
            if (nearest < 0f)
            {
                var end = Polygons.Count;
                AddPart(start, end, edge, 0f, isInner: true);
                Polygons.RemoveRange(start, end - start);
            }
            if (edge.Softness > 0f)
                Fade(start, edge);
        }
        var polygon = CollectionsMarshal.AsSpan(Polygons)[start..];
        if (polygon.Length < 3)
            return;
        streams.Reserve(polygon.Length, (polygon.Length - 2) * 3);
        var first = streams.VertexCount;
        foreach (ref readonly var vertex in polygon)
            streams.Add(vertex, vertex.Position, vertex.Normal, vertex.Color);
        for (var i = 2; i < polygon.Length; i++)
            streams.AddTriangle(first, first + i - 1, first + i);
    }

    /// <summary>Adds the part of a polygon on one side of a line, at a distance from an edge (Sutherland-Hodgman).</summary>
    private static void AddPart(int start, int end, in Edge edge, float distance, bool isInner)
    {
        var previous = Polygons[end - 1];
        var previousSide = edge.DistanceOf(previous.Position.AsVector2()) - distance;
        for (var i = start; i < end; i++)
        {
            var vertex = Polygons[i];
            var side = edge.DistanceOf(vertex.Position.AsVector2()) - distance;
            if (side < 0f != previousSide < 0f)
                Polygons.Add(UiVertex.Lerp(previous, vertex, previousSide / (previousSide - side)));
            if (side >= 0f == isInner)
                Polygons.Add(vertex);
            (previous, previousSide) = (vertex, side);
        }
    }

    private static void Fade(int start, in Edge edge)
    {
        foreach (ref var vertex in CollectionsMarshal.AsSpan(Polygons)[start..])
        {
            var visible = Math.Clamp(edge.DistanceOf(vertex.Position.AsVector2()) / edge.Softness, 0f, 1f);
            vertex.Color = vertex.Color with { A = (byte)MathF.Round(vertex.Color.A * visible) };
        }
    }
}
