using System.Numerics;

namespace Engine;

/// <summary>
/// Tweens of common properties, from their current values. Each ends silently with its target. Those of anything in the
/// UI run as the UI does, also in a paused game.
/// </summary>
public static class TweenExtensions
{
    [ScriptMember]
    public static Tween TweenPosition(this Transform transform, [Finite] Vector3 to, float seconds) =>
        Tweens.Run(value => transform.Position = value, transform.Position, to, seconds, transform).SetUiTime(transform is RectTransform);

    /// <summary>Tweens the world y and leaves x and z to whoever else moves the object.</summary>
    [ScriptMember]
    public static Tween TweenHeight(this Transform transform, [Finite] float to, float seconds) =>
        Tweens.To(() => transform.Position.Y, y => transform.Position = transform.Position with { Y = y }, to, seconds, transform).SetUiTime(transform is RectTransform);

    /// <summary>Tweens all three axes of the local scale to one value.</summary>
    [ScriptMember]
    public static Tween TweenScale(this Transform transform, float to, float seconds) =>
        Tweens.Run(value => transform.LocalScale = value, transform.LocalScale, new Vector3(to), seconds, transform).SetUiTime(transform is RectTransform);

    [ScriptMember]
    public static Tween TweenSizeDelta(this RectTransform rect, Vector2 to, float seconds) =>
        Tweens.Run(value => rect.SizeDelta = value, rect.SizeDelta, to, seconds, rect).SetUiTime();

    [ScriptMember]
    public static Tween TweenAnchoredPosition(this RectTransform rect, Vector2 to, float seconds) =>
        Tweens.Run(value => rect.AnchoredPosition = value, rect.AnchoredPosition, to, seconds, rect).SetUiTime();

    [ScriptMember]
    public static Tween TweenAnchoredX(this RectTransform rect, float to, float seconds) =>
        Tweens.To(() => rect.AnchoredPosition.X, x => rect.AnchoredPosition = rect.AnchoredPosition with { X = x }, to, seconds, rect).SetUiTime();

    [ScriptMember]
    public static Tween TweenAlpha(this CanvasGroup group, float to, float seconds) =>
        Tweens.To(() => group.Alpha, alpha => group.Alpha = alpha, to, seconds, group).SetUiTime();
}
