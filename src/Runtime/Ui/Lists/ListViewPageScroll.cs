using Brennik;

/// <summary>Pages the <see cref="RecyclingList"/> on its object. Jumps are reported when they have finished.</summary>
[ScriptType]
public sealed class ListViewPageScroll : PageScrollBase
{
    /// <summary>The seconds that an animated jump takes.</summary>
    public float duration = 0.2f;

    private Func<float, bool>? m_ChangeFuncCheck;
    private RecyclingList? scroller;

    protected override int Axis => scroller != null && scroller.Direction == ScrollAxis.Horizontal ? 0 : 1;

    public override void JumpToPage(int page)
    {
        if (scroller != null && TrySetPage(page))
            scroller.JumpToDataIndexForce(page * pageCellNumber, useSpacing: false, ease: Ease.Linear, seconds: duration, complete: () => ReportJump(page, true));
    }

    [ScriptMember]
    public void JumpToPageImmidate(int page)
    {
        if (scroller != null && TrySetPage(page))
            scroller.JumpToDataIndex(page * pageCellNumber, useSpacing: false, complete: () => ReportJump(page, true));
    }

    /// <summary>Sets a function that is given the distance of each page-turning drag, and vetoes the turn by returning false.</summary>
    [ScriptMember] public void SetChangeAction(Func<float, bool>? check) => m_ChangeFuncCheck = check;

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

    protected override void OnCreate()
    {
        base.OnCreate();
        scroller = GetComponent<RecyclingList>();
    }
}
