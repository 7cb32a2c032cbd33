using System.Collections;
using System.Numerics;

namespace Runtime.Tests.Ui;

public sealed class ListViewTests : UiRuntimeTest
{
    private string calls = "";

    /// <summary>A list that shows one cell, and turns them like pages.</summary>
    private (GridView List, ListViewPageScroll2 Pages) NewPages(int count, int shown, bool isPagerFirst = false)
    {
        var list = NewList<GridView>(100, 100, count, isPagerFirst ? [typeof(ListViewPageScroll2)] : []);
        (list.scrollDirection, list.cellSize, list.ScrollRect.Vertical) = (ScrollDirectionEnum.Horizontal, new Vector2(100, 100), false);
        var pages = list.GetComponent<ListViewPageScroll2>().OrNull() ?? Attach<ListViewPageScroll2>(list);
        pages.SetPageCellNumBer(1);
        pages.SetPageCount(count);
        pages.JumpToPageImmidate(shown);
        Frame.Run();
        return (list, pages);
    }

    [Theory]
    [InlineData(false, 40f, 1)]
    [InlineData(true, 40f, 1)]
    [InlineData(false, 90f, 1)]
    [InlineData(false, 0f, 1)]
    [InlineData(false, 300f, 3)]
    [InlineData(false, 40f, 8)]
    [InlineData(true, 90f, 3)]
    public void The_wheel_turns_a_page_and_one_that_a_pool_has_interrupted_comes_to_rest(bool isPagerFirst, float sensitivity, int parts)
    {
        var jumps = 0;
        var (list, pages) = NewPages(5, shown: 1, isPagerFirst);
        list.ScrollRect.ScrollSensitivity = sensitivity;
        UiScreen.MouseMove(50, 50);
        pages.JumpToPageEvent += () => jumps++;
        foreach (var (notch, expected, jumped) in ((int, int, int)[])[(-1, 2, 1), (-1, 3, 2), (-1, 4, 3), (-1, 4, 3), (1, 3, 4)])
        {
            UiScreen.Scroll(notch, parts);
            RunSeconds(1f);
            Assert.Equal((expected, expected * 0.25f, jumped), (pages.GetNowPage(), list.ScrollRect.NormalizedPosition.X, jumps));
        }
        // A script has the list scroll on its own.
        list.JumpToIndex(0, speed: 1f);
        RunSeconds(0.1f);
        UiScreen.Scroll(-1f, parts);
        RunSeconds(1f);
        Assert.Equal((1, 0.25f, 5), (pages.GetNowPage(), list.ScrollRect.NormalizedPosition.X, jumps));
        pages.JumpToPage(0);
        RunSeconds(0.1f);
        list.GameObject.SetActive(false);
        list.GameObject.Free();
        list.GameObject.SetActive(true);
        RunSeconds(1f);
        Assert.Equal((0f, 6), (list.ScrollRect.NormalizedPosition.X, jumps));
    }

    [Theory]
    [InlineData(40f, 1, 1)]
    [InlineData(40f, 8, 1)]
    [InlineData(0f, 1, 0)]
    public void The_wheel_reaches_the_next_page_of_a_carousel_that_snaps_unless_it_is_turned_off(float sensitivity, int parts, int expected)
    {
        var pages = NewList<PageView>(100, 100, 5);
        pages.ScrollRect.ScrollSensitivity = sensitivity;
        (pages.pageSize, pages.snapping, pages.snapSpeed, pages.ScrollRect.Vertical) = (new Vector2(100f), true, 20f, false);
        UiScreen.MouseMove(50, 50);
        UiScreen.Scroll(-1f, parts);
        RunSeconds(1f);
        Assert.Equal((expected, expected * 0.25f), (pages.ActiveCellsMiddleIndex, pages.ScrollRect.NormalizedPosition.X));
    }

    [Theory]
    [InlineData(false, 0f)]
    [InlineData(false, 0.1f)]
    [InlineData(false, 1f)]
    [InlineData(true, 0f)]
    [InlineData(true, 0.1f)]
    public void Each_notch_of_a_quick_wheel_turns_a_page_also_after_half_a_notch(bool hasPager, float pause)
    {
        var pages = NewList<PageView>(100, 100, 9);
        (pages.pageSize, pages.snapping, pages.snapSpeed, pages.ScrollRect.Vertical) = (new Vector2(100f), !hasPager, 10f, false);
        if (hasPager)
        {
            var pager = Attach<ListViewPageScroll2>(pages);
            pager.SetPageCellNumBer(1);
            pager.SetPageCount(9);
        }
        Frame.Run();
        UiScreen.MouseMove(50, 50);
        foreach (var (notch, count, expected) in ((float, int, int)[])[(-0.5f, 1, 0), (-1f, 6, 6), (0.5f, 1, 6), (-0.5f, 1, 6), (3f, 2, 0)])
        {
            for (var i = 0; i < count; i++)
            {
                UiScreen.Scroll(notch);
                RunSeconds(pause);
            }
            RunSeconds(2f);
            Assert.Equal((expected, expected * 0.125f), (pages.ActiveCellsMiddleIndex, MathF.Round(pages.ScrollRect.NormalizedPosition.X, 4)));
        }
    }

