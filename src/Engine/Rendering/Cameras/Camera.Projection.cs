using System.Numerics;

namespace Engine;

// Matrices, frustum planes, and conversions between screen and world space.
public sealed partial class Camera
{
    private float? customAspect;
    private Matrix4? customView;
    private Matrix4? customCullingMatrix;

    [Saved, ScriptMember]
    public float Near { get; set; } = 0.3f;

    [Saved, ScriptMember]
    public float Far { get; set; } = 1000f;

    /// <summary>The vertical field of view, in degrees.</summary>
    [Saved, ScriptMember]
    public float FieldOfView { get; set; } = 60f;

    [Saved, ScriptMember]
    public bool Orthographic { get; set; }

    /// <summary>Half of the height that an orthographic camera sees, in metres.</summary>
    [Saved, ScriptMember]
    public float OrthographicSize { get; set; } = 5f;

    /// <summary>Width divided by height of the viewport. Once set it stays until <see cref="ResetAspect"/>.</summary>
    [ScriptMember]
    public float Aspect
    {
        get => customAspect ?? PixelRect.Width / PixelRect.Height;
        set => customAspect = value;
    }

    /// <summary>From camera space to clip space. Once set it stays until <see cref="ResetProjection"/>.</summary>
    [ScriptMember]
    public Matrix4 Projection
    {
        get => CustomProjection ?? (Orthographic
            ? Matrix4.Orthographic(-OrthographicSize * Aspect, OrthographicSize * Aspect, -OrthographicSize, OrthographicSize, Near, Far)
            : Matrix4.Perspective(FieldOfView, Aspect, Near, Far));
        set => CustomProjection = value;
    }

    /// <summary>The projection that was set, or null while it follows the lens settings.</summary>
    [Overridable]
    public partial Matrix4? CustomProjection { get; set; }

    /// <summary>Whether the rays of the view are parallel, by whichever matrix it has.</summary>
    public bool HasParallelRays => CustomProjection is { } custom ? custom.M33 != 0f : Orthographic;

    /// <summary>From the world to camera space, which looks down −z. Once set it stays until <see cref="ResetWorldToCamera"/>.</summary>
    [ScriptMember]
    public Matrix4 WorldToCamera
    {
        get => customView ?? Matrix4.View(Transform.Position, Transform.Rotation);
        set => customView = value;
    }

    /// <summary>Where the view is seen from, by whichever matrix it has.</summary>
    public Vector3 ViewPosition => customView is { } view ? view.Inverse().Position : Transform.Position;

    /// <summary>The direction in which the view measures depth, by whichever matrix it has.</summary>
    public Vector3 ViewForward => customView is { } view ? -view.Row(2).Xyz().Normalized() : Transform.Forward;

    /// <summary>Takes a point of the view, whose z points ahead, to the world.</summary>
    public Vector3 ViewToWorld(Vector3 point) => customView is { } view
        ? view.Inverse().TransformPoint(point with { Z = -point.Z })
        : Transform.Position + Vector3.Transform(point, Transform.Rotation);

    /// <summary>The view-projection matrix used for frustum culling; follows the other two matrices unless it is set.</summary>
    public Matrix4 CullingMatrix
    {
        get => customCullingMatrix ?? Projection * WorldToCamera;
        set => customCullingMatrix = value;
    }

    [ScriptMember]
    public void ResetAspect() => customAspect = null;

    [ScriptMember]
    public void ResetProjection() => CustomProjection = null;

    [ScriptMember]
    public void ResetWorldToCamera() => customView = null;

    public void ResetCullingMatrix() => customCullingMatrix = null;

    /// <summary>Writes the six planes of the view, see <see cref="Frustum"/>.</summary>
    public void GetFrustumPlanes(Span<Plane> planes) => Frustum.ExtractPlanes(Projection * WorldToCamera, planes);

