using System.Numerics;

namespace Engine.Tests;

public sealed class NavigationTests : UiTest
{
    private readonly EventSystem events;
    private string clicks = "";

    public NavigationTests() => events = AddEvents();

    private string? Focused => events.Selected.OrNull()?.Name;

    private Button AddButton(string name, float x, float y, Component? parent = null)
    {
        var button = Add<Image>(x, y, 40, 30, parent).GameObject.AddComponent<Button>();
        button.Name = name;
        button.Click.Add(() => clicks += name);
        return button;
    }

    [Fact]
    public void Keys_are_the_uis_while_a_text_field_of_the_immediate_gui_is_edited()
    {
        var input = TextInput.Begin();
        Assert.True(events.HasKeyboardFocus);
        input.End();
        Assert.False(events.HasKeyboardFocus);
    }

    [Fact]
    public void A_clicked_button_leaves_Enter_Space_and_the_arrow_keys_to_the_game()
    {
        var first = AddButton("a", 0, 0);
        AddButton("b", 100, 0);
        Click(10, 10);
        Press(Key.Return);
        Press(Key.Right);
        Press(Key.Space);
        Assert.Equal(("a", "a", SelectionState.Highlighted), (clicks, Focused, first.CurrentState));

        Press(Key.Tab);
        Press(Key.Space);
        Assert.Equal("ab", clicks);
        Press(Key.Escape);
        Press(Key.Space);
        first.Select();
        Assert.Equal(("ab", SelectionState.Selected), (clicks, first.CurrentState));
        Click(10, 10);
        Press(Key.Return);
        Assert.Equal("aba", clicks);
        first.GameObject.SetActive(false);
        Frame.Run();
        Assert.Null(EventSystem.Current!.Selected);
    }

    /// <summary>Runs ahead of the UI events, as scripts do.</summary>
    [CallbackOrder(-100)]
    private sealed class MenuKey : Behaviour
    {
        public Button First = null!;

        protected override void OnFrame()
        {
            if (Input.Events.Length == 0 || First.GameObject.ActiveSelf)
                return;
            First.GameObject.SetActive(true);
            First.Select();
        }
    }

    [Theory]
    [InlineData(Key.Escape)]
    [InlineData(Key.Return)]
    [InlineData(Key.Down)]
    [InlineData(Key.Tab)]
    public void The_key_with_which_a_script_opens_a_menu_does_nothing_in_it(Key key)
    {
        new GameObject("script").AddComponent<MenuKey>().First = AddButton("a", 0, 100);
        AddButton("b", 0, 0);
        GameObject.Find("a")!.SetActive(false);
        Press(key);
        Assert.Equal(("a", true, ""), (Focused, events.HasKeyboardFocus, clicks));
        Press(Key.Down);
        Press(Key.Return);
        Assert.Equal("b", clicks);
    }

    [Fact]
    public void Keys_move_the_focus_past_controls_that_are_disabled_or_covered()
    {
        var first = AddButton("a", 0, 0);
        AddButton("disabled", 50, 0).Interactable = false;
        AddButton("b", 100, 0);
        AddButton("covered", 100, 60);
        Add<Image>(90, 50, 60, 50);
        var last = AddButton("c", 100, 150);
        first.Select();
        (Key[] Keys, string Focus)[] steps =
        [
            ([Key.Left], "a"), ([Key.Right], "b"), ([Key.Up], "c"), ([Key.Tab], "a"), ([Key.Tab], "b"), ([Key.Tab], "c"), ([Key.LeftShift, Key.Tab], "b"),
        ];
        foreach (var (keys, focus) in steps)
        {
            Press(keys);
            Assert.Equal(focus, Focused);
        }
        last.Navigation = new Navigation { Mode = NavigationMode.Explicit, Right = first };
        Assert.Equal((first, null), (last.FindSelectable(MoveDirection.Right), last.FindSelectable(MoveDirection.Down)));
    }

    [Fact]
    public void Below_a_dialog_keys_do_nothing_but_lead_into_it()
    {
        var slider = Add<Image>(0, 50, 100, 20).GameObject.AddComponent<Slider>();
        var box = AddButton("box", 0, 0);
        // With nothing to click in its middle, like a toggle.
        box.RectTransform.SizeDelta = new Vector2(100f, 30f);
        box.GetComponent<Image>()!.RaycastTarget = false;
        Add<Image>(0, 0, 20, 20, box);
        foreach (var control in new Selectable[] { box, AddButton("buy", 200, 0), slider })
        {
            var dialog = Add<Image>(0, 0, 320, 200);
            AddButton("no", 250, 150, dialog);
            control.Select();
            Frame.Run();
            Press(Key.Return);
            Assert.Equal(("", true), (clicks, events.HasKeyboardFocus));
            Press(Key.Up);
            Press(Key.Right);
            Assert.Equal(("no", 0f), (Focused, slider.Value));
            Press(Key.Space);
            Assert.Equal("no", clicks);
            EngineObject.DestroyNow(dialog.GameObject);
            control.Select();
            Frame.Run();
            Press(Key.Return);
            Assert.Equal(control == slider ? "no" : $"no{control.Name}", clicks);
            clicks = "";
        }
    }

