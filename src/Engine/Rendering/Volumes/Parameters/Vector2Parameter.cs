using System.Numerics;

namespace Engine;

/// <summary>A 2D vector volume parameter, blended linearly.</summary>
public sealed class Vector2Parameter(Vector2 value, bool isOverridden = false) : VolumeParameter<Vector2>(value, isOverridden)
{
    protected override Vector2 Interpolate(Vector2 start, Vector2 target, float weight) => Vector2.Lerp(start, target, weight);
}
