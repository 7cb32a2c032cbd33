using System.Numerics;

namespace Runtime.Tests.Ui;

public sealed class RecyclingListTests : UiRuntimeTest
{
    private readonly RecyclingList list;
    private readonly ListViewSimpleDelegate source;
    private readonly List<int> refreshed = [];

    public RecyclingListTests()
    {
        list = Attach<RecyclingList>(Ui.Add<Image>(0, 0, 200, 100));
        source = Attach<ListViewSimpleDelegate>(list);
        source.CellPrefab = Ui.Add<ListViewCell>(0, 0, 100, 30, AddInactive());
        source.NumberOfCellsDel = () => 10_000;
        source.CellRefreshDel = (_, index, _) => refreshed.Add(index);
    }

    [Fact]
    public void Cells_of_different_sizes_are_placed_from_the_top_and_reused_without_allocating()
    {
        (list.Spacing, list.Padding) = (10, new Padding(5, 5, 20, 0));
        source.CellSizeDel = index => index % 2 == 0 ? 20 : 40;
        Frame.Run();
        Assert.Equal([(80f, 20f, 190f), (50f, 40f, 190f)], list.ActiveCells.Select(cell => (cell.Transform.Position.Y, cell.RectTransform.Rect.Height, cell.RectTransform.Rect.Width)));
        var follower = new PooledReference<Transform>(list.ActiveCells[0].Transform);
        list.JumpToDataIndex(5001, scrollerOffset: 0.5f, cellOffset: 0.5f);
        Assert.Null(follower.Target);
        Assert.Equal(70f, list.ActiveCells.Single(cell => cell.DataIndex == 5001).Transform.Position.Y, 0.1f);
        refreshed.Clear();
        list.RefreshActiveCellViews();
        Assert.Equal(Enumerable.Range(list.StartDataIndex, list.EndDataIndex - list.StartDataIndex), refreshed);

        source.CellRefreshDel = null;
        Assert.Equal(0, Allocated(() =>
        {
            list.ScrollPosition += 37f;
            Frame.Run();
        }));
        Assert.InRange(list.ScrollRect.Content!.ChildCount, 3, 5);
    }

    /// <summary>As a restart does, which a cell's callback may ask for.</summary>
    [Fact]
    public void A_list_that_is_suspended_while_it_is_filled_asks_for_no_more_cells()
    {
        var old = new OverrideSet();
        source.CellRefreshDel = (_, index, _) =>
        {
            refreshed.Add(index);
            if (index == 1)
                old.Set(Behaviour.SuspendedState, list, true);
        };
        Frame.Run();
        Assert.Equal([0, 1], refreshed);
        old.Clear();
    }

    [Fact]
    public void A_source_of_plain_functions_supplies_count_sizes_and_cells()
    {
        list.Source = new ListViewDelegate
        {
            numberOfCellsDel = () => 50,
            cellViewSizeDel = index => 30 + index * 10,
            cellViewDel = (scroller, _, _) => scroller.GetCellView(source.CellPrefab!),
        };
        list.ReloadData();
        Frame.Run();
        Assert.Equal([(0, 30f), (1, 40f), (2, 50f)], list.ActiveCells.Select(cell => (cell.DataIndex, cell.RectTransform.Rect.Height)));

        // As in a chat, where the player's own messages look different.
        var (own, others) = (Ui.Add<ListViewCell>(0, 0, 100, 30, AddInactive()), source.CellPrefab!);
        list.Source = new ListViewDelegate
        {
            numberOfCellsDel = () => 50,
            cellViewSizeDel = _ => 30,
            cellViewDel = (scroller, index, _) => scroller.GetCellView(index % 3 == 0 ? own : others),
        };
        for (var frame = 0; frame < 20; frame++)
        {
            Frame.Run();
            Assert.All(list.ActiveCells, cell => Assert.Same(cell.DataIndex % 3 == 0 ? own : others, cell.Prefab));
            list.ScrollPosition += 40f;
        }
    }

    [Fact]
    public void Failing_callbacks_are_logged_and_one_may_reload_or_destroy_the_list()
    {
        source.NumberOfCellsDel = () => 3;
        source.CellSizeDel = _ => throw new InvalidOperationException("size");
        source.CellRefreshDel = (_, _, _) => throw new InvalidOperationException("refresh");
        RunSeconds(0.1f);
        Assert.Equal((6, 30f), (TakeErrors().Length, list.ActiveCells[2].RectTransform.Rect.Height));

        // A script's infinity, as for the rows of a grid without columns.
        source.NumberOfCellsDel = () => int.MaxValue;
        list.ReloadData();
        Assert.Equal((0, 1), (list.NumberOfCells, TakeErrors().Length));

        source.NumberOfCellsDel = () => 3;
        source.CellSizeDel = null;
        source.CellRefreshDel = (_, _, _) =>
        {
            (source.NumberOfCellsDel, source.CellRefreshDel) = (() => 2, null);
            list.ReloadData();
        };
        list.ReloadData();
        Frame.Run();
        Assert.Equal([0, 1], list.ActiveCells.Select(cell => cell.DataIndex));

        source.CellRefreshDel = (_, _, _) => EngineObject.DestroyNow(list.GameObject);
        list.ReloadData();
        Frame.Run();
    }

