using System.Numerics;
using Brennik;

/// <summary>Keeps a UI element at the screen position of a world object, also while that is behind the camera.</summary>
[ScriptType]
public sealed class UIFollowTarget : ScreenFollower
{
    /// <summary>Where a UI element has to be, in world space, to cover a point that the camera shows.</summary>
    [ScriptMember]
    public static Vector3 CalculateScreenPosition(Vector3 position, Camera camera, Canvas canvas, RectTransform transform) =>
        ScreenToCanvas(camera.WorldToScreen(position).AsVector2(), canvas, transform);

    protected override Vector3 Project(Vector3 position, Camera camera, Canvas canvas, RectTransform rect) =>
        CalculateScreenPosition(position, camera, canvas, rect);
}