    [Theory]
    [InlineData(4, -1, 3)]
    [InlineData(6, 4, 2)]
    public void A_list_that_becomes_shorter_on_its_way_goes_as_far_as_it_can_and_the_next_notch_counts_from_there(int from, int notches, int expected)
    {
        var pages = NewList<PageView>(100, 100, 7);
        (pages.pageSize, pages.snapping, pages.snapSpeed, pages.ScrollRect.Vertical) = (new Vector2(100f), true, 10f, false);
        pages.JumpToIndex(from);
        RunSeconds(1f);
        UiScreen.MouseMove(50, 50);
        for (var i = 0; i < Math.Abs(notches); i++)
            UiScreen.Scroll(Math.Sign(notches));
        pages.CellCountDel = () => 4;
        pages.Reload();
        RunSeconds(1f);
        Assert.Equal(expected * 100f, pages.ScrollRect.Scrolled.X, 0.1f);
        UiScreen.Scroll(1f);
        RunSeconds(1f);
        Assert.Equal(expected * 100f - 100f, pages.ScrollRect.Scrolled.X, 0.1f);
    }

    [Theory]
    [InlineData(0f)]
    [InlineData(45f)]
    public void Each_notch_of_the_wheel_moves_a_grid_that_snaps_by_a_line_whatever_the_gaps(float gap)
    {
        var grid = NewList<GridView>(100, 100, 9);
        (grid.scrollDirection, grid.cellSize, grid.spacing, grid.ScrollRect.Vertical) = (ScrollDirectionEnum.Horizontal, new Vector2(50f), new Vector2(gap), false);
        (grid.snapping, grid.snapSpeed) = (true, 10f);
        Frame.Run();
        UiScreen.MouseMove(50, 50);
        foreach (var (notch, expected) in ((int, int)[])[(-1, 1), (-1, 2), (-1, 3), (1, 2), (1, 1)])
        {
            UiScreen.Scroll(notch);
            RunSeconds(2f);
            Assert.Equal(0f, CornerOf(grid, expected).X, 3);
        }
    }

    [Theory]
    [InlineData(ScrollDirectionEnum.Vertical, 100, 45, "0 0.47 1.47 2.47", "7.47 6.47")]
    [InlineData(ScrollDirectionEnum.Horizontal, 100, 45, "0 1 2 3", "7.47 7")]
    [InlineData(ScrollDirectionEnum.Vertical, 130, 0, "0 0.4 1.4 2.4", "6.4 5.4")]
    [InlineData(ScrollDirectionEnum.Horizontal, 130, 0, "0 1 2 3", "6.4 6")]
    public void The_wheel_leaves_out_no_line_also_if_the_view_cuts_one_off(ScrollDirectionEnum direction, int length, int gap, string fromStart, string fromEnd)
    {
        var axis = (int)direction;
        var grid = NewList<GridView>(length, length, 9);
        (grid.scrollDirection, grid.cellSize, grid.spacing, grid.ScrollRect.Horizontal) = (direction, new Vector2(50f), new Vector2(gap), axis == 0);
        (grid.snapping, grid.snapSpeed, grid.ScrollRect.Vertical) = (true, 10f, axis == 1);
        UiScreen.MouseMove(25, length - 25);
        string Turn(int notches)
        {
            var seen = new List<float>();
            for (var notch = 0; notch <= Math.Abs(notches); notch++)
            {
                RunSeconds(1f);
                var scrolled = grid.ScrollRect.Scrolled[axis];
                seen.Add(MathF.Round((axis == 0 ? scrolled : grid.ScrollContent.Rect.Height - length - scrolled) / (50 + gap), 2) + 0f);
                if (notch < Math.Abs(notches))
                    UiScreen.Scroll(Math.Sign(notches));
            }
            return string.Join(' ', seen);
        }
        Assert.Equal(fromStart, Turn(-3));
        Turn(-7);
        Assert.Equal(fromEnd, Turn(1));
    }

