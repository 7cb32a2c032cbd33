using System.Numerics;

namespace Engine.Tests;

public sealed class EventTests : UiTest
{
    private static readonly List<string> Calls = [];

    private static string Take()
    {
        var calls = string.Join(' ', Calls);
        Calls.Clear();
        return calls;
    }

    /// <summary>Records the pointer events it receives.</summary>
    private class Pointed : UiBehaviour, IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler, IPointerUpHandler, IPointerClickHandler
    {
        public void OnPointerEnter(PointerEventData data) => Calls.Add($"{Name}.enter");

        public void OnPointerExit(PointerEventData data) => Calls.Add($"{Name}.exit");

        public void OnPointerDown(PointerEventData data) => Calls.Add($"{Name}.down");

        public void OnPointerUp(PointerEventData data) => Calls.Add($"{Name}.up");

        public void OnPointerClick(PointerEventData data) => Calls.Add($"{Name}.click");
    }

    private sealed class Dragged : UiBehaviour, IInitializePotentialDragHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IDropHandler
    {
        public void OnInitializePotentialDrag(PointerEventData data) => Calls.Add($"{Name}.potential");

        public void OnBeginDrag(PointerEventData data) => Calls.Add($"{Name}.begin");

        public void OnDrag(PointerEventData data) => Calls.Add($"{Name}.drag");

        public void OnEndDrag(PointerEventData data) => Calls.Add($"{Name}.end");

        public void OnDrop(PointerEventData data) => Calls.Add($"{Name}.drop({data.DraggedObject!.Name})");
    }

    private sealed class Clicked : UiBehaviour, IPointerClickHandler
    {
        public void OnPointerClick(PointerEventData data)
        {
            Calls.Add("fails");
            throw new InvalidOperationException("broken");
        }
    }

    private Image Box(string name, float x, float size, Component? parent = null)
    {
        var box = Add<Image>(x, 0, size, size, parent);
        box.Name = name;
        return box;
    }

    public EventTests()
    {
        AddEvents();
        Take();
    }

    [Fact]
    public void A_click_is_a_press_and_a_release_on_the_same_object()
    {
        var list = Box("list", 0, 100);
        list.GameObject.AddComponent<Pointed>();
        var cell = Box("cell", 10, 30, list);
        Mouse(InputKind.PointerMove, 20, 20);
        Assert.Equal("list.enter", Take());
        Click(20, 20);
        Assert.Equal("list.down list.up list.click", Take());
        cell.GameObject.AddComponent<Pointed>();
        Mouse(InputKind.ButtonDown, 20, 20);
        Mouse(InputKind.ButtonUp, 80, 20);
        Assert.Equal("cell.down cell.exit cell.up", Take());
        Mouse(InputKind.PointerMove, 300, 20);
        Assert.Equal("list.exit", Take());
    }

    /// <summary>The button is pressed at its right edge, which then lies elsewhere.</summary>
    [Theory]
    [InlineData("shrinks", true)]
    [InlineData("vanishes", true)]
    [InlineData("gets narrower", true)]
    [InlineData("sinks", true)]
    [InlineData("turns", true)]
    [InlineData("is seen from elsewhere", true)]
    [InlineData("moves away", false)]
    [InlineData("is covered", false)]
    [InlineData("is covered at its edge", false)]
    [InlineData("ignores the pointer", true)]
    [InlineData("hides its image", true)]
    public void A_button_that_gives_way_is_clicked_and_not_left_unless_it_moves_or_something_new_covers_it(string change, bool isClicked)
    {
        Box("panel", 0, 100).GameObject.AddComponent<Pointed>();
        var button = Box("button", 10, 50);
        button.GameObject.AddComponent<Pointed>();
        var rect = button.RectTransform;
        (Root.Mode, Root.WorldCamera) = (CanvasMode.Camera, new GameObject("camera").AddComponent<Camera>());
        Frame.Run();
        Mouse(InputKind.ButtonDown, 58, 25);
        rect.LocalScale = change switch { "gets narrower" or "sinks" or "turns" => Vector3.One, "vanishes" => Vector3.Zero, _ => new Vector3(0.5f) };
        rect.SizeDelta = new Vector2(change == "gets narrower" ? 40f : 50f, 50f);
        rect.LocalRotation = Rotations.Euler(new Vector3(0f, 0f, change == "turns" ? 40f : 0f));
        rect.AnchoredPosition += new Vector2(change == "sinks" ? -5f : change == "moves away" ? 100f : 0f, 0f);
        Root.WorldCamera.Transform.Position += new Vector3(change == "is seen from elsewhere" ? 1f : 0f);
        button.RaycastTarget = change != "ignores the pointer";
        button.Enabled = change != "hides its image";
        Frame.Run();
        if (change.StartsWith("is covered", StringComparison.Ordinal))
            Box("popup", change == "is covered" ? 0 : 50, 100);
        Mouse(InputKind.ButtonUp, 59, 25);
        var calls = Take();
        Assert.Equal(isClicked, calls == "button.enter button.down button.up button.click button.exit panel.enter");
        Assert.Equal(isClicked, calls.Contains("button.click", StringComparison.Ordinal));
    }

