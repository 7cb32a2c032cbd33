using System.Numerics;

namespace Runtime.Tests.Ui;

public sealed class MotionTests : UiRuntimeTest
{
    [Theory]
    [InlineData(MoveTypeEnum.LeftToRight, -150f, 0f)]
    [InlineData(MoveTypeEnum.RightToLeft, 250f, 0f)]
    [InlineData(MoveTypeEnum.TopToDown, 50f, 200f)]
    [InlineData(MoveTypeEnum.DownToTop, 50f, -200f)]
    public void An_entrance_that_is_restarted_midway_still_ends_at_home(MoveTypeEnum direction, float x, float y)
    {
        var panel = Ui.Add<RectTransform>(50, 0, 10, 10);
        var tweener = Attach<UITweener>(panel);
        tweener.itemList = [new() { TargetRect = panel, MoveType = direction, Distance = 200, MoveTime = 0.4f, IsAlpha = true }];
        for (var round = 0; round < 3; round++)
        {
            if (round == 2)
                panel.GameObject.Free();
            tweener.Enabled = false;
            tweener.Enabled = true;
            Frame.Run();
            Assert.Equal((new Vector2(x, y), 0f), (panel.AnchoredPosition, panel.GetComponent<CanvasGroup>()!.Alpha));
            RunSeconds(0.1f);
        }
        RunSeconds(0.4f);
        Assert.Equal((new Vector2(50f, 0f), 1f), (panel.AnchoredPosition, panel.GetComponent<CanvasGroup>()!.Alpha));
    }

    [Fact]
    public void Entrances_in_a_layout_group_end_in_their_places()
    {
        var menu = Ui.Add<VerticalLayoutGroup>(0, 0, 100, 100);
        var buttons = Enumerable.Range(0, 3).Select(_ => Ui.Add<RectTransform>(0, 0, 20, 20, menu)).ToArray();
        Attach<UITweener>(menu).itemList = [.. buttons.Select(button => new UITweenerItem { TargetRect = button, Distance = 50, MoveTime = 0.2f })];
        RunSeconds(0.5f);
        var places = buttons.Select(button => button.AnchoredPosition).ToArray();
        LayoutPass.Rebuild(menu.RectTransform);
        Assert.Equal(buttons.Select(button => button.AnchoredPosition), places);
        Assert.Equal(3, places.Distinct().Count());
    }

    [Fact]
    public void Objects_bob_in_phase_spin_and_hide_on_time()
    {
        FloatTween.SetSpeed(2);
        var early = new GameObject().AddComponent<FloatTween>();
        var spinner = new GameObject().AddComponent<RotateThis>();
        var timed = new GameObject().AddComponent<DelaySetDisactive>();
        timed.delayTime = 0.4f;
        RunSeconds(0.2f);
        var late = new GameObject().AddComponent<FloatTween>();
        late.distance = 20f;
        timed.GameObject.SetActive(false);
        timed.GameObject.SetActive(true);
        RunSeconds(0.3f);
        Assert.InRange(early.Transform.Position.Y, 8.5f, 10f);
        Assert.Equal(early.Transform.Position * 2f, late.Transform.Position);
        Assert.Equal(45f, spinner.Transform.EulerAngles.X, 4f);
        Assert.True(timed.GameObject.ActiveSelf);
        RunSeconds(0.15f);
        Assert.False(timed.GameObject.ActiveSelf);

        // A pool puts it somewhere else.
        early.GameObject.SetActive(false);
        early.Transform.LocalPosition = new Vector3(70f, 0f, 0f);
        early.GameObject.SetActive(true);
        RunSeconds(0.1f);
        Assert.Equal((70f, late.Transform.Position.Y / 2f), (early.Transform.Position.X, early.Transform.Position.Y));

        Tweens.StopAll();
        RunSeconds(0.5f);
        Assert.InRange(early.Transform.Position.Y, 8.5f, 10f);
    }

    [Fact]
    public void Who_places_a_bobbing_element_says_where_it_rests()
    {
        var window = Ui.Add<RectTransform>(0, 0, 200, 200);
        var hand = Ui.Add<RectTransform>(0, 0, 10, 10, window);
        var bobbing = Attach<FloatTween>(hand);
        hand.AnchorMin = hand.AnchorMax = new Vector2(0.5f, 1f);
        RunSeconds(0.3f);
        hand.AnchoredPosition = new Vector2(0f, 100f);
        RunSeconds(0.3f);
        window.SizeDelta = new Vector2(400f, 400f);
        RunSeconds(0.3f);
        Assert.NotEqual(100f, hand.AnchoredPosition.Y);

        Tweens.Run(height => hand.AnchoredPosition = new Vector2(0f, height), 100f, 150f, 0.2f);
        RunSeconds(0.3f);
        window.SizeDelta = new Vector2(333.3f, 217.7f);
        // As on a sign that stands on a hill.
        (window.LocalScale, window.LocalPosition) = (new Vector3(0.01f), new Vector3(0f, 211.9f, 0f));
        for (var x = 0; x < 100; x++)
        {
            Frame.Run();
            hand.LocalPosition = hand.LocalPosition with { X = x };
            Frame.Run();
            hand.Position = hand.Position with { X = x };
        }
        bobbing.Enabled = false;
        Assert.Equal(150f, hand.AnchoredPosition.Y);
    }
}