    [Theory]
    [InlineData(12)]
    [InlineData(30)]
    [InlineData(240)]
    public void A_quick_flick_turns_a_carousel_by_a_page_at_every_frame_rate(int frameRate)
    {
        Time.Clock = new FixedStepClock(1.0 / frameRate);
        var pages = NewList<PageView>(100, 100, 9);
        (pages.pageSize, pages.snapping, pages.snapSpeed, pages.ScrollRect.Vertical) = (new Vector2(100f), true, 5f, false);
        Frame.Run();
        for (var flick = 0; flick < 8; flick++)
        {
            UiScreen.Flick(new Vector2(95f, 50f), new Vector2(-500f, 0f), 0.15f, frameRate, delay: flick / 96f);
            for (var frame = 0; frame < 4 * frameRate; frame++)
                Frame.Run();
            Assert.Equal(flick + 1, pages.ActiveCellsMiddleIndex);
        }
    }

    [Theory]
    [InlineData(false, 2)]
    [InlineData(true, 2)]
    [InlineData(false, 1)]
    [InlineData(true, 1)]
    public void Arrow_keys_turn_the_pages_of_a_list(bool isSlow, int pageCells)
    {
        var (list, pages) = NewPages(10, shown: 0);
        ((GridView)list).cellSize = new Vector2(100f / pageCells);
        pages.SetPageCellNumBer(pageCells);
        pages.SetPageCount(10 / pageCells);
        var newCell = list.GetCellDel!;
        list.GetCellDel = index => Attach<Button>(Attach<Image>(newCell(index)!.Transform)).GameObject;
        list.Reload();
        Frame.Run();
        list.ActiveCells[0].GetComponent<Button>()!.Select();
        foreach (var (key, cells) in ((Key, IEnumerable<int>)[])[(Key.Right, Enumerable.Range(1, 9)), (Key.Left, Enumerable.Range(0, 9).Reverse())])
        {
            foreach (var cell in cells)
            {
                UiScreen.Press(key);
                RunSeconds(isSlow ? 1f : 0.1f);
                Assert.Equal(($"{cell}", cell / pageCells), (EventSystem.Current!.Selected!.Name, pages.GetNowPage()));
            }
            RunSeconds(1f);
            Assert.Equal(pages.GetNowPage() * 100f, list.ScrollRect.Scrolled.X, 0.01f);
        }
    }

    [Fact]
    public void The_wheel_turns_down_to_the_page_below_in_a_carousel_that_starts_at_the_bottom()
    {
        var list = NewList<PageView>(100, 100, 5);
        (list.pageDirection, list.pageSize, list.snapping, list.ScrollRect.Horizontal) = (PageView.PageDirectionEnum.Vertical, new Vector2(100f), true, false);
        var pages = Attach<ListViewPageScroll2>(list);
        pages.SetPageCellNumBer(1);
        pages.SetPageCount(5);
        pages.JumpToPageImmidate(3);
        Frame.Run();
        UiScreen.MouseMove(50, 50);
        Input.Feed(new InputEvent(InputKind.Wheel) { Wheel = -Vector2.UnitY });
        RunSeconds(1f);
        Assert.Equal((2, 2), (pages.GetNowPage(), list.ActiveCellsMiddleIndex));
    }

    private T NewList<T>(float width, float height, int count, params ReadOnlySpan<Type> firstComponents) where T : ListView
    {
        var scroll = Attach<ScrollRect>(Ui.Add<Image>(0, 0, width, height));
        foreach (var type in firstComponents)
            scroll.GameObject.AddComponent(type);
        (scroll.Content, scroll.Movement) = (Ui.Add<RectTransform>(0, 0, 1, 1, scroll), ScrollMovement.Clamped);
        var list = Attach<T>(scroll);
        list.CellCountDel = () => count;
        list.GetCellSizeDel = index => new Vector2(index == 1 ? 100 : 50);
        list.GetCellDel = index =>
        {
            calls += $"+{index}";
            return new GameObject($"{index}", typeof(RectTransform));
        };
        list.RecycleCellDel = (index, cell) =>
        {
            calls += $"-{index}";
            EngineObject.DestroyNow(cell);
        };
        list.Reload();
        return list;
    }

    private GridView NewGrid(int count = 100)
    {
        var grid = NewList<GridView>(100, 100, count);
        (grid.scrollDirection, grid.arrangeCount, grid.cellSize, grid.spacing) = (ScrollDirectionEnum.Vertical, 2, new Vector2(45), new Vector2(10));
        grid.JumpToIndex(0);
        return grid;
    }

    private string RunFrame()
    {
        calls = "";
        Frame.Run();
        return calls;
    }

    /// <summary>The lower left corner of a live cell, on the screen.</summary>
    private static Vector2 CornerOf(ListView list, int index)
    {
        var corners = new Vector3[4];
        ((RectTransform)list.ActiveCells.Single(cell => cell.Name == $"{index}").Transform).GetWorldCorners(corners);
        return new Vector2(MathF.Round(corners[0].X, 1), MathF.Round(corners[0].Y, 1));
    }

