using System.Numerics;

namespace Engine;

/// <summary>The light's view of one shadow cascade.</summary>
/// <param name="View">From world space to light space.</param>
/// <param name="Projection">From light space to clip space.</param>
/// <param name="Sphere">Centre and radius of the cascade's bounding sphere.</param>
public readonly record struct ShadowView(Matrix4 View, Matrix4 Projection, Vector4 Sphere);
