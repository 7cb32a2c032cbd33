using System.Numerics;

namespace Runtime.Tests.Ui;

public sealed class LoopScrollViewTests : UiRuntimeTest
{
    private LoopScrollView NewReel(bool isVertical)
    {
        var root = AddInactive(200, 200);
        Attach<Image>(root);
        var reel = Attach<LoopScrollView>(root);
        (reel.isVertical, reel.isPage, reel.childItemPrefab) = (isVertical, true, AddInactive(40, 40).GameObject);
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
}
