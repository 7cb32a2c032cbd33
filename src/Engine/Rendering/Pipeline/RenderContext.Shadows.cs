using System.Numerics;

namespace Engine;

// Shadow maps of directional lights.
public sealed partial class RenderContext
{
    private const int NearPlane = 4;

    /// <summary>The reach of a shadow filter, as a fraction of a cascade's radius.</summary>
    private const float FilterMargin = 0.02f;

    private static readonly int CasterTag = PassTag.Id("ShadowCaster");

    private readonly CullingResults casters = new();

    /// <summary>
    /// Fits an orthographic light view around one cascade of the camera's frustum. The slice runs from split i − 1 to split i of
    /// the shadow distance; its centre is snapped to texels, so shadow edges don't shimmer.
    /// </summary>
    /// <param name="results">What the camera sees.</param>
    /// <param name="camera">The camera.</param>
    /// <param name="lightIndex">The directional light's index among the visible ones.</param>
    /// <param name="cascade">The cascade's index.</param>
    /// <param name="cascadeCount">The number of cascades.</param>
    /// <param name="splits">The ends of the first three slices, as fractions of the shadow distance.</param>
    /// <param name="resolution">Width of the slice's part of the shadow map, in texels.</param>
    /// <param name="nearOffset">How far before the slice casters are looked for, in metres.</param>
    /// <returns>The view, or null if the light isn't directional.</returns>
    public ShadowView? FitCascade(CullingResults results, Camera camera, int lightIndex, int cascade, int cascadeCount, Vector3 splits, int resolution, float nearOffset)
    {
        if (lightIndex < 0 || lightIndex >= results.VisibleLights.Length || results.VisibleLights[lightIndex].Type != LightType.Directional)
            return null;
        var shadowDistance = MathF.Min(results.Parameters.ShadowDistance, camera.Far);
        Span<float> ends = [splits.X, splits.Y, splits.Z, 1f];
        var from = cascade == 0 ? camera.Near : ends[cascade - 1] * shadowDistance;
        var to = cascade == cascadeCount - 1 ? shadowDistance : ends[cascade] * shadowDistance;
        var (center, radius) = BoundingSphere(camera, from, MathF.Max(to, from + 0.01f));

        var toWorld = results.VisibleLights[lightIndex].LocalToWorld;
        var rotation = toWorld.RotationPart();
        var texel = 2f * radius / resolution;
        var lightSpaceCenter = Vector3.Transform(center, Quaternion.Conjugate(rotation));
        lightSpaceCenter = new Vector3(MathF.Floor(lightSpaceCenter.X / texel) * texel, MathF.Floor(lightSpaceCenter.Y / texel) * texel, lightSpaceCenter.Z);
        center = Vector3.Transform(lightSpaceCenter, rotation);

        var back = radius + MathF.Max(nearOffset, 0f);
        var eye = center - Vector3.Transform(Vector3.UnitZ, rotation) * back;
        return new ShadowView(
            Matrix4.View(eye, rotation),
            Matrix4.Orthographic(-radius, radius, -radius, radius, 0f, back + radius),
            new Vector4(center, radius));
    }

