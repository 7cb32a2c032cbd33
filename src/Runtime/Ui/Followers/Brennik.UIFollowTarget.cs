using System.Numerics;

namespace Brennik;

/// <summary>Keeps a UI element at the screen position of a world object, and far off screen while that is behind the camera.</summary>
[ScriptType("Brennik.UIFollowTarget")]
public sealed class UIFollowTarget : ScreenFollower
{
    private static readonly Vector2 OffScreen = new(10000f, 10000f);

    /// <inheritdoc cref="global::UIFollowTarget.CalculateScreenPosition"/>
    [ScriptMember]
    public static Vector3 CalculateScreenPosition(Vector3 position, Camera? camera, Canvas? canvas, RectTransform? transform)
    {
        Log.Assert(camera != null);
        Log.Assert(canvas != null);
        Log.Assert(transform != null);
        if (camera == null || canvas == null || transform == null)
            return Vector3.Zero;
        var projected = camera.WorldToScreen(position);
        return ScreenToCanvas(projected.Z < 0f ? OffScreen : projected.AsVector2(), canvas, transform);
    }

    protected override Vector3 Project(Vector3 position, Camera camera, Canvas canvas, RectTransform rect) =>
        CalculateScreenPosition(position, camera, canvas, rect);
}