    [Fact]
    public void What_is_dragged_away_and_back_is_not_clicked()
    {
        Box("bag", 0, 100);
        var item = Box("item", 10, 30);
        item.GameObject.AddComponent<Pointed>();
        item.GameObject.AddComponent<Dragged>();
        Mouse(InputKind.ButtonDown, 20, 20);
        Mouse(InputKind.PointerMove, 80, 20);
        item.RaycastTarget = false;
        Mouse(InputKind.PointerMove, 21, 20);
        Mouse(InputKind.ButtonUp, 21, 20);
        Assert.DoesNotContain("item.click", Take());
    }

    /// <summary>As that on a close button, whose sound comes after the window has gone. A press would last until the window opens again.</summary>
    [Theory]
    [InlineData(EventTriggerType.PointerClick, "close.enter close.down close.up close.click close.exit")]
    [InlineData(EventTriggerType.PointerDown, "close.enter close.exit")]
    public void A_click_but_no_press_reaches_the_handlers_of_an_object_that_it_has_hidden(EventTriggerType hides, string calls)
    {
        var button = Box("close", 0, 50).GameObject;
        var trigger = button.AddComponent<EventTrigger>();
        trigger.Entries.Add(new EventTrigger.Entry { Event = hides });
        trigger.Entries[0].Callback.Add(_ => button.SetActive(false));
        button.AddComponent<Pointed>();
        button.AddComponent<Pointed>().Enabled = false;
        Click(20, 20);
        Assert.Equal(calls, Take());
    }

    /// <summary>As a tooltip has to go with a window that a key closes, and comes when it opens under the pointer.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_pointer_leaves_what_is_hidden_and_enters_what_opens_below_it(bool hidesCanvas)
    {
        var cell = Box("cell", 0, 50);
        cell.GameObject.AddComponent<Pointed>();
        var window = hidesCanvas ? Root.GameObject : cell.GameObject;
        Mouse(InputKind.PointerMove, 20, 20);
        foreach (var (isOpen, calls) in new[] { (true, "cell.enter"), (false, "cell.exit"), (true, "cell.enter") })
        {
            window.SetActive(isOpen);
            Frame.Run();
            Frame.Run();
            Assert.Equal(calls, Take());
        }
    }

    [Fact]
    public void A_drag_takes_over_from_a_click_and_drops_on_what_lies_below()
    {
        var list = Box("list", 0, 100);
        list.GameObject.AddComponent<Dragged>();
        Box("cell", 10, 30, list).GameObject.AddComponent<Pointed>();
        Box("target", 200, 50).GameObject.AddComponent<Dragged>();
        Mouse(InputKind.ButtonDown, 20, 20);
        Mouse(InputKind.PointerMove, 25, 20);
        Assert.Equal("cell.enter cell.down list.potential", Take());
        Mouse(InputKind.PointerMove, 38, 20);
        Assert.Equal("list.begin cell.up list.drag", Take());
        Mouse(InputKind.ButtonUp, 210, 20);
        Assert.Equal("cell.exit list.drag target.drop(list) list.end", Take());
    }

    private sealed class PointedByAnyButton : Pointed, IAnyButtonHandler;

    [Fact]
    public void The_right_button_reaches_only_what_listens_to_it()
    {
        var item = Box("item", 0, 100);
        item.GameObject.AddComponent<Pointed>();
        item.GameObject.AddComponent<Dragged>();
        var menu = Box("menu", 100, 100);
        menu.GameObject.AddComponent<PointedByAnyButton>();
        foreach (var x in (int[])[20, 120])
        {
            Mouse(InputKind.PointerMove, x, 20);
            Take();
            Mouse(InputKind.ButtonDown, x, 20, PointerButton.Right);
            Mouse(InputKind.PointerMove, x + 40, 20);
            Mouse(InputKind.ButtonUp, x + 40, 20, PointerButton.Right);
            Assert.Equal(x == 20 ? "" : "menu.down menu.up menu.click", Take());
        }
    }

    /// <summary>As scripts do while a window opens or a scene loads.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void A_drag_whose_end_came_while_the_input_was_off_is_over(bool byFinger, bool isHeld)
    {
        var (press, move, release) = byFinger
            ? (InputKind.TouchDown, InputKind.TouchMove, InputKind.TouchUp)
            : (InputKind.ButtonDown, InputKind.PointerMove, InputKind.ButtonUp);
        Box("list", 0, 100).GameObject.AddComponent<Dragged>();
        Mouse(press, 20, 20);
        Mouse(move, 50, 20);
        var events = EventSystem.Current!;
        events.Enabled = false;
        Mouse(isHeld ? move : release, 50, 20);
        Take();
        events.Enabled = true;
        Mouse(move, 60, 20);
        Assert.Equal(isHeld ? "list.drag" : "list.end", Take());
    }

    [Fact]
    public void Every_handler_on_the_object_is_called_whatever_the_others_do()
    {
        var box = Box("box", 0, 50);
        box.GameObject.AddComponent<Clicked>();
        box.GameObject.AddComponent<Clicked>().Enabled = false;
        box.GameObject.AddComponent<Pointed>();
        Click(10, 10);
        Assert.Equal("box.enter box.down box.up fails box.click", Take());
        Assert.Equal(["InvalidOperationException: broken"], TakeErrors());
    }

