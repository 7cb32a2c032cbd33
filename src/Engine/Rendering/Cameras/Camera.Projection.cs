using System.Numerics;

namespace Engine;

// Matrices, planes and the ways between screen and world.
public sealed partial class Camera
{
    private Matrix4? ownProjection;
    private Matrix4? ownView;
    private Matrix4? ownCulling;

    [Saved]
    [ScriptMember]
    public float Near { get; set; } = 0.3f;

    [Saved]
    [ScriptMember]
    public float Far { get; set; } = 1000f;

    /// <summary>The whole vertical angle, in degrees.</summary>
    [Saved]
    [ScriptMember]
    public float FieldOfView { get; set; } = 60f;

    [Saved]
    [ScriptMember]
    public bool Orthographic { get; set; }

    /// <summary>Half of the height that an orthographic camera sees, in metres.</summary>
    [Saved]
    [ScriptMember]
    public float OrthographicSize { get; set; } = 5f;

    /// <summary>Width divided by height of the picture.</summary>
    [ScriptMember] public float Aspect => PixelRect.Width / PixelRect.Height;

    /// <summary>From camera space to clip space. Once set it stays until <see cref="ResetProjection"/>.</summary>
    public Matrix4 Projection
    {
        get => ownProjection ?? (Orthographic
            ? Matrix4.Orthographic(-OrthographicSize * Aspect, OrthographicSize * Aspect, -OrthographicSize, OrthographicSize, Near, Far)
            : Matrix4.Perspective(FieldOfView, Aspect, Near, Far));
        set => ownProjection = value;
    }

    /// <summary>From the world to camera space, which looks down −z. Once set it stays until <see cref="ResetWorldToCamera"/>.</summary>
    public Matrix4 WorldToCamera
    {
        get => ownView ?? Matrix4.View(Transform.Position, Transform.Rotation);
        set => ownView = value;
    }

    /// <summary>What renderers are culled by; follows the other two matrices unless it is set.</summary>
    public Matrix4 CullingMatrix
    {
        get => ownCulling ?? Projection * WorldToCamera;
        set => ownCulling = value;
    }

    public void ResetProjection() => ownProjection = null;

    public void ResetWorldToCamera() => ownView = null;

    public void ResetCullingMatrix() => ownCulling = null;

    /// <summary>Writes the six planes of the view, see <see cref="Frustum"/>.</summary>
    public void GetFrustumPlanes(Span<Plane> planes) => Frustum.ExtractPlanes(Projection * WorldToCamera, planes);

    /// <summary>
    /// Writes the corners of a part of the picture at a distance, in the camera's own space with positive z: bottom left, top
    /// left, top right, bottom right.
    /// </summary>
    public void GetFrustumCorners(Rect part, float distance, Span<Vector3> corners)
    {
        var back = Projection.Inverse();
        Span<Vector2> places = [part.Min, new(part.X, part.Y + part.Height), part.Max, new(part.X + part.Width, part.Y)];
        for (var i = 0; i < places.Length; i++)
        {
            var onPlane = back.Project(new Vector3(places[i] * 2f - Vector2.One, 0f));
            corners[i] = Orthographic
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

    /// <summary>Shares of the picture from the lower left, and the distance along the view; mirrored behind the camera.</summary>
    [ScriptMember]
    public Vector3 WorldToViewport(Vector3 world)
    {
        var seen = WorldToCamera.TransformPoint(world);
        var clip = Projection * new Vector4(seen, 1f);
        return new Vector3(clip.X / clip.W * 0.5f + 0.5f, clip.Y / clip.W * 0.5f + 0.5f, -seen.Z);
    }

    [ScriptMember]
    public Vector3 ViewportToWorld(Vector3 place)
    {
        // Where the line through this place meets the plane at that distance.
        var back = Projection.Inverse();
        var near = back.Project(new Vector3(place.X * 2f - 1f, place.Y * 2f - 1f, -1f));
        var far = back.Project(new Vector3(place.X * 2f - 1f, place.Y * 2f - 1f, 0.5f));
        var share = (-place.Z - near.Z) / (far.Z - near.Z);
        return WorldToCamera.Inverse().TransformPoint(near + (far - near) * share);
    }

    /// <summary>Pixels from the lower left of the target, and the distance along the view.</summary>
    [ScriptMember]
    public Vector3 WorldToScreen(Vector3 world)
    {
        var place = WorldToViewport(world);
        var area = PixelRect;
        return new Vector3(area.X + place.X * area.Width, area.Y + place.Y * area.Height, place.Z);
    }

    [ScriptMember]
    public Vector3 ScreenToWorld(Vector3 place)
    {
        var area = PixelRect;
        return ViewportToWorld(new Vector3((place.X - area.X) / area.Width, (place.Y - area.Y) / area.Height, place.Z));
    }

    /// <summary>The ray from the near plane through a pixel.</summary>
    public Ray ScreenToRay(Vector2 place)
    {
        var near = ScreenToWorld(new Vector3(place, Near));
        var far = ScreenToWorld(new Vector3(place, Far));
        return new Ray(near, (far - near).Normalized());
    }

    /// <summary>What a culling for this camera looks for; can be changed before it is used.</summary>
    public CullingParameters GetCullingParameters()
    {
        var parameters = new CullingParameters
        {
            CullingMask = CullingMask,
            Options = CullingOptions.Lights | CullingOptions.ReflectionProbes | CullingOptions.ShadowCasters
                | (UseOcclusionCulling ? CullingOptions.OcclusionCulling : 0),
            IsOrthographic = Orthographic,
            Origin = Transform.Position,
            ShadowDistance = Far,
        };
        parameters.SetPlanes(CullingMatrix);
        return parameters;
    }
}