    [Theory]
    [InlineData(90, 2)]
    [InlineData(-90, 0)]
    public void A_swipe_shows_the_page_that_it_reveals_in_a_list_that_begins_at_the_top(float distance, int expected)
    {
        source.NumberOfCellsDel = () => 12;
        var paging = Attach<ListViewPageScroll>(list);
        paging.pageCellNumber = 4;
        paging.SetPageCount(3);
        Frame.Run();
        paging.JumpToPageImmidate(1);
        var isForward = false;
        paging.SetChangeAction(delta =>
        {
            isForward = delta < 0f;
            return true;
        });
        UiScreen.Drag(new Vector2(100, 50), new Vector2(100, 50 + distance));
        Assert.Equal((expected, expected == 2), (paging.GetNowPage(), isForward));
    }

    [Theory]
    [InlineData(1, -90, 50, true, 2)]
    [InlineData(1, -50, 50, true, 1)]
    [InlineData(1, 50, 4, true, 0)]
    [InlineData(0, 90, 4, true, 0)]
    [InlineData(2, -90, 4, true, 2)]
    [InlineData(1, -90, 4, false, 1)]
    public void A_long_or_quick_drag_turns_the_page_and_its_toggle(int start, float distance, int frames, bool allowed, int expected)
    {
        list.GameObject.SetActive(false);
        list.Direction = ScrollAxis.Horizontal;
        source.NumberOfCellsDel = () => 6;
        var paging = Attach<ListViewPageScroll>(list);
        var group = Ui.Add<ToggleGroup>(0, 0, 1, 1);
        (paging.pageCellNumber, paging.pageToggles) = (2, [.. Enumerable.Range(0, 3).Select(_ => Ui.Add<Toggle>(0, 0, 1, 1))]);
        Array.ForEach(paging.pageToggles, toggle => toggle!.Group = group);
        list.GameObject.SetActive(true);
        paging.SetChangeAction(_ => allowed);
        paging.pageToggles[start]!.IsOn = true;
        RunSeconds(0.3f);
        var jumps = 0;
        paging.JumpToPageEvent += () => jumps++;

        UiScreen.Drag(new Vector2(100, 50), new Vector2(100 + distance, 50), frames);
        RunSeconds(1f);
        Assert.Equal((expected, expected * 200f, true, 1), (paging.GetNowPage(), list.ScrollPosition, paging.pageToggles[expected]!.IsOn, jumps));
    }

    [Theory]
    [InlineData(0f)]
    [InlineData(0.2f)]
    public void A_jump_to_the_last_row_shows_it_also_when_a_layout_then_resizes_the_list(float seconds)
    {
        var window = Ui.Add<VerticalLayoutGroup>(0, 0, 200, 70);
        window.ControlChildHeight = true;
        list.Transform.SetParent(window.Transform);
        list.JumpToDataIndex(9_999, seconds: seconds);
        RunSeconds(1f);
        Assert.Equal((70f, list.ScrollRange, 10_000), (list.RectTransform.Rect.Height, list.ScrollPosition, list.EndDataIndex));
        window.RectTransform.SizeDelta = new Vector2(200f, 150f);
        RunFrames(3);
        Assert.Equal((150f, list.ScrollRange), (list.RectTransform.Rect.Height, list.ScrollPosition));
    }

    [Fact]
    public void A_list_that_was_scrolled_since_its_reload_stays_there_when_its_view_is_resized()
    {
        list.ReloadData(0.5f);
        UiScreen.MouseMove(50, 50);
        UiScreen.Scroll(-1f);
        UiScreen.Scroll(1f);
        var position = list.ScrollPosition;
        list.RectTransform.SizeDelta = new Vector2(200f, 160f);
        RunFrames(3);
        Assert.Equal(position, list.ScrollPosition);
    }

    [Fact]
    public void A_page_that_is_not_full_stays_at_the_top_when_its_window_is_closed_in_a_drag()
    {
        source.NumberOfCellsDel = () => 2;
        Attach<ListViewPageScroll>(list).SetPageCount(1);
        Frame.Run();
        UiScreen.MouseDown(50, 80);
        UiScreen.MouseMove(50, 40);
        list.GameObject.SetActive(false);
        list.GameObject.SetActive(true);
        Assert.Equal(0f, list.ScrollPosition, 3);
    }

    [Fact]
    public void A_jump_ends_when_a_pool_takes_the_list_back()
    {
        list.JumpToDataIndex(9_999, seconds: 1f);
        Assert.True(list.IsJumping);
        list.GameObject.Free();
        Assert.False(list.IsJumping);
    }

    [Fact]
    public void A_list_opens_at_the_page_that_was_chosen_while_it_was_closed()
    {
        var prefab = AddInactive(200, 100);
        Attach<Image>(prefab);
        Attach<RecyclingList>(prefab);
        var data = Attach<ListViewSimpleDelegate>(prefab);
        (data.CellPrefab, data.NumberOfCellsDel) = (source.CellPrefab, () => 100);
        var pages = Attach<ListViewPageScroll>(prefab);
        pages.SetPageCount(20);
        pages.JumpToPageImmidate(7);
        prefab.GameObject.SetActive(true);
        Frame.Run();
        Assert.Equal((7, 35), (pages.GetNowPage(), prefab.GetComponent<RecyclingList>()!.StartDataIndex));
    }
}