    /// <summary>What lies over a button, such as the invisible image that holds up the player while a server answers.</summary>
    [Theory]
    [InlineData("nothing", true)]
    [InlineData("image", false)]
    [InlineData("invisible image", false)]
    [InlineData("faded image", false)]
    [InlineData("label", false)]
    [InlineData("image that ignores the pointer", true)]
    [InlineData("label of its own", true)]
    public void A_key_presses_only_what_a_click_would(string cover, bool isPressed)
    {
        var button = AddButton("a", 0, 0);
        if (cover.Contains("label", StringComparison.Ordinal))
            Add<Text>(0, 0, 40, 30, cover == "label" ? null : button).Content = "a";
        else if (cover != "nothing")
        {
            var image = Add<Image>(0, 0, 320, 200);
            image.RaycastTarget = cover != "image that ignores the pointer";
            image.Color = Color.White with { A = cover == "invisible image" ? 0f : 1f };
            image.GameObject.AddComponent<CanvasGroup>().Alpha = cover == "faded image" ? 0f : 1f;
        }
        Click(20, 15);
        Assert.Equal(isPressed ? "a" : "", clicks);
        button.Select();
        Frame.Run();
        Press(Key.Return);
        Assert.Equal(isPressed ? "aa" : "", clicks);
    }

    /// <summary>The ways in which windows close and open.</summary>
    [Theory]
    [InlineData("destroyed")]
    [InlineData("inactive")]
    [InlineData("faded out")]
    [InlineData("shrunk to nothing")]
    [InlineData("parked")]
    [InlineData("on a canvas that is off")]
    public void What_nobody_sees_has_no_focus(string state)
    {
        AddButton("hud", 0, 0);
        var window = Add<Canvas>(100, 0, 100, 100);
        window.GameObject.AddComponent<GraphicRaycaster>();
        var list = Add<RectMask>(0, 0, 100, 100, window).GameObject.AddComponent<ScrollRect>();
        list.Content = Add<RectTransform>(0, 0, 100, 900, list);
        var close = AddButton("close", 0, 0, list.Content);
        void Show(bool isShown)
        {
            window.GameObject.SetActive(isShown || state != "inactive");
            window.GameObject.GetOrAddComponent<CanvasGroup>().Alpha = isShown || state != "faded out" ? 1f : 0f;
            window.Transform.LocalScale = isShown || state != "shrunk to nothing" ? Vector3.One : Vector3.Zero;
            window.RectTransform.AnchoredPosition = new Vector2(isShown || state != "parked" ? 100f : 5000f, 0f);
            Root.Enabled = isShown || state != "on a canvas that is off";
            if (!isShown && state == "destroyed")
                EngineObject.DestroyNow(window.GameObject);
        }
        close.Select();
        Frame.Run();
        Assert.True(events.HasKeyboardFocus);
        Show(false);
        Frame.Run();
        Assert.False(events.HasKeyboardFocus);
        Press(Key.Return);
        Press(Key.Right);
        Assert.Equal("", clicks);
        if (state == "destroyed")
            return;
        // As a script does that opens a window with a fade.
        close.Select();
        Show(true);
        Frame.Run();
        Press(Key.Return);
        Assert.Equal(("close", SelectionState.Selected), (clicks, close.CurrentState));
        Show(false);
        events.Select(null);
        Press(Key.Tab);
        Press(Key.Tab);
        Assert.Equal(state == "on a canvas that is off" ? null : "hud", Focused);
    }

    [Fact]
    public void Arrow_keys_move_a_slider_only_while_it_has_the_keyboard_focus()
    {
        var slider = Add<Image>(0, 0, 100, 20).GameObject.AddComponent<Slider>();
        Click(10, 10);
        Press(Key.Right);
        Assert.Equal(0f, slider.Value);
        slider.Select();
        Press(Key.Right);
        Assert.Equal(0.1f, slider.Value);
    }

    [Fact]
    public void Tab_leaves_a_text_field_and_after_Enter_the_keys_belong_to_the_game()
    {
        var fields = new[] { 0, 50 }.Select(y => Add<Image>(0, y, 100, 30).GameObject.AddComponent<InputField>()).ToArray();
        Click(10, 10);
        Press(Key.Tab);
        Assert.Equal((false, true), (fields[0].IsFocused, fields[1].IsFocused));
        Press(Key.Return);
        Press(Key.Space);
        Press(Key.Down);
        Assert.False(fields[0].IsFocused || fields[1].IsFocused);
        Click(10, 60);
        Assert.True(fields[1].IsFocused);
        Press(Key.Escape);
        fields[1].Select();
        Press(Key.Return);
        Assert.True(fields[1].IsFocused);
    }

