namespace Generator;

/// <summary>How strongly a joint moves a vertex.</summary>
public readonly record struct Influence(string Joint, float Weight);

/// <summary>An elliptic cross-section: its centre, its half width along x, and its half depth. Without a size it is the tip that closes a tube.</summary>
public readonly record struct Ring(float X, float Y, float Z, float Width = 0f, float Depth = 0f)
{
    public Vector3 Centre => new(X, Y, Z);

    public bool IsTip => Width == 0f;
}

/// <summary>A skinned mesh with one material, lofted through cross-sections.</summary>
public sealed class SkinnedPart(string name, string material)
{
    public readonly record struct Vertex(Vector3 Position, Vector3 Normal, Vector2 Uv, Influence[] Influences);

    public string Name => name;

    public string Material => material;

    /// <summary>
    /// Gives the part a skin of its own with only these joints. It then hangs below the first of them and is modelled around it.
    /// </summary>
    public Joint[]? OwnJoints { get; init; }

    public List<Vertex> Vertices { get; } = [];

    public List<int> Indices { get; } = [];

    public static Func<Vector3, Influence[]> Rigid(string joint) => _ => [new(joint, 1f)];

    /// <summary>Blends between joints by height; the joints are given from the bottom up.</summary>
    public static Func<Vector3, Influence[]> ByHeight(params (float Y, string Joint)[] stops) => position =>
    {
        var upper = Math.Clamp(stops.Count(stop => stop.Y < position.Y), 1, stops.Length - 1);
        var weight = Paint.Ramp(stops[upper - 1].Y, stops[upper].Y, position.Y);
        return [new(stops[upper - 1].Joint, 1f - weight), new(stops[upper].Joint, weight)];
    };

    /// <summary>Removes the triangles that lie wholly where nobody sees them.</summary>
    public void RemoveHidden(Predicate<Vector3> isHidden)
    {
        var triangles = Indices.Chunk(3).Where(corners => !corners.All(corner => isHidden(Vertices[corner].Position))).ToArray();
        var kept = triangles.SelectMany(corners => corners).Distinct().Order().ToList();
        var vertices = kept.ConvertAll(index => Vertices[index]);
        Indices.Clear();
        Indices.AddRange(triangles.SelectMany(corners => corners).Select(corner => kept.BinarySearch(corner)));
        Vertices.Clear();
        Vertices.AddRange(vertices);
    }

    /// <summary>Adds a tube. In its band of the texture u runs around it, with the front at 0.5, and v from ring to ring.</summary>
    /// <param name="sculpt">Moves the vertices of the tube.</param>
    /// <param name="linedRows">How many rows, from the first ring on, also show from inside.</param>
    public void Loft(Band band, int sides, Func<Vector3, Influence[]> skin, Ring[] rings, Func<Vector3, Vector3>? sculpt = null, int linedRows = 0)
    {
        var chord = rings[^1].Centre - rings[0].Centre;
        var isUpright = MathF.Abs(chord.Y) > 3f * MathF.Abs(chord.Z);

        Vector3 Point(int row, float side)
        {
            var index = Math.Clamp(row, 0, rings.Length - 1);
            var along = isUpright ? Vector3.UnitY * chord.Y : rings[Math.Min(index + 1, rings.Length - 1)].Centre - rings[Math.Max(index - 1, 0)].Centre;
            var front = Vector3.Cross(Vector3.UnitX, along).Normalized();
            var (sin, cos) = MathF.SinCos(MathF.Tau * side / sides);
            var point = rings[index].Centre + Vector3.UnitX * (sin * rings[index].Width) - front * (cos * rings[index].Depth);
            return sculpt?.Invoke(point) ?? point;
        }

        var (first, firstIndex) = (Vertices.Count, Indices.Count);
        for (var row = 0; row < rings.Length; row++)
        {
            // At a tip each side ends in a vertex of its own, in the middle of its strip of the texture. Slivers that share a vertex there
            // would squeeze the strip into a pixel, so that mip maps show the neighbouring bands.
            var isLast = row + 1 == rings.Length;
            var (shift, round) = !rings[row].IsTip ? (0f, row) : isLast ? (-0.5f, row - 1) : (0.5f, row + 1);
            for (var side = 0; side <= sides; side++)
            {
                var (position, at) = (Point(row, side), side + shift);
                var normal = Vector3.Cross((Point(row + 1, at) - Point(row - 1, at)).Normalized(), (Point(round, at + 1f) - Point(round, at - 1f)).Normalized());
                var uv = band.Map(at / sides, (float)row / (rings.Length - 1));
                Vertices.Add(new Vertex(position, normal.Normalized(), uv, skin(position)));
                if (isLast || side == sides) continue;
                var corner = first + row * (sides + 1) + side;
                if (!rings[row + 1].IsTip) Indices.AddRange(corner, corner + sides + 1, corner + sides + 2);
                if (!rings[row].IsTip) Indices.AddRange(corner, corner + sides + 2, corner + 1);
            }
        }

        if (linedRows == 0) return;
        var (lining, offset) = (Indices.GetRange(firstIndex, linedRows * sides * 6), Vertices.Count - first);
        Vertices.AddRange(Vertices.GetRange(first, (linedRows + 1) * (sides + 1)).Select(vertex => vertex with { Normal = -vertex.Normal }));
        Indices.AddRange(Enumerable.Reverse(lining).Select(index => index + offset));
    }
}
