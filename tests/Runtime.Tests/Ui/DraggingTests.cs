using System.Numerics;

namespace Runtime.Tests.Ui;

public sealed class DraggingTests : UiRuntimeTest
{
    private readonly List<string> heard = [];

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_dragged_object_hands_its_payload_to_the_one_beneath_and_returns(bool hasOwnCanvas)
    {
        var slot = Attach<UIDrag>(Ui.Add<Image>(150, 50, 100, 100));
        slot.SetIsCanDrop(true);
        slot.ListenDropCallback((data, dragged) => heard.Add($"{data} {dragged.Name}"));
        var item = Attach<UIDrag>(Ui.Add<Image>(10, 10, 40, 40));
        item.SetIsCanDrag(true);
        item.SetDragData("sword");
        item.ListenEndDragCallback(() => heard.Add("end"));
        item.ListenBeginDragCallback(() => heard.Add($"{item.GetComponent<Canvas>()!.SortingOrder}"));
        if (hasOwnCanvas)
        {
            Attach<Canvas>(item).SortingOrder = 3;
            Attach<GraphicRaycaster>(item);
        }
        UiScreen.Drag(new Vector2(20f, 20f), new Vector2(200f, 100f));
        Assert.Equal(["999999", "sword Image", "end"], heard);
        UiMeshes.AssertNear(new Vector2(10f, 10f), item.Transform.Position.AsVector2());
        Assert.Equal(hasOwnCanvas ? 3 : null, item.GetComponent<Canvas>().OrNull()?.SortingOrder);
    }

    [Fact]
    public void An_object_returns_to_its_cell_if_the_list_has_scrolled_meanwhile()
    {
        var cell = Ui.Add<RectTransform>(10, 10, 40, 40);
        var item = Attach<UIDrag>(Ui.Add<Image>(0, 0, 40, 40, cell));
        item.SetIsCanDrag(true);
        item.ListenBeginDragCallback(() => item.Transform.SetParent(Ui.Root.Transform));
        item.ListenEndDragCallback(() => item.Transform.SetParent(cell));
        UiScreen.MouseDown(20, 20);
        UiScreen.MouseMove(100, 100);
        cell.AnchoredPosition = new Vector2(10f, 70f);
        UiScreen.MouseUp(100, 100);
        UiMeshes.AssertNear(new Vector2(10f, 70f), item.Transform.Position.AsVector2());
    }

    [Fact]
    public void A_pooled_object_does_not_return_to_where_its_last_use_was_dragged_from()
    {
        var item = Attach<UIDrag>(Ui.Add<Image>(10, 10, 40, 40));
        item.SetIsCanDrag(true);
        UiScreen.Drag(new Vector2(20f, 20f), new Vector2(200f, 100f));
        item.GameObject.Free();
        ((RectTransform)item.Transform).AnchoredPosition += new Vector2(50f, 0f);
        item.Resume();
        UiMeshes.AssertNear(new Vector2(60f, 10f), item.Transform.Position.AsVector2());
    }

    [Fact]
    public void An_object_that_its_drop_hides_still_returns_and_ends_its_drag()
    {
        var slot = Attach<UIDrag>(Ui.Add<Image>(150, 50, 100, 100));
        slot.SetIsCanDrop(true);
        slot.ListenDropCallback((_, dragged) => dragged.SetActive(false));
        var item = Attach<UIDrag>(Ui.Add<Image>(10, 10, 40, 40));
        item.SetIsCanDrag(true);
        item.ListenEndDragCallback(() => heard.Add("end"));
        UiScreen.Drag(new Vector2(20f, 20f), new Vector2(200f, 100f));
        UiMeshes.AssertNear(new Vector2(10f, 10f), item.Transform.Position.AsVector2());
        Assert.True(item.GetComponent<Canvas>() == null);
        Assert.Equal(["end"], heard);
    }

