namespace Engine;

/// <summary>Keeps the nearest hit of a ray on the colliders of some layers.</summary>
internal struct NearestHit(ExactRay ray, double limit, int layerMask) : IRayVisitor
{
    private ExactHit hit;

    public readonly ExactRay Ray => ray;

    public double Limit { get; private set; } = limit;

    public Collider? Collider { get; private set; }

    public readonly RayHit Result => Collider is { } met ? RayHit.On(met, hit) : default;

    public void Visit(Collider collider)
    {
        if ((layerMask >> collider.GameObject.Layer & 1) == 0 || !collider.Cast(ray, Limit, out var found))
            return;
        Limit = found.T;
        hit = found;
        Collider = collider;
    }
}
