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

    protected override int Axis => listView != null && listView.ScrollRect.Horizontal ? 0 : 1;

    protected override int VisiblePage
    {
        get
        {
            if (listView == null)
                return 0;
            var position = listView.ScrollRect.NormalizedPosition[Axis];
            var progress = Axis == 0 || listView.StartsAtBottom ? position : 1f - position;
            return Math.Clamp(Maths.ToInt(progress * PageCount), 0, Math.Max(PageCount - 1, 0));
        }
    }

    public override void JumpToPage(int page) => Jump(page, AnimatedSpeed, turnToggleOn: !withoutToggle);

    [ScriptMember] public void JumpToPageImmidate(int page) => Jump(page, Immediate, turnToggleOn: true);

    [ScriptMember] public void JumpToPageImmidateWithoutToggle(int page) => Jump(page, Immediate, turnToggleOn: false);

    protected override void OnCreate()
    {
        base.OnCreate();
        listView = GetComponent<ListView>();
    }

    private void Jump(int page, float speed, bool turnToggleOn)
    {
        if (listView == null || !TrySetPage(page))
            return;
        listView.JumpToIndex(page * pageCellNumber, offset: 0f, speed);
        ReportJump(page, turnToggleOn);
    }
}
