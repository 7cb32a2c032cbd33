using System.Numerics;

namespace Runtime.Tests.Ui;

public sealed class PointerComponentTests : UiRuntimeTest
{
    private int clicks;

    private Button AddButton()
    {
        var button = Attach<Button>(Ui.Add<Image>(0, 0, 100, 100));
        button.Click.Add(() => clicks++);
        return button;
    }

    [Theory]
    [InlineData(typeof(PassPointerClickEvent), 1)]
    [InlineData(typeof(PenetratEvent), 1)]
    [InlineData(typeof(PassPointerDownEvent), 0)]
    public void A_tap_that_is_passed_through_presses_the_button_beneath_once_and_so_does_a_key(Type passer, int expected)
    {
        var button = AddButton();
        Ui.Add<Image>(0, 0, 200, 200).GameObject.AddComponent(passer);
        UiScreen.Click(10, 10);
        UiScreen.Click(150, 150);
        Assert.Equal(expected, clicks);
        button.Select();
        Frame.Run();
        UiScreen.Press(Key.Return);
        Assert.Equal(2 * expected, clicks);
    }

    [Fact]
    public void Presses_and_releases_are_passed_to_the_object_beneath_and_no_further()
    {
        var events = "";
        Attach<EventTriggerListener>(Ui.Add<Image>(0, 0, 100, 100)).PointerDownEvent += _ => events += "bottom ";
        var middle = Attach<EventTriggerListener>(Ui.Add<Image>(0, 0, 100, 100));
        middle.PointerDownEvent += _ => events += "down ";
        middle.PointerUpEvent += _ => events += "up";
        Attach<PassPointerUpEvent>(Attach<PassPointerDownEvent>(Ui.Add<Image>(0, 0, 100, 100)));
        UiScreen.Click(10, 10);
        Assert.Equal("down up", events);
    }

    [Fact]
    public void A_toggle_reports_clicks_that_do_not_switch_it_until_its_listeners_are_removed()
    {
        var toggle = Attach<Toggle>(Ui.Add<Image>(0, 0, 100, 100));
        toggle.Interactable = false;
        Attach<ToggleClickHandler>(toggle).AddClickListener(_ => clicks++);
        UiScreen.Click(10, 10);
        toggle.RemoveListeners();
        UiScreen.Click(10, 10);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void A_passed_drag_stays_with_its_scroll_view_when_the_pointer_leaves_it()
    {
        var view = Attach<ScrollRect>(Ui.Add<Image>(0, 0, 100, 100));
        (view.Content, view.Movement) = (Ui.Add<RectTransform>(0, 0, 100, 100, view), ScrollMovement.Elastic);
        Attach<PassDragEvent>(Ui.Add<Image>(0, 0, 50, 50));
        UiScreen.Drag(new Vector2(10, 10), new Vector2(10, 190));
        Assert.True(view.Content.AnchoredPosition.Y > 30f);
        RunSeconds(2f);
        Assert.Equal(0f, view.Content.AnchoredPosition.Y, 0.1f);
    }

    [Theory]
    [InlineData("list", 90, 0)]
    [InlineData("list", 12, 1)]
    [InlineData("disabled list", 90, 1)]
    [InlineData("image", 90, 1)]
    public void Who_scrolls_a_list_by_a_button_does_not_press_it(string beneath, float to, int expected)
    {
        var image = Ui.Add<Image>(0, 0, 100, 100);
        if (beneath != "image")
        {
            var list = Attach<ScrollRect>(image);
            (list.Content, list.Enabled) = (Ui.Add<RectTransform>(0, 0, 100, 100), beneath == "list");
        }
        Attach<PassDragEvent>(AddButton());
        UiScreen.Drag(new Vector2(10, 10), new Vector2(10, to));
        Assert.Equal(expected, clicks);
    }

    [Fact]
    public void Blockers_draw_nothing_and_block_their_rectangle_or_polygon()
    {
        AddButton();
        Ui.Add<UIBlock>(90, 90, 10, 10);
        Attach<PolygonCollider2D>(Ui.Add<UIBlockPolygon>(20, 20, 60, 60)).Points = [Vector2.Zero, new(60, 0), new(0, 60)];
        UiScreen.Click(95, 95);
        UiScreen.Click(30, 30);
        Assert.Equal(0, clicks);
        UiScreen.Click(70, 70);
        Assert.Equal((1, 1), (clicks, Ui.Root.BatchCount));
    }

    [Fact]
    public void A_trigger_reports_each_entry_of_another_collider_once()
    {
        var trigger = Ui.Add<BoxCollider2D>(0, 0, 1, 1);
        (trigger.IsTrigger, trigger.Size) = (true, new Vector2(100, 4));
        var entries = new List<GameObject>();
        Attach<ListenTrigger>(trigger).triggerenter = entries.Add;
        var other = Ui.Add<BoxCollider2D>(0, 0, 1, 1);
        other.Size = new Vector2(4, 100);
        foreach (var x in new[] { 200, 30, 20, 200, 0 })
        {
            other.Transform.Position = new Vector3(x, 0, 0);
            RunSeconds(0.05f);
        }
        Assert.Equal([other.GameObject, other.GameObject], entries);
    }

    [Fact]
    public void A_listener_replaces_the_configured_entries_only_for_the_events_it_forwards()
    {
        var listener = Attach<EventTriggerListener>(Ui.Add<Image>(0, 0, 50, 50));
        var calls = "";
        foreach (var kind in new[] { EventTriggerType.PointerClick, EventTriggerType.InitializePotentialDrag })
        {
            listener.Entries.Add(new EventTrigger.Entry { Event = kind });
            listener.Entries[^1].Callback.Add(_ => calls += $"{kind} ");
        }
        listener.PointerClickEvent += _ => calls += "click";
        UiScreen.Click(10, 10);
        Assert.Equal("InitializePotentialDrag click", calls);
    }

    /// <summary>The lower object passes the click to itself, and no further. A hit on its label is its own click, which comes once.</summary>
    [Theory]
    [InlineData(true, 2)]
    [InlineData(false, 1)]
    public void A_click_that_is_passed_twice_reaches_the_lower_object_twice(bool isCovered, int expected)
    {
        var lower = Attach<EventTriggerListener>(Ui.Add<Image>(0, 0, 100, 100));
        Attach<PassPointerClickEvent>(lower);
        lower.PointerClickEvent += _ => clicks++;
        if (isCovered)
            Attach<PassPointerClickEvent>(Ui.Add<Image>(0, 0, 100, 100));
        else
            Ui.Add<Text>(0, 0, 100, 100, lower);
        UiScreen.Click(10, 10);
        Assert.Equal(expected, clicks);
    }

    [Fact]
    public void A_tap_on_a_popup_in_an_overlay_does_not_press_what_it_hides()
    {
        AddButton();
        var overlay = Ui.Add<Image>(0, 0, 100, 100);
        Attach<PassPointerClickEvent>(overlay);
        Ui.Add<Image>(20, 20, 50, 50, overlay);
        UiScreen.Click(10, 10);
        UiScreen.Click(30, 30);
        Assert.Equal(1, clicks);
    }
}
