using System.Numerics;

namespace Brennik;

/// <summary>The base of components that turn drags, the wheel and page toggles into jumps of a list by whole pages.</summary>
public abstract class PageScrollBase : Behaviour, IBeginDragHandler, IEndDragHandler, IRestingPlaces
{
    /// <summary>One toggle for each page, as indicator and selector.</summary>
    public Toggle?[] pageToggles = [];

    public int pageCellNumber = 5;

    /// <summary>The drag distance, in screen pixels, that turns the page.</summary>
    public float touchDelta = 75f;

    /// <summary>The drag speed, in pixels per second, that turns the page.</summary>
    public float touchSpeed = 150f;

    private ScrollRect? scrollRect;
    private float dragBeginPosition;
    private double dragBeginTime;
    private int dragBeginPage;

    /// <summary>The pointer whose drag is in progress; null between drags.</summary>
    private int? draggingPointer;

    private int currentPage;

    /// <summary>The page whose toggle is being turned on by a jump, which must not start another one.</summary>
    private int reportedPage = -1;

    /// <summary>Raised for each page jump.</summary>
    [ScriptMember] public event Action? JumpToPageEvent;

    protected int PageCount { get; private set; }

    /// <summary>−1 in a list that begins at the top, where each page lies below the one before it.</summary>
    private int Direction => PageCount > 0 && PlaceOf(PageCount - 1) < PlaceOf(0) ? -1 : 1;

    public abstract int Axis { get; }

    public bool ArePages => true;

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
        dragBeginTime = Time.ExactRealNow;
        dragBeginPage = PageAt(scrollRect.OrNull()?.Destination[Axis] ?? 0f);
    }

    [ScriptMember]
    public void OnEndDrag(PointerEventData data)
    {
        if (draggingPointer is not null && draggingPointer != data.PointerId)
            return;
        draggingPointer = null;
        var delta = (data.Position[Axis] - dragBeginPosition) * Direction;
        var elapsed = (float)(Time.ExactRealNow - dragBeginTime);
        var isTurn = MathF.Abs(delta) > touchDelta || MathF.Abs(delta / elapsed) > touchSpeed;
        JumpToPage(ClampPage(isTurn && AllowsTurn(delta) ? dragBeginPage - MathF.Sign(delta) : dragBeginPage));
    }

    public float RestingPlace(float scrolled, int steps)
    {
        if (PageCount == 0)
            return scrolled;
        return PlaceOf(ClampPage(PageAt(scrolled) + steps * Direction));
    }

    public void TurnTo(float place)
    {
        var page = PageAt(place);
        JumpToPage(AllowsTurn(currentPage - page) ? page : ClampPage(currentPage));
    }

    /// <summary>By how much the list is scrolled from its left or lower end to show a page.</summary>
    protected abstract float PlaceOf(int page);

    // The next use begins at a whole page.
    protected override void OnFreed() => Rest(currentPage);

    protected override void OnEnable() => scrollRect.OrNull()?.Places = this;

    // The end of a drag isn't reported to a window that was closed meanwhile.
    protected override void OnDisable()
    {
        scrollRect.OrNull()?.Places = null;
        if (draggingPointer is not null)
            Rest(dragBeginPage);
    }

    protected virtual bool AllowsTurn(float delta) => true;

    protected override void OnCreate()
    {
        scrollRect = GetComponent<ScrollRect>();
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
        JumpToPageEvent.Raise();
    }

    private void Rest(int page)
    {
        (currentPage, draggingPointer) = (page, null);
        if (scrollRect != null && scrollRect.Content != null)
            scrollRect.Scrolled = scrollRect.Scrolled.WithElement(Axis, PlaceOf(page));
    }

    /// <summary>The page at which the list is scrolled. A last one that isn't full may show the same cells as the one before it.</summary>
    private int PageAt(float scrolled) =>
        Enumerable.Range(0, PageCount).Prepend(ClampPage(currentPage)).MinBy(page => MathF.Round(MathF.Abs(PlaceOf(page) - scrolled), 2));

    private int ClampPage(int page) => Math.Clamp(page, 0, Math.Max(PageCount - 1, 0));
}
