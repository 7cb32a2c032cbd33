using System.Numerics;

namespace Brennik;

/// <summary>The world-space centre of a rect transform.</summary>
public static class RectTransformExtensions
{
    [ScriptMember]
    public static Vector3 GetWorldCenter(this RectTransform rectTransform)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rectTransform.GetWorldCorners(corners);
        return (corners[0] + corners[2]) * 0.5f;
    }

    [ScriptMember]
    public static float GetWorldCenterX(this RectTransform rectTransform) => rectTransform.GetWorldCenter().X;

    [ScriptMember]
    public static float GetWorldCenterY(this RectTransform rectTransform) => rectTransform.GetWorldCenter().Y;

    [ScriptMember]
    public static float GetWorldCenterZ(this RectTransform rectTransform) => rectTransform.GetWorldCenter().Z;
}
