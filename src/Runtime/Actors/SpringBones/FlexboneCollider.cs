using System.Numerics;

/// <summary>A sphere or capsule that keeps the particles of a <see cref="Flexbone"/> outside or inside it.</summary>
[ScriptType]
public sealed class FlexboneCollider : Behaviour
{
    [ScriptMember] public Vector3 m_Center;
    [ScriptMember] public float m_Radius = 0.5f;

    /// <summary>The capsule's length including both caps; up to twice the radius it is a sphere.</summary>
    [ScriptMember] public float m_Height;

    [ScriptMember] public Direction m_Direction;
    [ScriptMember] public Bound m_Bound;

    /// <summary>The local axis of a capsule.</summary>
    public enum Direction { X = 0, Y = 1, Z = 2 }

    /// <summary>The side on which particles are kept.</summary>
    public enum Bound { Outside = 0, Inside = 1 }

    /// <summary>Moves a particle to the nearest position that the collider allows.</summary>
    [ScriptMember]
    public void Collide(ref Vector3 particlePosition, float particleRadius) => GetWorldShape().Collide(ref particlePosition, particleRadius);

    public static void OutsideSphere(ref Vector3 particlePosition, float particleRadius, Vector3 center, float radius)
    {
        var limit = particleRadius + radius;
        var offset = particlePosition - center;
        var squared = offset.LengthSquared();
        if (squared > 0f && squared < limit * limit)
            particlePosition = center + offset * (limit / MathF.Sqrt(squared));
    }

    public static void InsideSphere(ref Vector3 particlePosition, float particleRadius, Vector3 center, float radius)
    {
        var limit = particleRadius + radius;
        var offset = particlePosition - center;
        var squared = offset.LengthSquared();
        if (squared > limit * limit)
            particlePosition = center + offset * (limit / MathF.Sqrt(squared));
    }

    public static void OutsideCapsule(ref Vector3 particlePosition, float particleRadius, Vector3 end0, Vector3 end1, float radius) =>
        OutsideSphere(ref particlePosition, particleRadius, NearestOnSegment(particlePosition, end0, end1), radius);

    public static void InsideCapsule(ref Vector3 particlePosition, float particleRadius, Vector3 end0, Vector3 end1, float radius) =>
        InsideSphere(ref particlePosition, particleRadius, NearestOnSegment(particlePosition, end0, end1), radius);

    /// <summary>Brings edited values back into their ranges.</summary>
    public void OnValidate()
    {
        m_Radius = MathF.Max(m_Radius, 0f);
        m_Height = MathF.Max(m_Height, 0f);
    }

    /// <summary>Draws the end spheres: yellow if particles stay outside, magenta if inside.</summary>
    public void DrawGizmos(Gizmos gizmos)
    {
        var shape = GetWorldShape();
        gizmos.Color = m_Bound == Bound.Outside ? new Color(1f, 1f, 0f) : new Color(1f, 0f, 1f);
        gizmos.DrawWireSphere(shape.End0, shape.Radius);
        if (!shape.End1.IsNear(shape.End0))
            gizmos.DrawWireSphere(shape.End1, shape.Radius);
    }

    internal Shape GetWorldShape()
    {
        var halfAxis = MathF.Max(m_Height * 0.5f - m_Radius, 0f) * m_Direction switch
        {
            Direction.X => Vector3.UnitX,
            Direction.Y => Vector3.UnitY,
            Direction.Z => Vector3.UnitZ,
            _ => Vector3.Zero,
        };
        var radius = m_Radius * MathF.Abs(Transform.LossyScale.X);
        return new Shape(Transform.PointToWorld(m_Center - halfAxis), Transform.PointToWorld(m_Center + halfAxis), radius, m_Bound);
    }

    private static Vector3 NearestOnSegment(Vector3 point, Vector3 start, Vector3 end)
    {
        var axis = end - start;
        var along = Vector3.Dot(point - start, axis);
        if (along <= 0f)
            return start;
        return along >= axis.LengthSquared() ? end : start + axis * (along / axis.LengthSquared());
    }

    /// <summary>The collider in world space. A sphere is a capsule whose ends coincide.</summary>
    internal readonly record struct Shape(Vector3 End0, Vector3 End1, float Radius, Bound Bound)
    {
        public void Collide(ref Vector3 position, float particleRadius)
        {
            if (Bound == Bound.Outside)
                OutsideCapsule(ref position, particleRadius, End0, End1, Radius);
            else
                InsideCapsule(ref position, particleRadius, End0, End1, Radius);
        }
    }
}