    // The stick's home is at (250, 100), and its radius 30.
    [Theory]
    [InlineData(UIJoystick.JoystickMode.Fixed, 250, "begin 0,0|end 0,30")]
    [InlineData(UIJoystick.JoystickMode.Fixed, 50, "")]
    [InlineData(UIJoystick.JoystickMode.Dynamic, 150, "begin 0,0|end 0,30")]
    [InlineData(UIJoystick.JoystickMode.LocalDynamic, 50, "begin 0,0|end 0,30")]
    [InlineData(UIJoystick.JoystickMode.LocalDynamic, 150, "")]
    public void The_mode_decides_where_the_stick_can_be_grabbed(UIJoystick.JoystickMode mode, float x, string reports)
    {
        var stick = AddStick(mode);
        UiScreen.Drag(new Vector2(x, 100f), new Vector2(x, 180f));
        Assert.Equal(reports, string.Join('|', heard));
        UiMeshes.AssertNear(new Vector2(250f, 100f), stick.thumb!.Position.AsVector2());
    }

    [Theory]
    [InlineData(250f, false, "begin 0,0|end 0,30")]
    [InlineData(250f, true, "")]
    [InlineData(50f, false, "")]
    public void A_dynamic_stick_can_be_grabbed_by_its_own_image_but_not_through_others(float x, bool isCovered, string reports)
    {
        Ui.Add<Image>(0, 0, 320, 200);
        var stick = AddStick(UIJoystick.JoystickMode.Dynamic);
        stick.visibleRoot!.AddComponent<Image>();
        if (isCovered)
            Ui.Add<Image>(200, 0, 100, 200);
        UiScreen.Drag(new Vector2(x, 100f), new Vector2(x, 180f));
        Assert.Equal(reports, string.Join('|', heard));
    }

    [Fact]
    public void A_held_stick_reports_at_its_interval_ignores_other_fingers_and_ends_when_cancelled()
    {
        var stick = AddStick(UIJoystick.JoystickMode.Fixed);
        var updates = 0;
        stick.AddDragUpdateListener((_, _) => updates++);
        Touch(InputKind.TouchDown, 1, 250f);
        Touch(InputKind.TouchMove, 1, 310f);
        Touch(InputKind.TouchDown, 2, 240f);
        Touch(InputKind.TouchCancel, 2, 240f);
        RunSeconds(1f);
        Assert.InRange(updates, 8, 11);
        Assert.True(stick.light!.GameObject.ActiveSelf);

        Touch(InputKind.TouchCancel, 1, 310f);
        Assert.False(stick.light.GameObject.ActiveSelf);
        EngineObject.DestroyNow(stick);
        UiScreen.Click(250f, 100f);
        Assert.Equal(["begin 0,0", "end 30,0"], heard);
    }

    private static void Touch(InputKind kind, int finger, float x)
    {
        Input.Feed(new InputEvent(kind) { Finger = finger, Position = new Vector2(x, 100f) });
        Frame.Run();
    }

    private UIJoystick AddStick(UIJoystick.JoystickMode mode)
    {
        var area = AddInactive(320, 200);
        var root = Ui.Add<RectTransform>(250, 100, 60, 60, area);
        root.Pivot = new Vector2(0.5f);
        var stick = Attach<UIJoystick>(area);
        (stick.mode, stick.radius, stick.visibleRoot) = (mode, 30f, root.GameObject);
        (stick.thumb, stick.light) = (Ui.Add<RectTransform>(0, 0, 9, 9, root), Ui.Add<RectTransform>(0, 0, 9, 9, root));
        stick.SetDynamicRange(120f);
        stick.AddDragBeginListener((x, y) => heard.Add($"begin {x},{y}"));
        stick.AddDragEndListener((x, y) => heard.Add($"end {Maths.RoundToInt(x)},{Maths.RoundToInt(y)}"));
        area.GameObject.SetActive(true);
        Frame.Run();
        return stick;
    }

