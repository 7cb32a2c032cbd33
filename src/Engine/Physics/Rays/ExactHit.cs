namespace Engine;

/// <summary>Where a ray hits a surface; the normal may have any length.</summary>
internal readonly record struct ExactHit(double T, Double3 Point, Double3 Normal);