    [Fact]
    public void The_topmost_graphic_is_hit_first_unless_it_ignores_raycasts()
    {
        var low = Box("low", 0, 50);
        var high = Box("high", 0, 50);
        var results = new List<RaycastResult>();
        string Hits()
        {
            EventSystem.Current!.RaycastAll(new PointerEventData { Position = new Vector2(10, 10) }, results);
            return string.Join(' ', results.Select(result => result.GameObject!.Name));
        }
        Assert.Equal("high low", Hits());
        var group = high.GameObject.AddComponent<CanvasGroup>();
        group.BlocksRaycasts = false;
        Assert.Equal("low", Hits());
        group.BlocksRaycasts = true;
        var own = low.GameObject.AddComponent<Canvas>();
        (own.OverrideSorting, own.SortingOrder) = (true, 5);
        Assert.Equal("high", Hits());
        var raycaster = low.GameObject.AddComponent<GraphicRaycaster>();
        Assert.Equal("low high", Hits());
        raycaster.Enabled = false;
        Assert.Equal("high", Hits());
        raycaster.Enabled = true;
        low.RaycastTarget = false;
        Assert.Equal("high", Hits());
    }

    [Fact]
    public void A_button_on_a_panel_in_the_world_is_clicked_also_far_from_its_middle()
    {
        var camera = new GameObject("camera").AddComponent<Camera>();
        (camera.TargetTexture, camera.Orthographic, camera.OrthographicSize, camera.Transform.Position) = (Target, true, 100f, new Vector3(160f, 100f, -10f));
        (Root.Mode, Root.WorldCamera) = (CanvasMode.World, camera);
        Frame.Run();
        (Root.RectTransform.SizeDelta, Root.Transform.Position) = (new Vector2(320f, 200f), new Vector3(160f, 100f, 0f));
        Box("panel", 100, 200);
        Box("button", 270, 30).GameObject.AddComponent<Pointed>();
        Click(280, 10);
        Assert.Equal("button.enter button.down button.up button.click", Take());
    }

    [Fact]
    public void Touches_are_tracked_independently()
    {
        Box("left", 0, 50).GameObject.AddComponent<Pointed>();
        Box("right", 100, 50).GameObject.AddComponent<Pointed>();
        void Touch(InputKind kind, int finger, float x) => Input.Feed(new InputEvent(kind) { Finger = finger, Position = new Vector2(x, 10) });
        Touch(InputKind.TouchDown, 1, 10);
        Touch(InputKind.TouchDown, 2, 110);
        Frame.Run();
        Assert.True(EventSystem.Current!.IsPointerOverUi(1));
        Touch(InputKind.TouchUp, 1, 10);
        Touch(InputKind.TouchCancel, 2, 110);
        Frame.Run();
        Assert.Equal("left.enter left.down right.enter right.down left.up left.click left.exit right.up right.exit", Take());
        Frame.Run();
        Assert.False(EventSystem.Current!.IsPointerOverUi(1));
    }

    /// <summary>The wheel that scrolls a log mustn't zoom the game's camera.</summary>
    [Fact]
    public void A_pointer_over_the_immediate_GUI_is_over_the_UI()
    {
        Root.GameObject.AddComponent<Tool>();
        Frame.Run();
        foreach (var x in new[] { 10f, 60f })
        {
            Input.Feed(new InputEvent(InputKind.PointerMove) { Position = new Vector2(x, Screen.Height - 10f) });
            Frame.Run();
            Assert.Equal(x < 50f, EventSystem.Current!.IsPointerOverUi());
        }
    }

    private sealed class Tool : Behaviour
    {
        protected override void OnGui() => Gui.Window(1, new Rect(0f, 0f, 50f, 50f), static _ => { }, "");
    }

    /// <summary>Asks as scripts do, ahead of the UI events: a tap on a button must not also make the hero walk.</summary>
    [CallbackOrder(-100)]
    private sealed class Walker : Behaviour
    {
        protected override void OnFrame()
        {
            if (Input.WentDown(PointerButton.Left))
                Calls.Add($"{EventSystem.Current!.IsPointerOverUi()}");
            foreach (var touch in Input.Touches)
                Calls.Add($"{EventSystem.Current!.IsPointerOverUi(touch.Finger)}");
        }
    }

    [Fact]
    public void A_press_is_known_to_be_over_the_UI_in_the_frame_in_which_it_comes()
    {
        Box("button", 0, 50);
        _ = new GameObject("walker").AddComponent<Walker>();
        foreach (var x in new[] { 20, 200, 20 })
        {
            Mouse(InputKind.ButtonDown, x, 20);
            Mouse(InputKind.ButtonUp, x, 20);
            Mouse(InputKind.TouchDown, x, 20);
            Mouse(InputKind.TouchUp, x, 20);
            Frame.Run();
            Assert.Equal(x == 20 ? "True True True" : "False False False", Take());
        }
    }
}
