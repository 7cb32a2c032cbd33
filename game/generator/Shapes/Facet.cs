namespace Generator;

/// <summary>One triangle of a model in the making.</summary>
/// <param name="Shape">Faces of one shape may be smoothed into each other.</param>
/// <param name="SmoothCosine">Cosine of the sharpest angle that is smoothed.</param>
public readonly record struct Facet(Corner A, Corner B, Corner C, Finish Finish, int Shape, float SmoothCosine)
{
    public Corner[] Corners => [A, B, C];

    /// <summary>Points away from the front; its length is twice the area.</summary>
    public Vector3 Area => Vector3.Cross(B.Position - A.Position, C.Position - A.Position);
}
