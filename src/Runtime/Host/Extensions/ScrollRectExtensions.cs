namespace Brennik;

/// <summary>Moves the content of scroll views smoothly; positions run from 0 to 1.</summary>
public static class ScrollRectExtensions
{
    [ScriptMember]
    public static Tween DoVerticalPosition(this ScrollRect scroll, float from, float to, float duration, Action? complete = null) =>
        Run(value => scroll.VerticalNormalizedPosition = value, scroll, from, to, duration, _ => complete.Raise());

    [ScriptMember]
    public static Tween DoHorizontalPosition(this ScrollRect scroll, float from, float to, float duration, Action? complete = null) =>
        Run(value => scroll.HorizontalNormalizedPosition = value, scroll, from, to, duration, _ => complete.Raise());

    /// <summary>The end is reported with the tween itself.</summary>
    [ScriptMember]
    public static Tween DoVerticalPositionAction(this ScrollRect scroll, float from, float to, float duration, Action<Tween>? complete = null) =>
        Run(value => scroll.VerticalNormalizedPosition = value, scroll, from, to, duration, complete);

    /// <inheritdoc cref="DoVerticalPositionAction"/>
    [ScriptMember]
    public static Tween DoHorizontalPositionAction(this ScrollRect scroll, float from, float to, float duration, Action<Tween>? complete = null) =>
        Run(value => scroll.HorizontalNormalizedPosition = value, scroll, from, to, duration, complete);

    private static Tween Run(Action<float> setter, ScrollRect scroll, float from, float to, float duration, Action<Tween>? complete)
    {
        var tween = Tweens.Run(setter, from, to, duration, scroll).SetOutlivesOwner().SetUiTime();
        return tween.OnComplete(() => complete.Raise(tween));
    }
}