    [Theory]
    [InlineData("lock", 10f, "end")]
    [InlineData("adopt", 155f, "end")]
    public void A_drop_may_lock_or_adopt_the_object(string action, float x, string expected)
    {
        var slot = Attach<UIDrag>(Ui.Add<Image>(150, 50, 100, 100));
        slot.SetIsCanDrop(true);
        var item = Attach<UIDrag>(Ui.Add<Image>(10, 10, 40, 40));
        item.SetIsCanDrag(true);
        item.ListenEndDragCallback(() => heard.Add("end"));
        slot.ListenDropCallback((_, dragged) =>
        {
            if (action == "lock")
            {
                item.SetIsCanDrag(false);
                return;
            }
            dragged.Transform.SetParent(slot.Transform);
            ((RectTransform)dragged.Transform).AnchoredPosition = new Vector2(5, 5);
        });
        UiScreen.Drag(new Vector2(20f, 20f), new Vector2(200f, 100f));
        Frame.Run();
        Assert.Equal((x, false, expected), (item.Transform.Position.X, item.HasComponent<Canvas>(), string.Join('|', heard)));
    }

    [Fact]
    public void A_list_scrolls_when_a_locked_object_in_it_is_dragged()
    {
        var list = Attach<ScrollRect>(Ui.Add<Image>(0, 0, 100, 100));
        (list.Content, list.Inertia) = (Ui.Add<RectTransform>(0, -100, 100, 200, list), false);
        Attach<UIDrag>(Ui.Add<Image>(0, 100, 100, 100, list.Content));
        UiScreen.Drag(new Vector2(50f, 20f), new Vector2(50f, 80f));
        Assert.True(list.Content.AnchoredPosition.Y > -60f);
    }

    [Theory]
    [InlineData(false, false, "begin 0,0|end 0,30")]
    [InlineData(true, false, "")]
    [InlineData(false, true, "begin 0,0|end 0,0")]
    public void A_stick_is_not_grabbed_through_a_dialog_and_lets_go_when_it_is_hidden(bool isCovered, bool isHidden, string reports)
    {
        // What lies beneath the stick doesn't cover it.
        Ui.Add<Image>(0, 0, 320, 200);
        var stick = AddStick(UIJoystick.JoystickMode.Fixed);
        // Nor does what leaves its presses to the screen around the stick.
        Attach<Button>(Ui.Root);
        // Nor do a label's empty rectangle and a vignette that doesn't show at the moment.
        Ui.Add<Text>(0, 0, 320, 200);
        Ui.Add<Image>(0, 0, 320, 200).Color = isCovered ? Color.Black : default;
        Frame.Run();
        UiScreen.MouseDown(250, 100);
        Frame.Run();
        stick.GameObject.SetActive(!isHidden);
        UiScreen.MouseMove(250, 180);
        Frame.Run();
        UiScreen.MouseUp(250, 180);
        Frame.Run();
        Assert.Equal(reports, string.Join('|', heard));
    }

    [Fact]
    public void A_second_finger_neither_moves_nor_drops_the_object()
    {
        var (slot, item) = AddSlotAndItem();
        Touch(InputKind.TouchDown, 1, 20f);
        Touch(InputKind.TouchDown, 2, 30f);
        Touch(InputKind.TouchMove, 1, 200f);
        Touch(InputKind.TouchMove, 2, 190f);
        Touch(InputKind.TouchUp, 1, 200f);
        Touch(InputKind.TouchMove, 2, 180f);
        Assert.Equal(10f, item.Transform.Position.X);
        Touch(InputKind.TouchUp, 2, 180f);
        Assert.Equal(["drop", "end"], heard);
    }

    [Fact]
    public void What_happens_to_an_object_in_the_air_is_kept_and_a_copy_of_it_lies_on_the_ground()
    {
        var (_, item) = AddSlotAndItem();
        var (canvas, raycaster) = (Attach<Canvas>(item), Attach<GraphicRaycaster>(item));
        (canvas.OverrideSorting, canvas.SortingOrder) = (true, 5);
        UiScreen.MouseDown(20, 100);
        UiScreen.MouseMove(100, 100);
        Assert.Equal((999999, false), (canvas.SortingOrder, raycaster.IsActiveAndEnabled));
        canvas.SortingOrder = 7;
        var copy = EngineObject.Instantiate(item, item.Transform.Parent);
        UiScreen.MouseUp(100, 100);
        Assert.Equal((7, true), (canvas.SortingOrder, raycaster.IsActiveAndEnabled));
        Assert.Equal((7, true), (copy.GetComponent<Canvas>()!.SortingOrder, copy.GetComponent<GraphicRaycaster>()!.IsActiveAndEnabled));
    }

