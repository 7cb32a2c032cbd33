using Brennik;

/// <summary>Pages the <see cref="ListView"/> on its object. Jumps are reported when they start.</summary>
[ScriptType]
public sealed class ListViewPageScroll2 : PageScrollBase
{
    private const float AnimatedSpeed = 1f;
    private const float Immediate = -1f;

    /// <summary>Makes animated jumps leave the page toggles alone.</summary>
    public bool withoutToggle;

    private ListView? listView;

    protected override int Axis => List != null && List.ScrollRect.Horizontal ? 0 : 1;

    protected override bool IsJumping => List != null && List.IsJumping;

    protected override bool StartsAtBottom => List != null && List.StartsAtBottom;

    /// <summary>The page that a jump would reach soonest, since the wheel and scripts can scroll as well.</summary>
    protected override int VisiblePage
    {
        get
        {
            var nearest = base.VisiblePage;
            if (List is not { } list)
                return nearest;
            // A last page that isn't full may show the same cells as the one before it.
            return Enumerable.Range(0, PageCount).Prepend(nearest).MinBy(page => MathF.Round(list.DistanceTo(page * pageCellNumber), 4));
        }
    }

    // Found lazily, so that scripts can choose the page of a tab that was never open.
    private ListView? List => listView != null ? listView : listView = GetComponent<ListView>();

    public override void JumpToPage(int page) => Jump(page, IsSettling ? Immediate : AnimatedSpeed, turnToggleOn: !withoutToggle);

    [ScriptMember] public void JumpToPageImmidate(int page) => Jump(page, Immediate, turnToggleOn: true);

    [ScriptMember] public void JumpToPageImmidateWithoutToggle(int page) => Jump(page, Immediate, turnToggleOn: false);

    private void Jump(int page, float speed, bool turnToggleOn)
    {
        if (List == null || !TrySetPage(page))
            return;
        List.JumpToIndex(page * pageCellNumber, offset: 0f, speed);
        ReportJump(page, turnToggleOn);
    }
}
