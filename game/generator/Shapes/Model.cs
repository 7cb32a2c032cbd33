namespace Generator;

/// <summary>
/// A model in the making, in the engine's space. Shapes are added in the pose, finish and tint set at that moment.
/// </summary>
public sealed class Model(string name)
{
    private readonly List<Facet> facets = [];
    private int shape;

    public string Name => name;

    public IReadOnlyList<Facet> Facets => facets;

    public Matrix4 Pose { get; set; } = Matrix4.Identity;

    public Finish Finish { get; set; } = Finish.Granite;

    public Color Tint { get; set; } = Color.White;

    /// <summary>The strip of the texture that round pieces are wrapped in; without one, textures are measured in metres.</summary>
    public Band? Band { get; set; }

    /// <summary>Sharpest angle in degrees between faces of one shape that still look like one round surface.</summary>
    public float Crease { get; set; } = 40f;

    /// <summary>Begins a shape of its own: nothing is smoothed across shapes.</summary>
    public Model Begin()
    {
        shape++;
        return this;
    }

    /// <summary>Adds a flat or nearly flat face; its corners run clockwise as seen from the front.</summary>
    public void Face(params ReadOnlySpan<Corner> corners)
    {
        for (var i = 2; i < corners.Length; i++)
        {
            var (a, b, c) = (Placed(corners[0]), Placed(corners[i - 1]), Placed(corners[i]));
            if (Vector3.Cross(b.Position - a.Position, c.Position - a.Position).Length() < 1e-7f) continue;
            facets.Add(new Facet(a, b, c, Finish, shape, MathF.Cos(Crease * Maths.DegreesToRadians)));
        }
    }

    /// <summary>Runs a part of the work with its own pose inside the present one, and puts pose, finish and tint back.</summary>
    public void At(Matrix4 pose, Action build)
    {
        var before = (Pose, Finish, Tint, Crease);
        Pose *= pose;
        build();
        (Pose, Finish, Tint, Crease) = before;
    }

    public void At(Vector3 position, float turn, Action build) =>
        At(Matrix4.FromTrs(position, Rotations.Euler(0f, turn, 0f), Vector3.One), build);

    /// <summary>Adds the faces of another model, moved and turned about y.</summary>
    public void Add(Model other, Vector3 position, float turn = 0f) => At(position, turn, () =>
    {
        foreach (var facet in other.facets)
            facets.Add(facet with { A = Placed(facet.A), B = Placed(facet.B), C = Placed(facet.C), Shape = shape + 1 + facet.Shape });
        shape += other.shape + 1;
    });

    /// <summary>Removes the stone faces that lie wholly below a height, where the ground hides them.</summary>
    public Model WithoutBuriedStone(float groundHeight)
    {
        facets.RemoveAll(facet => facet.Finish == Finish.Granite && facet.Corners.All(corner => corner.Position.Y < groundHeight));
        return this;
    }

    public void RemoveShapes(HashSet<int> shapes) => facets.RemoveAll(facet => shapes.Contains(facet.Shape));

    public void Replace(int index, Facet facet) => facets[index] = facet;

    private Corner Placed(Corner corner)
    {
        corner.Position = Pose.TransformPoint(corner.Position);
        corner.Normal = Pose.TransformVector(corner.Normal).Normalized();
        corner.Tint *= Tint;
        return corner;
    }
}