    [Fact]
    public void Scrolling_touches_only_the_cells_that_enter_or_leave_and_in_the_same_frame()
    {
        var grid = NewGrid();
        grid.fillDirection = GridView.FillDirectionEnum.Reverse;
        Assert.Equal("+0+1+2+3", RunFrame());
        Assert.Equal((new Vector2(100, 2740), new Vector2(55, 55), Vector2.Zero), (grid.ScrollContent.Rect.Size, CornerOf(grid, 0), CornerOf(grid, 3)));
        foreach (var (distance, expected) in new[] { (10f, ""), (45f, "-0-1+4+5"), (-55f, "-4-5+0+1") })
        {
            grid.ScrollContent.AnchoredPosition += new Vector2(0, distance);
            Assert.Equal(expected, RunFrame());
        }
        Assert.Equal(["0", "1", "2", "3"], grid.ActiveCells.Select(cell => cell.Name));
        grid.Reload(() => calls += " replaced");
        grid.Reload(() => calls += " done");
        Assert.Equal("-0-1-2-3+0+1+2+3 done", RunFrame());
        grid.Reload(() => calls += " done for the last use");
        grid.GameObject.Free();
        Assert.Equal("-0-1-2-3+0+1+2+3", RunFrame());
    }

    [Fact]
    public void A_list_that_grows_and_is_scrolled_to_its_end_shows_that_in_the_same_frame()
    {
        var grid = NewGrid(10);
        RunFrame();
        grid.CellCountDel = static () => 100;
        grid.Reload();
        grid.ScrollRect.VerticalNormalizedPosition = 0f;
        Assert.Equal("-0-1-2-3+96+97+98+99", RunFrame());
    }

    [Fact]
    public void A_reload_requested_by_the_count_callback_rebuilds_the_cells_for_the_new_count()
    {
        var grid = NewGrid();
        var count = 4;
        grid.CellCountDel = () =>
        {
            if (count == 1)
                return count;
            count = 1;
            grid.Reload(() => calls += " done");
            return 4;
        };
        Assert.EndsWith("+0 done", RunFrame());
        Assert.Equal("0", Assert.Single(grid.ActiveCells).Name);
    }

    [Theory]
    [InlineData(40, -1f, 40, 55)]
    [InlineData(40, 1f, 40, 55)]
    [InlineData(-3, -1f, 0, 55)]
    [InlineData(5000, 2f, 98, 0)]
    public void A_jump_arrives_at_its_cell_or_as_near_as_the_content_allows(int index, float speed, int cell, float y)
    {
        var grid = NewGrid();
        Frame.Run();
        grid.JumpToIndex(99, speed: 0.1f);
        grid.JumpToIndex(index, speed: speed);
        Frame.Run();
        Assert.Equal(speed > 0f, grid.IsJumping);
        RunUntil(() => !grid.IsJumping, 100);
        Assert.Equal(new Vector2(0, y), CornerOf(grid, cell));
    }

    [Theory]
    [InlineData(ScrollDirectionEnum.Horizontal)]
    [InlineData(ScrollDirectionEnum.Vertical)]
    public void A_linear_list_shows_the_cell_that_it_jumps_to(ScrollDirectionEnum direction)
    {
        var list = NewList<LinearView>(80, 80, 10);
        (list.scrollDirection, list.spacing) = (direction, 10);
        list.JumpToIndex(1, offset: 5);
        Assert.Equal("+1", RunFrame());
        Assert.Equal((650f, -5f), (list.ScrollContent.Rect.Size[(int)direction], CornerOf(list, 1)[(int)direction]));
        list.JumpToIndex(1, offset: 90);
        Assert.Equal("+2", RunFrame());
    }

    [Theory]
    [InlineData(PageView.PageDirectionEnum.Horizontal)]
    [InlineData(PageView.PageDirectionEnum.Vertical)]
    public void Pages_snap_to_the_centre_and_shrink_away_from_it(PageView.PageDirectionEnum direction)
    {
        var pages = NewList<PageView>(200, 200, 5);
        (pages.pageDirection, pages.pageSize, pages.spacing, pages.snapping, pages.snapSpeed) = (direction, new Vector2(100), 20, true, 10);
        pages.JumpToIndex(1, offset: -50);
        RunSeconds(1.5f);
        Assert.Equal((1, 50f), (pages.ActiveCellsMiddleIndex, CornerOf(pages, 1)[(int)direction]));
        Assert.Equal([0.7f, 1f, 0.7f], pages.ActiveCells.Select(cell => MathF.Round(cell.Transform.LocalScale.X, 3)));
    }

    [Fact]
    public void A_list_that_a_script_locks_on_its_way_still_comes_to_rest()
    {
        var pages = NewList<PageView>(100, 100, 5);
        (pages.pageSize, pages.snapping, pages.snapSpeed) = (new Vector2(100f), true, 10f);
        pages.JumpToIndex(1, offset: 40f);
        Frame.Run();
        pages.ScrollRect.Enabled = false;
        RunSeconds(1f);
        Assert.Equal(100f, pages.ScrollRect.Scrolled.X);
    }

