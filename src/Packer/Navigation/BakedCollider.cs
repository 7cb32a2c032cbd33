namespace Packer;

/// <summary>A collider as the navigation bake sees it.</summary>
/// <param name="Layer">The layer of its object.</param>
/// <param name="AreaType">From the nearest <see cref="NavMeshBakeControl"/> on or above its object.</param>
/// <param name="CellType">From the <see cref="NavColliderType"/> on its object.</param>
internal abstract record BakedCollider(int Layer, NavMeshAreaType? AreaType, GroundType? CellType)
{
    /// <summary>The height of its highest point.</summary>
    public abstract float Top { get; }

    /// <summary>The ground below all that faces up, is no steeper than a slope in degrees and lies above a height.</summary>
    public abstract Outline Floor(float maxSlope, float above = float.MinValue);

    /// <summary>The ground below all of it.</summary>
    public abstract Outline Solid();
}
