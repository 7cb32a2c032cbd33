namespace Brennik;

/// <summary>Activates its object while the tests hold, optionally with a fade.</summary>
public sealed class UIVariableBindActive : UIVariableBindBool
{
    [Saved] internal TransitionModeEnum transitionMode;
    [Saved] internal float transitionTime = 0.1f;
    [Saved] internal CanvasGroup? canvasGroup;

    protected override void OnValueChanged()
    {
        if (this == null)
            return;
        var active = GetResult();
        var group = transitionMode == TransitionModeEnum.Fade ? Widget(ref canvasGroup) : null;
        if (group == null || (active && group.GameObject != GameObject))
            GameObject.SetActive(active);
        group.OrNull()?.FadeActive(active, transitionTime);
    }
}
