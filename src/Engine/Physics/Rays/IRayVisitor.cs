namespace Engine;

/// <summary>Receives the colliders whose bounds a ray passes through.</summary>
internal interface IRayVisitor
{
    ExactRay Ray { get; }

    /// <summary>Colliders beyond this distance no longer matter.</summary>
    double Limit { get; }

    void Visit(Collider collider);
}
