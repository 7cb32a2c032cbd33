using System.Numerics;

namespace Engine;

/// <summary>How a light looks at a part of the scene.</summary>
/// <param name="View">From the world to the light's space.</param>
/// <param name="Projection">From there to clip space.</param>
/// <param name="Sphere">Centre and radius of the part that its shadow map covers.</param>
public readonly record struct ShadowView(Matrix4 View, Matrix4 Projection, Vector4 Sphere);