    [Fact]
    public void A_pager_keeps_no_list_from_the_line_that_a_script_shows_and_leaves_the_wheel_free_while_it_is_off()
    {
        var (list, pages) = NewPages(9, shown: 0);
        (((GridView)list).snapping, pages.pageCellNumber) = (true, 3);
        list.JumpToIndex(4);
        RunSeconds(1f);
        Assert.Equal(400f, list.ScrollRect.Scrolled.X);
        ((GridView)list).snapping = false;
        pages.Enabled = false;
        UiScreen.MouseMove(50, 50);
        UiScreen.Scroll(-1f);
        RunSeconds(1f);
        Assert.Equal(440f, list.ScrollRect.Scrolled.X);
    }

    [Fact]
    public void A_grid_that_snaps_follows_a_tween_evenly_and_goes_on_to_its_next_row_while_it_grows()
    {
        var grid = NewList<GridView>(100, 100, 10);
        (grid.scrollDirection, grid.cellSize, grid.snapping, grid.snapSpeed) = (ScrollDirectionEnum.Vertical, new Vector2(100f), true, 10f);
        Frame.Run();
        grid.ScrollRect.DoVerticalPosition(1f, 0f, duration: 1f).SetEase(Ease.Linear);
        for (var (frame, last) = (0, 900f); frame < 45; frame++)
        {
            Frame.Run();
            Assert.Equal(18f, last - grid.ScrollRect.Scrolled.Y, 0.1f);
            last = grid.ScrollRect.Scrolled.Y;
        }
        RunSeconds(0.5f);
        grid.JumpToIndex(3);
        RunSeconds(0.5f);
        UiScreen.MouseMove(50, 50);
        UiScreen.Scroll(-1f);
        grid.CellCountDel = static () => 12;
        grid.Reload();
        RunSeconds(1f);
        Assert.Equal(0f, CornerOf(grid, 4).Y);
    }

    [Fact]
    public void A_grid_snaps_to_its_rows_only_after_the_drag()
    {
        var grid = NewGrid();
        (grid.snapping, grid.ScrollRect.Inertia) = (true, false);
        Frame.Run();
        UiScreen.MouseDown(50, 10);
        UiScreen.MouseMove(50, 30);
        UiScreen.MouseMove(50, 65);
        RunSeconds(0.5f);
        Assert.Equal(45f, CornerOf(grid, 2).Y);
        UiScreen.MouseUp(50, 65);
        RunSeconds(2f);
        Assert.Equal(55f, CornerOf(grid, 2).Y);

        // A window that is closed during a drag doesn't hear of its end.
        UiScreen.MouseDown(50, 10);
        UiScreen.MouseMove(50, 30);
        UiScreen.MouseMove(50, 75);
        grid.GameObject.SetActive(false);
        UiScreen.MouseUp(50, 75);
        grid.GameObject.SetActive(true);
        RunSeconds(2f);
        Assert.Equal(55f, CornerOf(grid, 4).Y);
    }

    [Fact]
    public void A_row_of_columns_fills_them_from_either_end()
    {
        var grid = NewList<GridView>(100, 100, 8);
        (grid.scrollDirection, grid.arrangeCount, grid.cellSize) = (ScrollDirectionEnum.Horizontal, 2, new Vector2(50));
        Frame.Run();
        Assert.Equal((Vector2.Zero, new Vector2(0, 50), new Vector2(50, 0)), (CornerOf(grid, 0), CornerOf(grid, 1), CornerOf(grid, 2)));
        grid.fillDirection = GridView.FillDirectionEnum.Reverse;
        grid.Reload();
        Frame.Run();
        Assert.Equal((new Vector2(0, 50), Vector2.Zero, new Vector2(50, 50)), (CornerOf(grid, 0), CornerOf(grid, 1), CornerOf(grid, 2)));
    }

    [Fact]
    public void Callbacks_that_throw_cost_only_their_own_cell_and_are_reported_once()
    {
        var grid = NewGrid();
        var working = grid.GetCellDel!;
        grid.GetCellDel = index => index switch { 1 => throw new InvalidOperationException("cell"), 2 => null, _ => working(index) };
        grid.RecycleCellDel = (_, _) => throw new InvalidOperationException("recycle");
        RunSeconds(0.1f);
        Assert.Equal(("+0+3", 2), (calls, TakeErrors().Length));

        var count = grid.CellCountDel;
        grid.CellCountDel = () => throw new InvalidOperationException("count");
        grid.Reload();
        RunSeconds(0.1f);
        Assert.Equal((0, 3), (grid.ActiveCells.Length, TakeErrors().Length));

        // A script's infinity, as for the rows of a grid without columns.
        grid.CellCountDel = () => int.MaxValue;
        grid.Reload();
        RunSeconds(0.1f);
        Assert.Equal((0, 1), (grid.ActiveCells.Length, TakeErrors().Length));

        (grid.CellCountDel, grid.GetCellDel) = (count, working);
        grid.Reload(() => grid.JumpToIndex(10));
        grid.RecycleCellDel = null;
        RunSeconds(0.1f);
        Assert.Equal(["10", "11", "12", "13"], grid.ActiveCells.Select(cell => cell.Name));
    }

