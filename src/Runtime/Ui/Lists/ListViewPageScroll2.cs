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

    public override int Axis => List != null && List.ScrollRect.Horizontal ? 0 : 1;

    // Found lazily, so that scripts can choose the page of a tab that was never open.
    private ListView? List => listView != null ? listView : listView = GetComponent<ListView>();

    public override void JumpToPage(int page) => Jump(page, AnimatedSpeed, turnToggleOn: !withoutToggle);

    [ScriptMember] public void JumpToPageImmidate(int page) => Jump(page, Immediate, turnToggleOn: true);

    [ScriptMember] public void JumpToPageImmidateWithoutToggle(int page) => Jump(page, Immediate, turnToggleOn: false);

    protected override float PlaceOf(int page) => List != null ? List.PlaceOf(page * pageCellNumber)[Axis] : 0f;

    private void Jump(int page, float speed, bool turnToggleOn)
    {
        if (List == null || !TrySetPage(page))
            return;
        List.JumpToIndex(page * pageCellNumber, offset: 0f, speed);
        ReportJump(page, turnToggleOn);
    }
}