    [Theory]
    [InlineData(0, null, -1, true)]
    [InlineData(0, null, 1, false)]
    [InlineData(100, null, 99, true)]
    [InlineData(100, null, 101, false)]
    [InlineData(-10, null, -11, true)]
    [InlineData(-10, null, -9, false)]
    [InlineData(0, 5, 4, true)]
    [InlineData(0, 5, 6, false)]
    [InlineData(0, -10, -9, false)]
    public void What_glows_behind_an_object_stays_behind_it_in_the_air(int window, int? own, int order, bool isBehind)
    {
        Ui.Root.SortingOrder = window;
        var (_, item) = AddSlotAndItem();
        if (own is { } ownOrder)
        {
            var canvas = Attach<Canvas>(item);
            (canvas.OverrideSorting, canvas.SortingOrder) = (true, ownOrder);
            Attach<GraphicRaycaster>(item);
        }
        var (panel, effect) = (Attach<Canvas>(Ui.Add<Image>(0, 0, 60, 60, item)), Attach<MeshRenderer>(Ui.Add<RectTransform>(0, 0, 60, 60, item)));
        (panel.OverrideSorting, panel.SortingOrder, effect.SortingOrder) = (true, order, order);
        UiScreen.MouseDown(20, 100);
        UiScreen.MouseMove(100, 100);
        var lifted = item.GetComponent<Canvas>()!.SortingOrder;
        Assert.Equal((isBehind, isBehind), (panel.SortingOrder < lifted, effect.SortingOrder < lifted));
        UiScreen.MouseUp(100, 100);
        Assert.Equal((order, order), (panel.SortingOrder, effect.SortingOrder));
    }

    // A list that reloads puts other things into the cell under the finger.
    [Fact]
    public void An_object_that_was_hidden_for_a_moment_is_no_longer_dragged()
    {
        var (_, item) = AddSlotAndItem();
        UiScreen.MouseDown(20, 100);
        UiScreen.MouseMove(100, 100);
        item.GameObject.SetActive(false);
        item.GameObject.SetActive(true);
        UiScreen.MouseMove(200, 100);
        Assert.Equal(10f, item.Transform.Position.X);
        UiScreen.MouseUp(200, 100);
        Assert.Equal(["end"], heard);
    }

    private (UIDrag Slot, UIDrag Item) AddSlotAndItem()
    {
        var (slot, item) = (Attach<UIDrag>(Ui.Add<Image>(150, 50, 100, 100)), Attach<UIDrag>(Ui.Add<Image>(10, 80, 40, 40)));
        slot.SetIsCanDrop(true);
        item.SetIsCanDrag(true);
        slot.ListenDropCallback((_, _) => heard.Add("drop"));
        item.ListenEndDragCallback(() => heard.Add("end"));
        Frame.Run();
        return (slot, item);
    }

    [Theory]
    [InlineData("touch", "end 0,0")]
    [InlineData("begin", "begin 0,0|end 0,0")]
    [InlineData("end", "begin 0,0|end 0,30")]
    public void A_stick_that_its_own_callback_hides_ends_its_drag_once(string when, string reports)
    {
        var stick = AddStick(UIJoystick.JoystickMode.Fixed);
        void Hide() => stick.GameObject.SetActive(false);
        if (when == "touch")
            stick.OnIsTouched += (_, _) => Hide();
        else if (when == "begin")
            stick.OnDragBegin += (_, _) => Hide();
        else
            stick.OnDragEnd += (_, _) => Hide();
        UiScreen.Drag(new Vector2(250f, 100f), new Vector2(250f, 180f));
        Assert.Equal(reports, string.Join('|', heard));
    }
}