    [Theory]
    [InlineData("count")]
    [InlineData("size")]
    [InlineData("cell")]
    [InlineData("recycle")]
    public void A_callback_may_destroy_its_list(string callback)
    {
        var list = NewList<LinearView>(200, 200, 10);
        Frame.Run();
        var callsAfterEnd = 0;
        T Call<T>(string name, T answer)
        {
            callsAfterEnd += list == null ? 1 : 0;
            if (name == callback)
                EngineObject.DestroyNow(list!.GameObject);
            return answer;
        }
        list.CellCountDel = () => Call("count", 10);
        list.GetCellSizeDel = _ => Call("size", new Vector2(50));
        list.GetCellDel = _ => Call("cell", new GameObject("orphan"));
        list.RecycleCellDel = (_, _) => Call("recycle", 0);
        list.Reload(() => callsAfterEnd++);
        RunSeconds(0.1f);
        Assert.Equal((true, 0, true), (list == null, callsAfterEnd, GameObject.Find("orphan") == null));
    }

    [Fact]
    public void A_jump_reaches_its_cell_in_a_list_that_gets_its_size_from_its_window()
    {
        var window = Ui.Add<VerticalLayoutGroup>(0, 0, 120, 330);
        window.ControlChildWidth = window.ControlChildHeight = true;
        var grid = NewGrid();
        grid.Transform.SetParent(window.Transform);
        grid.JumpToIndex(20);
        Frame.Run();
        Frame.Run();
        Assert.Equal("20", grid.ActiveCells[0].Name);
        Assert.Equal(330f, CornerOf(grid, 20).Y + 45f, 0.5f);
    }

    [Fact]
    public void A_flick_turns_one_page_of_pooled_cells()
    {
        var pages = NewList<PageView>(200, 200, 0);
        (pages.pageSize, pages.ScrollRect.Vertical) = (new Vector2(200), false);
        var source = Attach<PageViewSimpleDelegate>(pages);
        (source.cellPrefab, source.highSensitivity) = (Ui.Add<Image>(0, 0, 1, 1, AddInactive()).GameObject, true);
        source.NumberOfCellsDel = () => 5;
        source.CellRefreshDel = (index, cell) => cell.Name = $"{index}";
        pages.JumpToIndex(2);
        Frame.Run();
        UiScreen.Drag(new Vector2(150, 50), new Vector2(100, 50));
        RunSeconds(2f);
        Assert.Equal((3, 0f), (pages.ActiveCellsMiddleIndex, CornerOf(pages, 3).X));
    }

    [Fact]
    public void A_reload_gives_each_index_its_own_pooled_cell_again()
    {
        var grid = NewGrid();
        var source = Attach<PageViewSimpleDelegate>(grid);
        source.cellPrefab = Ui.Add<Image>(0, 0, 1, 1, AddInactive()).GameObject;
        source.NumberOfCellsDel = static () => 100;
        grid.JumpToIndex(20);
        grid.Reload();
        Frame.Run();
        var cells = grid.ActiveCells;
        Assert.True(cells.Length > 3);
        grid.Reload();
        Frame.Run();
        Assert.Equal(cells, grid.ActiveCells);
    }

    [Theory]
    [InlineData(0, 120, 0)]
    [InlineData(40, 120, 40)]
    [InlineData(40, 80, 40)]
    [InlineData(90, 20, 16)]
    public void A_reload_with_another_count_keeps_the_place_in_the_list(int at, int newCount, int expected)
    {
        var grid = NewGrid();
        grid.JumpToIndex(at);
        Frame.Run();
        grid.CellCountDel = () => newCount;
        grid.Reload();
        Frame.Run();
        Assert.Equal((expected, 55f), (grid.ActiveCellsStartIndex, CornerOf(grid, expected).Y));
    }

    [Fact]
    public void A_list_that_is_reloaded_and_scrolled_to_its_end_shows_its_last_cell()
    {
        var grid = NewGrid();
        for (var round = 0; round < 2; round++)
        {
            Frame.Run();
            grid.CellCountDel = () => 111 + round;
            grid.Reload();
            grid.ScrollRect.VerticalNormalizedPosition = 0f;
            Frame.Run();
            Frame.Run();
            Assert.Contains(grid.ActiveCells, cell => cell.Name == $"{110 + round}");
        }
    }