    /// <summary>
    /// Writes the corners of a viewport rectangle at a distance, in camera-local space with positive z: bottom left, top
    /// left, top right, bottom right.
    /// </summary>
    public void GetFrustumCorners(Rect viewport, float distance, Span<Vector3> corners)
    {
        var inverseProjection = Projection.Inverse();
        Span<Vector2> viewportCorners = [viewport.Min, new(viewport.X, viewport.Y + viewport.Height), viewport.Max, new(viewport.X + viewport.Width, viewport.Y)];
        for (var i = 0; i < viewportCorners.Length; i++)
        {
            var onPlane = inverseProjection.Project(new Vector3(viewportCorners[i] * 2f - Vector2.One, 0f));
            corners[i] = HasParallelRays
                ? new Vector3(onPlane.X, onPlane.Y, distance)
                : new Vector3(onPlane.X, onPlane.Y, -onPlane.Z) * (distance / -onPlane.Z);
        }
    }

    /// <summary>The projection whose near plane is replaced by a plane in camera space; the camera lies on its negative side.</summary>
    public Matrix4 ObliqueProjection(Vector4 plane)
    {
        var projection = Projection;
        var corner = projection.Inverse() * new Vector4(MathF.Sign(plane.X), MathF.Sign(plane.Y), 1f, 1f);
        var scaled = plane * (2f / Vector4.Dot(plane, corner));
        projection.SetRow(2, scaled - projection.Row(3));
        return projection;
    }

    /// <summary>Viewport coordinates (0 to 1 from the lower left) and view depth; x and y are mirrored behind the camera.</summary>
    [ScriptMember]
    public Vector3 WorldToViewport(Vector3 world)
    {
        var viewPosition = WorldToCamera.TransformPoint(world);
        var clip = Projection * new Vector4(viewPosition, 1f);
        // In the camera's own plane a point is far off the screen, but not infinitely far, so that a name plate can be put there.
        const float minDepth = 1e-5f;
        var w = MathF.Abs(clip.W) < minDepth ? minDepth : clip.W;
        return new Vector3(clip.X / w * 0.5f + 0.5f, clip.Y / w * 0.5f + 0.5f, -viewPosition.Z);
    }

    [ScriptMember]
    public Vector3 ViewportToWorld(Vector3 position)
    {
        // Intersect the view ray through this viewport position with the plane at that depth.
        var inverseProjection = Projection.Inverse();
        var near = inverseProjection.Project(new Vector3(position.X * 2f - 1f, position.Y * 2f - 1f, -1f));
        var far = inverseProjection.Project(new Vector3(position.X * 2f - 1f, position.Y * 2f - 1f, 0.5f));
        var fraction = (-position.Z - near.Z) / (far.Z - near.Z);
        return WorldToCamera.Inverse().TransformPoint(near + (far - near) * fraction);
    }

    /// <summary>Pixels from the lower left of the target, and the view depth.</summary>
    [ScriptMember]
    public Vector3 WorldToScreen(Vector3 world)
    {
        var position = WorldToViewport(world);
        var area = PixelRect;
        return new Vector3(area.X + position.X * area.Width, area.Y + position.Y * area.Height, position.Z);
    }

    [ScriptMember]
    public Vector3 ScreenToWorld(Vector3 position)
    {
        var area = PixelRect;
        return ViewportToWorld(new Vector3((position.X - area.X) / area.Width, (position.Y - area.Y) / area.Height, position.Z));
    }

    /// <summary>The ray from the near plane through a pixel.</summary>
    [ScriptMember]
    public Ray ScreenToRay(Vector2 position)
    {
        var near = ScreenToWorld(new Vector3(position, Near));
        var far = ScreenToWorld(new Vector3(position, Far));
        return new Ray(near, (far - near).Normalized());
    }

    /// <summary>The culling parameters for this camera; callers may adjust them before culling.</summary>
    public CullingParameters GetCullingParameters()
    {
        var parameters = new CullingParameters
        {
            CullingMask = CullingMask,
            Options = CullingOptions.Lights | CullingOptions.ReflectionProbes | CullingOptions.ShadowCasters
                | (UseOcclusionCulling ? CullingOptions.OcclusionCulling : 0),
            IsOrthographic = HasParallelRays,
            Origin = ViewPosition,
            ShadowDistance = Far,
        };
        parameters.SetPlanes(CullingMatrix);
        return parameters;
    }
}
