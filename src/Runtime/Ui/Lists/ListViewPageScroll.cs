using Brennik;

/// <summary>Pages the <see cref="RecyclingList"/> on its object. Jumps are reported when they have finished.</summary>
[ScriptType]
public sealed class ListViewPageScroll : PageScrollBase
{
    /// <summary>The seconds that an animated jump takes.</summary>
    public float duration = 0.2f;

    [OutlivesUse] private Func<float, bool>? m_ChangeFuncCheck;
    private RecyclingList? scroller;

    public override int Axis => Scroller != null && Scroller.Direction == ScrollAxis.Horizontal ? 0 : 1;

    // Found lazily, so that scripts can choose the page of a tab that was never open.
    private RecyclingList? Scroller => scroller != null ? scroller : scroller = GetComponent<RecyclingList>();

    public override void JumpToPage(int page)
    {
        if (Scroller != null && TrySetPage(page))
            Scroller.JumpToDataIndexForce(page * pageCellNumber, useSpacing: false, ease: Ease.Linear, seconds: duration, complete: () => ReportJump(page, true));
    }

    [ScriptMember]
    public void JumpToPageImmidate(int page)
    {
        if (Scroller != null && TrySetPage(page))
            Scroller.JumpToDataIndex(page * pageCellNumber, useSpacing: false, complete: () => ReportJump(page, true));
    }

    /// <summary>Sets a function that is given the distance of each page-turning drag, negative towards the next page, and vetoes the turn by returning false.</summary>
    [ScriptMember] public void SetChangeAction(Func<float, bool>? check) => m_ChangeFuncCheck = check;

    protected override float PlaceOf(int page)
    {
        var position = Scroller.OrNull()?.PositionOf(page * pageCellNumber, useSpacing: false) ?? 0f;
        return Axis == 0 || Scroller == null ? position : Scroller.ScrollRange - position;
    }

    // A veto that fails must still let the list settle on a page.
    protected override bool AllowsTurn(float delta)
    {
        try
        {
            return m_ChangeFuncCheck?.Invoke(delta) ?? true;
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
            return false;
        }
    }

    // A page that was chosen before the list had cells can only be shown now.
    protected override void OnStart()
    {
        if (Scroller != null && GetNowPage() > 0 && !Scroller.IsJumping)
            Scroller.JumpToDataIndex(GetNowPage() * pageCellNumber, useSpacing: false);
    }
}
