namespace Brennik;

/// <summary>Activates its object while the tests hold, optionally with a fade.</summary>
public sealed class UIVariableBindActive : UIVariableBindBool
{
    [Saved] internal TransitionModeEnum transitionMode;
    [Saved] internal float transitionTime = 0.1f;
    [Saved] internal CanvasGroup? canvasGroup;

    private bool hasApplied;

    public override void UnbindVariables()
    {
        base.UnbindVariables();
        hasApplied = false;
    }

    protected override void OnValueChanged()
    {
        if (this == null)
            return;
        var active = GetResult();
        var group = transitionMode == TransitionModeEnum.Fade ? Widget(ref canvasGroup) : null;
        if (group == null || (active && group.GameObject != GameObject))
            GameObject.SetActive(active);
        if (group != null)
            group.FadeActive(active, transitionTime, atOnce: !hasApplied);
        hasApplied = true;
    }
}
