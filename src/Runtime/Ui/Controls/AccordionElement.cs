namespace Brennik;

/// <summary>The header of an accordion: a toggle that opens and closes a section beside it in a vertical layout.</summary>
[ScriptType]
public sealed partial class AccordionElement : Toggle
{
    private const int Vertical = 1;
    private const float NaturalHeight = -1f;

    /// <summary>The section that opens and closes.</summary>
    [Saved] internal LayoutElement? content;

    private LinearLayoutGroup? contentLayout;
    private Accordion? accordion;
    private float layoutSpacing;
    private bool isTweening;
    private float tweenTimeLeft;
    private long tweenFrame;

    /// <summary>Null until the running tween has measured the section.</summary>
    private float? expandedHeight;

    /// <summary>Opens or closes the section again, as after its children have changed.</summary>
    [ScriptMember] public void Refresh() => OnValueChanged(IsOn);

    protected override void OnCreate()
    {
        base.OnCreate();
        contentLayout = content.OrNull()?.GetComponent<LinearLayoutGroup>();
        layoutSpacing = contentLayout != null ? contentLayout.Spacing : 0f;
        Transition = Transition.None;
        ToggleTransition = ToggleTransition.None;
        FindParents();
        ValueChanged.Add(OnValueChanged);
        Refresh();
    }

    // A pooled section is created before it is put into its list.
    protected override void OnParentChanged()
    {
        base.OnParentChanged();
        FindParents();
    }

    private void FindParents()
    {
        accordion = GetComponentInParent<Accordion>(includeInactive: true);
        scrollRect = GetComponentInParent<ScrollRect>(includeInactive: true);
    }

    protected override void OnFrame()
    {
        StepScroll();
        // A section that has just been activated is laid out at the end of that frame, and can only be measured afterwards.
        if (isTweening && Time.FrameCount > tweenFrame && content != null && accordion != null)
            StepTween(content, accordion.TransitionDuration);
    }

    private void OnValueChanged(bool state)
    {
        if (content == null)
            return;
        isTweening = accordion != null && accordion.TransitionType == Accordion.Transition.Tween;
        if (!isTweening)
        {
            content.GameObject.SetActive(state);
            content.PreferredHeight = state ? NaturalHeight : 0f;
            return;
        }
        (tweenTimeLeft, tweenFrame, expandedHeight) = (accordion!.TransitionDuration, Time.FrameCount, null);
        if (state)
            content.GameObject.SetActive(true);
    }

    private void StepTween(LayoutElement section, float duration)
    {
        expandedHeight ??= Measure(section);
        var remaining = tweenTimeLeft / duration;
        tweenTimeLeft -= Tweens.StepOf(Time.UiDeltaTime, duration);
        if (tweenTimeLeft <= 0f)
        {
            (isTweening, remaining) = (false, 0f);
            section.GameObject.SetActive(IsOn);
        }
        var openness = Maths.Clamp01(IsOn ? 1f - remaining : remaining);
        section.PreferredHeight = expandedHeight.Value * openness;
        contentLayout.OrNull()?.Spacing = layoutSpacing * openness;
        if (IsOn)
            AimScroll(section);
    }

    private float Measure(LayoutElement section)
    {
        section.PreferredHeight = NaturalHeight;
        LayoutPass.Run();
        if (contentLayout != null)
        {
            // Closing has collapsed the spacing, which is part of the open height.
            contentLayout.Spacing = layoutSpacing;
            contentLayout.CalculateHorizontalInput();
            contentLayout.CalculateVerticalInput();
        }
        return LayoutSize.Preferred(section.RectTransform, Vertical);
    }
}
