namespace Engine;

/// <summary>The transform between a collider's local space and world space, in double precision.</summary>
internal readonly struct ExactTransform
{
    private readonly Double3 x, y, z, position;
    private readonly Double3 rowX, rowY, rowZ;

    public ExactTransform(in Matrix4 m)
    {
        x = new Double3(m.M00, m.M10, m.M20);
        y = new Double3(m.M01, m.M11, m.M21);
        z = new Double3(m.M02, m.M12, m.M22);
        position = new Double3(m.M03, m.M13, m.M23);
        var volume = Double3.Dot(x, Double3.Cross(y, z));
        IsFlat = volume == 0.0;
        rowX = Double3.Cross(y, z) * (1.0 / volume);
        rowY = Double3.Cross(z, x) * (1.0 / volume);
        rowZ = Double3.Cross(x, y) * (1.0 / volume);
    }

    /// <summary>A scale of 0 leaves nothing to hit and no inverse.</summary>
    public bool IsFlat { get; }

    public ExactRay ToLocal(in ExactRay ray) => new(PointToLocal(ray.Origin), VectorToLocal(ray.Direction));

    public Double3 PointToWorld(Double3 p) => x * p.X + y * p.Y + z * p.Z + position;

    /// <summary>A normal stays at right angles to its surface, whatever the scale.</summary>
    public Double3 NormalToWorld(Double3 n) => rowX * n.X + rowY * n.Y + rowZ * n.Z;

    public Double3 PointToLocal(Double3 p) => VectorToLocal(p - position);

    private Double3 VectorToLocal(Double3 v) => new(Double3.Dot(rowX, v), Double3.Dot(rowY, v), Double3.Dot(rowZ, v));
}
