namespace Engine;

/// <summary>Fills an array with the hits of a ray, one for each collider; when it is full, the nearest ones stay.</summary>
internal struct AllHits(ExactRay ray, double limit, int layerMask, RayHit[] hits) : IRayVisitor
{
    private int farthest;

    public readonly ExactRay Ray => ray;

    public double Limit { get; private set; } = limit;

    public int Count { get; private set; }

    public void Visit(Collider collider)
    {
        if ((layerMask >> collider.GameObject.Layer & 1) == 0 || !collider.Cast(ray, Limit, out var found))
            return;
        hits[Count < hits.Length ? Count++ : farthest] = RayHit.On(collider, found);
        if (Count < hits.Length)
            return;
        farthest = 0;
        for (var i = 1; i < hits.Length; i++)
        {
            if (hits[i].Distance > hits[farthest].Distance)
                farthest = i;
        }
        Limit = hits[farthest].Distance;
    }
}