    /// <summary>Draws the shadow casters between the light and a view that <see cref="FitCascade"/> gave, also those that no camera sees.</summary>
    /// <param name="results">What the camera sees.</param>
    /// <param name="view">The cascade.</param>
    /// <param name="lightIndex">The directional light's index among the visible ones.</param>
    /// <param name="testRenderingLayers">Leaves out casters that aren't on the light's rendering layers.</param>
    /// <param name="isForOneView">Leaves out casters whose shadow falls outside the camera's frustum: no other view reads the shadow map.</param>
    public void DrawShadows(CullingResults results, in ShadowView view, int lightIndex, bool testRenderingLayers = true, bool isForOneView = false)
    {
        var light = results.VisibleLights[lightIndex].Light;
        var mask = testRenderingLayers && light != null ? light.RenderingLayerMask : uint.MaxValue;
        var parameters = new CullingParameters { CullingMask = results.Parameters.CullingMask, IsOtherView = results.Parameters.IsOtherView };
        parameters.SetPlanes(view.Projection * view.View);
        // Whatever stands between the light and the view casts a shadow into it, however far away it is.
        parameters.SetPlane(NearPlane, parameters.GetPlane(Frustum.PlaneCount - 1));
        parameters.PlaneCount = Frustum.PlaneCount - 1;
        if (isForOneView && !results.Parameters.IsOrthographic)
            AddShadowHull(ref parameters, results.Parameters, -results.VisibleLights[lightIndex].Source.Xyz(), view.Sphere.W * FilterMargin);
        casters.FindCasters(parameters, mask);
        var settings = new DrawSettings { Sorting = SortFlags.OptimizeStateChanges };
        settings.AddTag(CasterTag);
        var list = freeLists.TryPop(out var free) ? free : new DrawList();
        RenderStates.ClampDepth(true);
        list.Draw(casters, settings, DrawFilter.All, null, shadowsOnly: true);
        RenderStates.ClampDepth(false);
        freeLists.Push(list);
    }

    /// <summary>
    /// Adds the planes of the volume from which shadows fall into a perspective view: its sides that turn away from the light, and the
    /// silhouette edges, both extended towards the light.
    /// </summary>
    private static void AddShadowHull(ref CullingParameters parameters, in CullingParameters camera, Vector3 lightDirection, float margin)
    {
        Span<Plane> sides = [camera.GetPlane(0), camera.GetPlane(3), camera.GetPlane(1), camera.GetPlane(2)];
        Span<Vector3> edges = stackalloc Vector3[sides.Length];
        var forward = camera.GetPlane(NearPlane).Normal;
        var (origin, axis) = (camera.Origin, Vector3.Zero);
        for (var i = 0; i < sides.Length; i++)
        {
            var edge = Vector3.Cross(sides[i].Normal, sides[(i + 1) % sides.Length].Normal).Normalized();
            edges[i] = Vector3.Dot(edge, forward) < 0f ? -edge : edge;
            axis += edges[i];
        }
        for (var i = 0; i < sides.Length; i++)
        {
            var isKept = Vector3.Dot(sides[i].Normal, lightDirection) <= 0f;
            if (isKept)
                Add(ref parameters, sides[i].Normal);
            if (isKept == Vector3.Dot(sides[(i + 1) % sides.Length].Normal, lightDirection) <= 0f)
                continue;
            var normal = Vector3.Cross(edges[i], lightDirection).Normalized();
            Add(ref parameters, Vector3.Dot(normal, axis) < 0f ? -normal : normal);
        }

        // All of them meet in the camera.
        void Add(ref CullingParameters target, Vector3 normal) =>
            target.SetPlane(target.PlaneCount++, new Plane(normal, margin - Vector3.Dot(normal, origin)));
    }

    private static (Vector3 Center, float Radius) BoundingSphere(Camera camera, float from, float to)
    {
        Span<Vector3> corners = stackalloc Vector3[8];
        camera.GetFrustumCorners(new Rect(0, 0, 1, 1), from, corners);
        camera.GetFrustumCorners(new Rect(0, 0, 1, 1), to, corners[4..]);
        // The centre on the view's axis from which the near and the far corners are equally far.
        var near = corners[0];
        var far = corners[4];
        var middle = (from + to) / 2f;
        var (nearSquare, farSquare) = (near.X * near.X + near.Y * near.Y, far.X * far.X + far.Y * far.Y);
        var z = Math.Clamp(middle + (farSquare - nearSquare) / (2f * (to - from)), from, to);
        var center = new Vector3(0f, 0f, z);
        var radius = MathF.Max(Vector3.Distance(center, near), Vector3.Distance(center, far));
        // The same radius for every direction of the view, in spite of rounding.
        radius = MathF.Ceiling(radius * 16f) / 16f;
        return (camera.ViewToWorld(center), radius);
    }
}
