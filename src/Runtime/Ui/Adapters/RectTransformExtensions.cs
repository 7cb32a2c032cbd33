using System.Numerics;

namespace Game;

/// <summary>Resets rect transforms.</summary>
public static class RectTransformExtensions
{
    /// <summary>Resets local scale and rotation; the position stays.</summary>
    [ScriptMember]
    public static void Reset(this RectTransform rectTransform)
    {
        rectTransform.LocalScale = Vector3.One;
        rectTransform.LocalRotation = Quaternion.Identity;
    }

    /// <summary>Stretches a rectangle over its parent; one that is stretched already keeps its margins.</summary>
    internal static void EnsureStretched(this RectTransform rect)
    {
        if (!rect.AnchorMin.IsNear(Vector2.Zero) || !rect.AnchorMax.IsNear(Vector2.One))
            rect.StretchOverParent();
    }
}
