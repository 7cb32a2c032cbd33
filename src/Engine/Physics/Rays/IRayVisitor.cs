namespace Engine;

/// <summary>Looks at the colliders that a ray may meet.</summary>
internal interface IRayVisitor
{
    ExactRay Ray { get; }

    /// <summary>Colliders beyond this place no longer matter.</summary>
    double Limit { get; }

    void Visit(Collider collider);
}
