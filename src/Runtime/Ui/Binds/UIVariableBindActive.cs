namespace Brennik;

/// <summary>Activates its object while the tests hold, optionally with a fade.</summary>
public sealed class UIVariableBindActive : UIVariableBindBool
{
    [Saved] internal TransitionModeEnum transitionMode;
    [Saved] internal float transitionTime = 0.1f;
    [Saved] internal CanvasGroup? canvasGroup;

    private bool hasApplied;

    /// <summary>It is being activated by its variables, and not with its window.</summary>
    private bool isShowing;

    /// <summary>The frame in which it last came into view. Scripts fill a window right after they have made or opened it, before anybody sees it.</summary>
    private long openingFrame;

    /// <summary>Whether it was hidden as its window opened, so that its alpha is still the authored one.</summary>
    private bool isUnseen;

    public override void UnbindVariables()
    {
        base.UnbindVariables();
        hasApplied = false;
    }

    protected override void OnEnable()
    {
        if (!isShowing)
            openingFrame = Time.FrameCount;
    }

    protected override void OnValueChanged()
    {
        if (this == null)
            return;
        if (!hasApplied)
            (hasApplied, openingFrame) = (true, Time.FrameCount);
        var isOpening = openingFrame == Time.FrameCount;
        var active = isShowing = GetResult();
        var group = transitionMode == TransitionModeEnum.Fade ? Widget(ref canvasGroup) : null;
        if (group == null || (active && group.GameObject != GameObject))
            GameObject.SetActive(active);
        if (group == null)
            return;
        if (isOpening && !active)
        {
            isUnseen = true;
            group.GameObject.SetActive(false);
            return;
        }
        if (isUnseen && !isOpening && transitionTime > 0f)
            group.Alpha = 0f;
        isUnseen = false;
        group.FadeActive(active, transitionTime);
        isShowing = false;
    }
}
