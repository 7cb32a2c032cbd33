namespace Packer;

/// <summary>A collider of few triangles.</summary>
internal sealed record BakedShape(Collider Collider, int Layer, NavMeshAreaType? AreaType, GroundType? CellType) : BakedCollider(Layer, AreaType, CellType)
{
    private readonly List<Triangle> triangles = Collider.WorldTriangles();

    public override float Top => triangles.Select(static triangle => triangle.Max.Y).DefaultIfEmpty(float.MinValue).Max();

    public override Outline Floor(float maxSlope, float above) => Outline.OfFloor(triangles, maxSlope, above);

    public override Outline Solid() => Outline.OfSolid(triangles);
}