    [Fact]
    public void The_focused_control_is_scrolled_into_view()
    {
        var view = Add<RectMask>(0, 0, 100, 50).GameObject.AddComponent<ScrollRect>();
        view.Content = Add<RectTransform>(0, 0, 100, 300, view);
        var low = AddButton("low", 0, 0, view.Content);
        low.Select();
        AddButton("high", 0, 200, view.Content);
        foreach (var mode in new[] { NavigationMode.None, NavigationMode.Horizontal })
        {
            low.Navigation = new Navigation { Mode = mode };
            Press(Key.Up);
            Assert.Equal(("low", 0f), (Focused, view.Content.AnchoredPosition.Y));
        }
        low.Navigation = new Navigation();
        Press(Key.Up);
        Assert.Equal(("high", -180f), (Focused, view.Content.AnchoredPosition.Y));
    }

    private sealed class Cells(RecyclingCell prefab, float length) : IRecyclingListSource
    {
        public int GetNumberOfCells(RecyclingList list) => 20;

        public float GetCellViewSize(RecyclingList list, int dataIndex) => length;

        public RecyclingCell GetCellView(RecyclingList list, int dataIndex, int cellIndex)
        {
            var cell = list.GetCellView(prefab);
            cell.Name = $"{dataIndex}";
            return cell;
        }
    }

    /// <summary>The list only makes the cells that are visible.</summary>
    [Theory]
    [InlineData(30f, 0f)]
    [InlineData(20f, 30f)]
    [InlineData(70f, 5f)]
    public void Arrow_keys_go_through_all_cells_of_a_list_before_they_leave_it(float length, float spacing)
    {
        AddButton("above", 0, 125);
        AddButton("below", 0, 0);
        var list = Add<RectMask>(0, 35, 100, 85).GameObject.AddComponent<RecyclingList>();
        var cell = AddButton("cell", 0, 0).GameObject.AddComponent<RecyclingCell>();
        var second = AddButton("second", 0, 0, cell).RectTransform;
        // A little higher than the first.
        second.AnchorMin = second.AnchorMax = second.Pivot = new Vector2(0f, 0.5f);
        second.AnchoredPosition = new Vector2(60f, 3f);
        cell.GameObject.SetActive(false);
        (list.Spacing, list.Source) = (spacing, new Cells(cell, length));
        Frame.Run();
        GameObject.Find("0")!.GetComponent<Button>()!.Select();
        foreach (var (key, path) in new[] { (Key.Down, Enumerable.Range(1, 19).Select(static i => $"{i}").Append("below")), (Key.Up, Enumerable.Range(0, 20).Reverse().Select(static i => $"{i}").Append("above")) })
        {
            foreach (var next in path)
            {
                Press(key);
                for (var frame = 0; frame < 3; frame++)
                    Frame.Run();
                Assert.Equal(next, Focused);
            }
        }
    }

    [Fact]
    public void An_arrow_key_that_is_held_loses_no_cell()
    {
        var list = Add<RectMask>(0, 0, 100, 85).GameObject.AddComponent<RecyclingList>();
        var cell = AddButton("cell", 0, 0).GameObject.AddComponent<RecyclingCell>();
        cell.GameObject.SetActive(false);
        (list.Spacing, list.Source) = (15f, new Cells(cell, 30f));
        Frame.Run();
        GameObject.Find("0")!.GetComponent<Button>()!.Select();
        foreach (var (key, last) in new[] { (Key.Down, "15"), (Key.Up, "0") })
        {
            for (var i = 0; i < 15; i++)
                Press(key);
            for (var frame = 0; frame < 6; frame++)
                Frame.Run();
            Assert.Equal(last, Focused);
        }
    }

    [Fact]
    public void Arrow_keys_go_through_all_cells_of_a_row()
    {
        var list = Add<RectMask>(0, 0, 100, 40).GameObject.AddComponent<RecyclingList>();
        var cell = AddButton("cell", 0, 0).GameObject.AddComponent<RecyclingCell>();
        cell.GameObject.SetActive(false);
        (list.Direction, list.Source) = (ScrollAxis.Horizontal, new Cells(cell, 40f));
        Frame.Run();
        GameObject.Find("0")!.GetComponent<Button>()!.Select();
        foreach (var (key, path) in new[] { (Key.Right, Enumerable.Range(1, 19)), (Key.Left, Enumerable.Range(0, 19).Reverse()) })
        {
            foreach (var next in path)
            {
                Press(key);
                for (var frame = 0; frame < 3; frame++)
                    Frame.Run();
                Assert.Equal($"{next}", Focused);
            }
        }
    }
}
