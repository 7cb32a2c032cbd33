namespace Brennik;

// Scrolling an opening section into view.
public sealed partial class AccordionElement
{
    /// <summary>In scroll ranges a second.</summary>
    private const float ScrollSpeed = 2.5f;

    private ScrollRect? scrollRect;

    /// <summary>The normalised vertical position that the view is moving to.</summary>
    private float? scrollTarget;

    private void StepScroll()
    {
        if (scrollTarget is not { } target)
            return;
        if (scrollRect == null || (!IsOn && Group != null && Group.AnyTogglesOn()))
        {
            scrollTarget = null;
            return;
        }
        var step = Time.UiDeltaTime * ScrollSpeed;
        var position = scrollRect.VerticalNormalizedPosition;
        scrollRect.VerticalNormalizedPosition = Math.Clamp(target, position - step, position + step);
        if (MathF.Abs(target - position) <= step)
            scrollTarget = null;
    }

    private void AimScroll(LayoutElement section)
    {
        if (scrollRect == null || scrollRect.Content == null)
            return;
        var list = scrollRect.Content;
        var spacing = list.GetComponent<LinearLayoutGroup>().OrNull()?.Spacing ?? 0f;
        var (top, bottom, total) = (0f, 0f, -spacing);
        for (var i = 0; i < list.ChildCount; i++)
        {
            if (list.GetChild(i) is not RectTransform { GameObject.ActiveSelf: true } child)
                continue;
            total += spacing;
            if (child == Transform)
                top = total;
            total += LayoutSize.Preferred(child, Vertical);
            if (child == section.Transform)
                bottom = total;
        }
        var viewHeight = scrollRect.View.Rect.Height;
        var range = total - viewHeight;
        // The normalised position refers to the height of the last layout, at which the list may not have scrolled at all.
        var scrolled = MathF.Max(list.Rect.Height - viewHeight, 0f) * (1f - scrollRect.VerticalNormalizedPosition);
        if (range > 0f && (top < scrolled || bottom > scrolled + viewHeight))
            scrollTarget = Maths.Clamp01(1f - MathF.Min(bottom - viewHeight, top) / range);
    }
}