    [Fact]
    public void A_list_begins_at_its_start_and_follows_the_size_of_its_view()
    {
        var grid = NewList<GridView>(100, 0, 100);
        (grid.scrollDirection, grid.cellSize) = (ScrollDirectionEnum.Vertical, new Vector2(100, 50));
        Frame.Run();
        foreach (var (height, last) in new[] { (100f, 1), (200f, 3), (50f, 0) })
        {
            grid.ScrollRect.RectTransform.SizeDelta = new Vector2(100, height);
            Frame.Run();
            Assert.Equal((0, height - 50f), (grid.ActiveCellsStartIndex, CornerOf(grid, 0).Y));
            Assert.Equal(0f, CornerOf(grid, last).Y);
        }
        var pages = NewList<PageView>(100, 100, 3);
        pages.pageSize = new Vector2(80);
        pages.JumpToIndex(1);
        Frame.Run();
        pages.ScrollRect.RectTransform.SizeDelta = new Vector2(200, 100);
        Frame.Run();
        Assert.Equal(60f, CornerOf(pages, 1).X);
    }

    [Fact]
    public void A_list_whose_pages_are_still_to_be_counted_stands_still_under_the_wheel()
    {
        var list = NewList<LinearView>(100, 100, 5);
        Attach<ListViewPageScroll2>(list);
        Frame.Run();
        var start = list.ScrollRect.Scrolled;
        UiScreen.MouseMove(50, 50);
        UiScreen.Scroll(-1f);
        RunSeconds(0.5f);
        Assert.Equal(start, list.ScrollRect.Scrolled);
    }

