namespace Brennik;

/// <summary>The base of components that turn drags, the wheel and page toggles into jumps of a list by whole pages.</summary>
public abstract class PageScrollBase : Behaviour, IBeginDragHandler, IEndDragHandler, IScrollHandler
{
    /// <summary>One toggle for each page, as indicator and selector.</summary>
    public Toggle?[] pageToggles = [];

    public int pageCellNumber = 5;

    /// <summary>The drag distance, in screen pixels, that turns the page.</summary>
    public float touchDelta = 75f;

    /// <summary>The drag speed, in pixels per second, that turns the page.</summary>
    public float touchSpeed = 150f;

    private float dragBeginPosition;
    private float dragBeginTime;
    private int dragBeginPage;

    /// <summary>The pointer whose drag is in progress; null between drags.</summary>
    private int? draggingPointer;

    /// <summary>Whether the list was turning a page when it was hidden. When a pool takes it back, the jump may end before this component's use.</summary>
    private bool wasJumping;

    private int currentPage;

    /// <summary>The page whose toggle is being turned on by a jump, which must not start another one.</summary>
    private int reportedPage = -1;

    /// <summary>Raised for each page jump.</summary>
    [ScriptMember] public event Action? JumpToPageEvent;

    protected int PageCount { get; private set; }

    /// <summary>The drag axis: 0 for x, 1 for y.</summary>
    protected abstract int Axis { get; }

    /// <summary>Whether a page that was interrupted comes to rest, which is no jump to watch or report.</summary>
    protected bool IsSettling { get; private set; }

    /// <summary>Whether a page is being turned.</summary>
    protected abstract bool IsJumping { get; }

    /// <summary>Whether each page lies above the one before it, so that the wheel turns on when it scrolls up.</summary>
    protected virtual bool StartsAtBottom => false;

    /// <summary>The page from which a drag that begins now turns.</summary>
    protected virtual int VisiblePage => Math.Clamp(currentPage, 0, Math.Max(PageCount - 1, 0));

    /// <summary>Starts an animated jump; a page that doesn't exist is ignored.</summary>
    [ScriptMember] public abstract void JumpToPage(int page);

    /// <summary>The page that was last asked for, even while the jump is under way.</summary>
    [ScriptMember] public int GetNowPage() => currentPage;

    [ScriptMember]
    public void SetPageCellNumBer(int count)
    {
        if (count > 0)
            pageCellNumber = count;
    }

    [ScriptMember] public void SetPageCount(int count) => PageCount = count;

    [ScriptMember]
    public void OnBeginDrag(PointerEventData data)
    {
        if (draggingPointer is not null && draggingPointer != data.PointerId)
            return;
        draggingPointer = data.PointerId;
        dragBeginPosition = data.Position[Axis];
        dragBeginTime = Time.RealNow;
        dragBeginPage = VisiblePage;
    }

    [ScriptMember]
    public void OnEndDrag(PointerEventData data)
    {
        if (draggingPointer is not null && draggingPointer != data.PointerId)
            return;
        draggingPointer = null;
        var delta = data.Position[Axis] - dragBeginPosition;
        var elapsed = Time.RealNow - dragBeginTime;
        var isTurn = MathF.Abs(delta) > touchDelta || MathF.Abs(delta / elapsed) > touchSpeed;
        Turn(dragBeginPage, isTurn ? delta : 0f);
    }

    // The wheel only moves the content by some pixels, and nothing else would bring that to rest on a page.
    public void OnScroll(PointerEventData data)
    {
        var delta = data.ScrollSteps * (StartsAtBottom ? -1f : 1f);
        if (delta == 0f)
            return;
        var page = VisiblePage;
        if (delta > 0f ? page > 0 : page < PageCount - 1)
            Turn(page, delta, pages: (int)MathF.Abs(delta));
    }

    // The page that a pool has interrupted is turned in the next use, as after a drag.
    protected override void OnFreed()
    {
        if (IsJumping || wasJumping)
            (draggingPointer, dragBeginPage) = (PointerEventData.MousePointerId, currentPage);
    }

    protected override void OnDisable() => wasJumping = IsJumping;

    // A window that was closed in the middle of a drag must not come back between two pages.
    protected override void OnEnable()
    {
        wasJumping = false;
        if (draggingPointer is null)
            return;
        (draggingPointer, IsSettling) = (null, true);
        JumpToPage(dragBeginPage);
        IsSettling = false;
    }

    protected virtual bool AllowsTurn(float delta) => true;

    protected override void OnCreate()
    {
        GetComponent<ScrollRect>().OrNull()?.SnapDistance = 0f;
        if (PageCount == 0)
            PageCount = pageToggles.Length;
        for (var i = 0; i < pageToggles.Length; i++)
        {
            var (page, toggle) = (i, pageToggles[i]);
            if (toggle == null)
                continue;
            toggle.ValueChanged.Add(isOn =>
            {
                if (isOn && page != reportedPage && this != null)
                    JumpToPage(page);
            });
        }
    }

    /// <summary>Makes a page the current one; false if it doesn't exist.</summary>
    protected bool TrySetPage(int page)
    {
        if (page < 0 || page >= PageCount)
            return false;
        (currentPage, draggingPointer) = (page, null);
        return true;
    }

    protected void ReportJump(int page, bool turnToggleOn)
    {
        var toggle = turnToggleOn && page < pageToggles.Length ? pageToggles[page] : null;
        if (toggle != null)
        {
            reportedPage = page;
            toggle.IsOn = true;
            reportedPage = -1;
        }
        if (!IsSettling)
            JumpToPageEvent.Raise();
    }

    /// <summary>Turns pages back for a positive distance and on for a negative one.</summary>
    private void Turn(int page, float delta, int pages = 1)
    {
        if (delta != 0f && AllowsTurn(delta))
            page -= MathF.Sign(delta) * pages;
        JumpToPage(Math.Clamp(page, 0, Math.Max(PageCount - 1, 0)));
    }
}
