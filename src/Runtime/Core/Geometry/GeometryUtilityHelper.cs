using System.Numerics;

namespace Brennik;

/// <summary>Extracts the frustum planes into the caller's array: left, right, bottom, top, near, far, with normals pointing inwards.</summary>
public static class GeometryUtilityHelper
{
    public static void ExtractPlanes(Plane[] planes, Camera camera) => ExtractPlanes(planes, camera.Projection * camera.WorldToCamera);

    public static void ExtractPlanes(Plane[] planes, in Matrix4 worldToProjectionMatrix) => Frustum.ExtractPlanes(worldToProjectionMatrix, planes);
}
