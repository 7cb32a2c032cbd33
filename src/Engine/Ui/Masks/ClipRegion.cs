using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// What turned masks, and soft ones in one another, leave visible. The clip rectangle of the shaders can't describe that, so the triangles are cut
/// before they are drawn, and soft edges become transparent vertices. That works with every material.
/// </summary>
internal sealed class ClipRegion
{
    /// <summary>
    /// Soft edges are cut into so many strips, which become wider inwards. Where several fade a mesh, visibility is a product, which triangles only
    /// show if they are small, above all where it is low.
    /// </summary>
    private const int Strips = 4;

    private static readonly List<UiVertex> Polygons = [];

    /// <summary>Each is followed by the one opposite to it.</summary>
    private List<Edge> edges = [];
    private List<Edge> oldEdges = [];

    /// <param name="Normal">Points inwards.</param>
    /// <param name="Offset">The distance of the canvas's origin from the edge.</param>
    /// <param name="Softness">How far inside the edge the content has faded in.</param>
    /// <param name="Reach">How far the edge fades the content: no further than to the middle, from where on the opposite edge does.</param>
    private readonly record struct Edge(Vector2 Normal, float Offset, float Softness, float Reach)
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
            if (!Contains(UiVertex.BoundsOf(CollectionsMarshal.AsSpan(Polygons))))
            {
                Cut(streams, 0, 0);
                continue;
            }
            streams.Reserve(0, 3);
            streams.AddTriangle(first + indices[i], first + indices[i + 1], first + indices[i + 2]);
        }
    }

    private void Add(RectMask mask, Transform canvas)
    {
        var toCanvas = CanvasSpace.Between(mask.RectTransform, canvas);
        var rect = CanvasSpace.Inset(mask.RectTransform.Rect, mask.Padding);
        ReadOnlySpan<Vector2> corners = [rect.Min, new(rect.X, rect.Max.Y), rect.Max, new(rect.Max.X, rect.Y)];
        var centre = toCanvas.TransformPoint(new Vector3(rect.Center, 0f)).AsVector2();
        foreach (var i in (ReadOnlySpan<int>)[0, 2, 1, 3])
        {
            var from = toCanvas.TransformPoint(new Vector3(corners[i], 0f)).AsVector2();
            var along = toCanvas.TransformPoint(new Vector3(corners[(i + 1) % 4], 0f)).AsVector2() - from;
            var normal = new Vector2(along.Y, -along.X).Normalized();
            // Mirrored masks have their corners in the other order.
            if (Vector2.Dot(normal, centre - from) < 0f)
                normal = -normal;
            var softness = i % 2 == 0 ? mask.Softness.X : mask.Softness.Y;
            edges.Add(new Edge(normal, -Vector2.Dot(normal, from), softness, MathF.Min(softness, Vector2.Dot(normal, centre - from))));
        }
    }

    /// <summary>Cuts the last of the <see cref="Polygons"/>, which begins at an index, along the remaining lines, and adds what is left of it.</summary>
    private void Cut(VertexStreams streams, int start, int line)
    {
        for (; line < edges.Count * (Strips + 1); line++)
        {
            var edge = edges[line % edges.Count];
            var isBorder = line < edges.Count;
            if (!isBorder && edge.Softness <= 0f)
                continue;
            var fraction = (float)(line / edges.Count) / Strips;
            var distance = edge.Reach * fraction * fraction;
            var (nearest, farthest) = (float.PositiveInfinity, float.NegativeInfinity);
            foreach (ref readonly var vertex in CollectionsMarshal.AsSpan(Polygons)[start..])
            {
                var side = edge.DistanceOf(vertex.Position.AsVector2()) - distance;
                (nearest, farthest) = (MathF.Min(nearest, side), MathF.Max(farthest, side));
            }
            if (isBorder && farthest <= 0f)
                return;
            if (nearest >= 0f || farthest <= 0f)
                continue;
            var end = Polygons.Count;
            AddPart(start, end, edge, distance, isInner: true);
            if (!isBorder)
            {
                Cut(streams, end, line + 1);
                CollectionsMarshal.SetCount(Polygons, end);
                AddPart(start, end, edge, distance, isInner: false);
            }
            Polygons.RemoveRange(start, end - start);
        }
        var polygon = CollectionsMarshal.AsSpan(Polygons)[start..];
        if (polygon.Length < 3)
            return;
        streams.Reserve(polygon.Length, (polygon.Length - 2) * 3);
        var first = streams.VertexCount;
        var (clearest, most) = (0, -1f);
        for (var i = 0; i < polygon.Length; i++)
        {
            ref readonly var vertex = ref polygon[i];
            var alpha = vertex.Color.A * VisibilityOf(vertex.Position.AsVector2());
            streams.Add(vertex, vertex.Position, vertex.Normal, vertex.Color with { A = (byte)MathF.Round(alpha) });
            if (alpha > most)
                (clearest, most) = (i, alpha);
        }
        // Corners would look unlike each other if their triangles didn't all begin at the clearest vertex.
        for (var i = 1; i < polygon.Length - 1; i++)
            streams.AddTriangle(first + clearest, first + (clearest + i) % polygon.Length, first + (clearest + i + 1) % polygon.Length);
    }

    /// <summary>How visible a point is that lies in all masks. The shaders' clip rectangle fades in the same way.</summary>
    private float VisibilityOf(Vector2 point)
    {
        var visible = 1f;
        for (var i = 0; i < edges.Count; i += 2)
        {
            if (edges[i].Softness > 0f)
                visible *= Math.Clamp(MathF.Min(edges[i].DistanceOf(point), edges[i + 1].DistanceOf(point)) / edges[i].Softness, 0f, 1f);
        }
        return visible;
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
}
