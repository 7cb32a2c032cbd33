using System.Numerics;

namespace Runtime.Tests.Ui;

public sealed class LoopScrollViewTests : UiRuntimeTest
{
    private LoopScrollView NewReel(bool isVertical, float spacing = 0f)
    {
        var root = AddInactive(200, 200);
        Attach<Image>(root);
        var reel = Attach<LoopScrollView>(root);
        (reel.isVertical, reel.isPage, reel.childItemPrefab) = (isVertical, true, AddInactive(40, 40).GameObject);
        if (spacing > 0f)
        {
            var content = reel.GetComponent<ScrollRect>()!.Content = Ui.Add<RectTransform>(0, 0, 200, 200, root);
            content.AnchorMin = content.AnchorMax = content.Pivot = new Vector2(0.5f);
            var strip = Ui.Add<HorizontalLayoutGroup>(0, 0, 200, 200, content);
            (strip.Spacing, reel.loopRoot) = (spacing, strip.GameObject);
        }
        root.GameObject.SetActive(true);
        reel.AddFlushListener((item, index) => item.Name = $"{index}");
        reel.FlushAllChild();
        Frame.Run();
        return reel;
    }

    /// <summary>The item whose upper left corner lies on the viewport's.</summary>
    private static string ItemAtStart(LoopScrollView reel) =>
        reel.goLinkedList.Single(item => Vector3.Distance(item.Transform.Position, new Vector3(0, 160, 0)) < 0.1f).Name;

    [Theory]
    [InlineData(true, 30, "-30")]
    [InlineData(true, -30, "30")]
    [InlineData(false, 30, "30")]
    [InlineData(false, -1, "-1")]
    public void The_strip_has_no_end_in_either_direction(bool isVertical, int steps, string expected)
    {
        var reel = NewReel(isVertical);
        Assert.Equal((9, 160f, -2, "0"), (reel.childCount, reel.moveDistance, reel.firstGoIndex, ItemAtStart(reel)));
        var isDone = false;
        reel.Move(steps, callback: () => isDone = true);
        RunSeconds(1f);
        Assert.Equal((true, expected), (isDone, ItemAtStart(reel)));
        Assert.Equal(Enumerable.Range(reel.firstGoIndex, 9).Select(index => $"{index}"), reel.goLinkedList.Select(item => item.Name));
    }

    [Fact]
    public void A_reel_that_a_pool_takes_back_on_its_way_stops_at_an_item()
    {
        var reel = NewReel(isVertical: true);
        reel.isPage = false;
        var calls = 0;
        reel.Move(5, 0.5f, () => calls++);
        RunSeconds(0.1f);
        reel.GameObject.Free();
        RunSeconds(1f);
        Assert.NotEmpty(ItemAtStart(reel));
        Assert.Equal(0, calls);
    }

    [Fact]
    public void Items_with_gaps_between_them_do_not_jump_when_one_changes_ends()
    {
        var reel = NewReel(isVertical: false, spacing: 10f);
        var content = reel.GetComponent<ScrollRect>()!.Content!;
        reel.Move(7);
        for (var frame = 0; frame < 60; frame++)
        {
            Frame.Run();
            CanvasPass.Run();
            Assert.All(reel.goLinkedList, item => Assert.Equal($"{MathF.Round((item.Transform.Position.X - content.Position.X) / 50f, 2) + 0f}", item.Name));
        }
        Assert.Equal("7", ItemAtStart(reel));
    }

    [Theory]
    [InlineData(1, 0f)]
    [InlineData(1, 0.1f)]
    [InlineData(8, 0f)]
    [InlineData(10, 1f)]
    public void Each_notch_of_the_wheel_moves_the_reel_by_an_item(int parts, float pause)
    {
        var reel = NewReel(isVertical: false);
        UiScreen.MouseMove(100, 100);
        for (var notch = 0; notch < 5; notch++)
        {
            UiScreen.Scroll(-1f, parts);
            RunSeconds(pause);
        }
        RunSeconds(2f);
        Assert.Equal("5", ItemAtStart(reel));

        // A notch that comes in the middle of a move doesn't put off those after it.
        reel.GetComponent<ScrollRect>()!.ScrollSensitivity = 10f;
        reel.Move(2, duration: 1f);
        RunSeconds(0.4f);
        UiScreen.Scroll(-1f, parts);
        RunSeconds(2f);
        var item = ItemAtStart(reel);
        UiScreen.Scroll(-1f, parts);
        UiScreen.Scroll(1f, parts);
        RunSeconds(2f);
        Assert.Equal(item, ItemAtStart(reel));
    }

    [Fact]
    public void The_script_may_destroy_the_reel_while_it_moves()
    {
        var reel = NewReel(isVertical: true);
        var calls = 0;
        reel.AddFlushListener((_, _) =>
        {
            calls++;
            EngineObject.DestroyNow(reel.GameObject);
        });
        reel.Move(100, callback: () => calls++);
        RunSeconds(0.5f);
        Assert.Equal(1, calls);
    }

    [Fact]
    public void A_fling_comes_to_rest_on_a_whole_item_even_if_the_script_fails()
    {
        var reel = NewReel(isVertical: false);
        reel.AddFlushListener((_, _) => throw new InvalidOperationException("flush"));
        UiScreen.Drag(new Vector2(190, 100), new Vector2(23, 100));
        RunSeconds(3f);
        Assert.NotEmpty(ItemAtStart(reel));
        Assert.Equal(reel.firstGoIndex + 2, TakeErrors().Length);
        Assert.True(reel.firstGoIndex > 3);
    }

    [Fact]
    public void A_reel_that_was_closed_during_a_drag_comes_to_rest_when_it_is_shown_again()
    {
        var reel = NewReel(isVertical: false);
        UiScreen.MouseDown(190, 100);
        UiScreen.MouseMove(150, 100);
        UiScreen.MouseMove(133, 100);
        reel.GameObject.SetActive(false);
        UiScreen.MouseUp(133, 100);
        reel.GameObject.SetActive(true);
        RunSeconds(3f);
        Assert.NotEmpty(ItemAtStart(reel));
    }

    [Fact]
    public void A_reel_that_is_made_before_its_window_has_a_size_fills_it_later()
    {
        var prefab = AddInactive();
        prefab.StretchOverParent();
        Attach<Image>(prefab);
        Attach<LoopScrollView>(prefab).isVertical = true;
        prefab.GetComponent<LoopScrollView>()!.childItemPrefab = AddInactive(40, 40).GameObject;
        var reel = EngineObject.Instantiate(prefab.GetComponent<LoopScrollView>()!);
        reel.AddFlushListener((item, index) => item.Name = $"{index}");
        reel.FlushAllChild();
        reel.GameObject.SetActive(true);
        reel.Transform.SetParent(Ui.Add<RectTransform>(0, 0, 200, 200), keepWorldTransform: false);
        Frame.Run();
        Assert.Equal((9, 160f), (reel.childCount, reel.moveDistance));
        Assert.Equal(Enumerable.Range(reel.firstGoIndex, 9).Select(index => $"{index}"), reel.goLinkedList.Select(item => item.Name));
        reel.Move(3);
        RunSeconds(1f);
        Assert.Equal("-3", ItemAtStart(reel));
    }
}
