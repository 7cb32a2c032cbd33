namespace Brennik;

/// <summary>Lets scripts fade canvas groups, also while the game is paused.</summary>
public static class CanvasGroupExtensions
{
    [ScriptMember]
    public static Tween DoAlpha(this CanvasGroup group, float initial, float to, float duration) =>
        Tweens.Run((float alpha) => group.Alpha = alpha, initial, to, duration, group).SetUiTime();
}
