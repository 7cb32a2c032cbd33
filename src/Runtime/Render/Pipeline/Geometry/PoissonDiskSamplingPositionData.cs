using System.Numerics;

namespace SrpEngine;

/// <summary>A point of a <see cref="PoissonDiskSamplingGeneric{T}"/>; derived classes carry more.</summary>
public class PoissonDiskSamplingPositionData
{
    /// <summary>False for cells without a point.</summary>
    public bool enable;
    public Vector2 position;

    public virtual void SetPosition(Vector2 pos)
    {
        position = pos;
        enable = true;
    }
}