    /// <param name="isLate">A script's coroutine or a tween resizes the view when the list has had its frame step.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_list_that_has_jumped_to_its_last_cells_shows_them_until_it_is_scrolled_however_its_view_is_resized(bool isLate)
    {
        static IEnumerator Resize(RectTransform view, float width, bool isLate)
        {
            if (isLate)
                yield return null;
            view.SizeDelta = new Vector2(width, 100f);
        }

        var grid = NewList<GridView>(400, 100, 10);
        (grid.scrollDirection, grid.cellSize, grid.ScrollRect.Vertical) = (ScrollDirectionEnum.Horizontal, new Vector2(100), false);
        grid.JumpToIndex(8);
        foreach (var (width, scrolled) in new[] { (400f, 600f), (250f, 750f), (500f, 500f), (300f, 700f) })
        {
            Scheduler.RunCoroutine(Resize(grid.ScrollRect.RectTransform, width, isLate));
            RunFrames(5);
            Assert.Equal(scrolled, grid.ScrollRect.Scrolled.X);
        }
        grid.ScrollRect.Scrolled = new Vector2(620f, 0f);
        Frame.Run();
        grid.ScrollRect.RectTransform.SizeDelta = new Vector2(250f, 100f);
        Frame.Run();
        Assert.Equal(620f, grid.ScrollRect.Scrolled.X);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_list_stays_where_it_was_scrolled_after_a_jump(bool hasGrown)
    {
        var grid = NewList<GridView>(300, 100, 10);
        (grid.scrollDirection, grid.cellSize, grid.ScrollRect.Vertical) = (ScrollDirectionEnum.Horizontal, new Vector2(100), false);
        grid.JumpToIndex(0);
        Frame.Run();
        var place = grid.ScrollContent.AnchoredPosition;
        if (hasGrown)
        {
            grid.CellCountDel = static () => 12;
            grid.Reload();
        }
        else
        {
            grid.ScrollRect.Scrolled = new Vector2(50f, 0f);
            grid.ScrollRect.RectTransform.SizeDelta = new Vector2(100f);
        }
        Frame.Run();
        grid.ScrollRect.Scrolled = new Vector2(100f, 0f);
        Frame.Run();
        Assert.Equal(place, grid.ScrollContent.AnchoredPosition);
        grid.ScrollRect.RectTransform.SizeDelta = new Vector2(250f, 100f);
        Frame.Run();
        Assert.Equal(100f, grid.ScrollRect.Scrolled.X);
    }

    [Theory]
    [InlineData(41)]
    [InlineData(47)]
    [InlineData(50)]
    public void Swipes_turn_one_page_each_way_also_when_the_last_page_is_not_full(int count)
    {
        var list = NewList<GridView>(100, 100, count);
        list.ScrollRect.GameObject.SetActive(false);
        (list.scrollDirection, list.cellSize) = (ScrollDirectionEnum.Horizontal, new Vector2(10, 100));
        var pages = Attach<ListViewPageScroll2>(list);
        pages.SetPageCellNumBer(10);
        pages.SetPageCount(5);
        pages.JumpToPageImmidate(4);
        list.ScrollRect.GameObject.SetActive(true);
        RunSeconds(0.1f);
        var seen = $"{pages.GetNowPage()}";
        foreach (var direction in new[] { 1, 1, 1, -1, 1, 1 })
        {
            UiScreen.Drag(new Vector2(50 - direction * 40, 50), new Vector2(50 + direction * 40, 50));
            RunSeconds(1.2f);
            seen += pages.GetNowPage();
        }
        Assert.Equal("4321210", seen);
    }

    [Theory]
    [InlineData(3)]
    [InlineData(7)]
    public void Pages_settle_although_their_window_was_closed_during_the_drag(int chosenMeanwhile)
    {
        var (list, pages) = NewPages(count: 20, shown: 3);
        UiScreen.MouseDown(50, 50);
        UiScreen.MouseMove(30, 50);
        UiScreen.MouseMove(10, 50);
        Frame.Run();
        list.GameObject.SetActive(false);
        UiScreen.MouseUp(10, 50);
        if (chosenMeanwhile != 3)
            pages.JumpToPage(chosenMeanwhile);
        list.GameObject.SetActive(true);
        RunSeconds(1f);
        Assert.Equal((chosenMeanwhile, 0f), (pages.GetNowPage(), CornerOf(list, chosenMeanwhile).X));
    }

    [Fact]
    public void A_second_finger_turns_no_page_while_the_first_one_drags()
    {
        var (_, pages) = NewPages(count: 20, shown: 3);
        var jumps = 0;
        pages.JumpToPageEvent += () => jumps++;
        Touch(InputKind.TouchDown, 1, 90);
        Touch(InputKind.TouchMove, 1, 60);
        Touch(InputKind.TouchDown, 2, 10);
        Touch(InputKind.TouchMove, 2, 90);
        Touch(InputKind.TouchUp, 2, 90);
        Assert.Equal(0, jumps);
        Touch(InputKind.TouchMove, 1, 10);
        Touch(InputKind.TouchUp, 1, 10);
        Assert.Equal((4, 1), (pages.GetNowPage(), jumps));

        static void Touch(InputKind kind, int finger, float x)
        {
            Input.Feed(new InputEvent(kind) { Finger = finger, Position = new Vector2(x, 50) });
            Frame.Run();
        }
    }

    /// <summary>As a restart does, which a cell's callback may ask for.</summary>
    [Fact]
    public void A_list_that_is_suspended_while_it_is_filled_asks_for_no_more_cells()
    {
        var (grid, old) = (NewGrid(), new OverrideSet());
        var makeCell = grid.GetCellDel!;
        grid.GetCellDel = index =>
        {
            old.Set(Behaviour.SuspendedState, grid, true);
            return makeCell(index);
        };
        Assert.Equal("+0", RunFrame());
        old.Clear();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_reload_fills_a_long_list_with_its_own_pooled_cells(bool isAfterRestartByCell)
    {
        if (isAfterRestartByCell)
        {
            var old = NewGrid(1);
            Frame.Run();
            old.RecycleCellDel = static (_, _) => GameReset.Run(null);
            old.Reload();
            Frame.Run();
            EngineObject.DestroyNow(old.GameObject);
        }
        var grid = NewList<GridView>(100, 200, 100);
        (grid.scrollDirection, grid.cellSize) = (ScrollDirectionEnum.Vertical, new Vector2(100, 5));
        var source = Attach<PageViewSimpleDelegate>(grid);
        source.cellPrefab = Ui.Add<Image>(0, 0, 1, 1, AddInactive()).GameObject;
        source.NumberOfCellsDel = () => 100;
        Frame.Run();
        var cells = grid.ActiveCells.ToHashSet();
        grid.Reload();
        Frame.Run();
        Assert.Equal(41, cells.Count);
        Assert.True(cells.SetEquals(grid.ActiveCells));
        grid.CellCountDel = () => 0;
        grid.Reload();
        Frame.Run();
        Assert.Equal(GameObjectPool.Instance.DefaultInstancePoolCount, cells.Count(cell => cell != null));
    }

    [Fact]
    public void Swipes_go_on_from_the_last_page_after_others_were_removed()
    {
        var (list, pages) = NewPages(count: 6, shown: 5);
        RunSeconds(0.1f);
        list.CellCountDel = () => 3;
        list.Reload();
        pages.SetPageCount(3);
        RunSeconds(0.1f);
        UiScreen.Drag(new Vector2(10, 50), new Vector2(90, 50));
        RunSeconds(2f);
        Assert.Equal((1, 0f), (pages.GetNowPage(), CornerOf(list, 1).X));
    }
}
