using System.Numerics;

namespace Engine.Tests;

public sealed class DropdownTests : UiTest
{
    private readonly Dropdown dropdown;
    private readonly List<int> changes = [];

    // The rows are 20 high, and the list hangs from the dropdown's lower edge at y = 170.
    public DropdownTests()
    {
        AddEvents();
        dropdown = Add<Image>(0, 170, 100, 20).GameObject.AddComponent<Dropdown>();
        dropdown.CaptionText = Add<Text>(0, 0, 100, 20, dropdown);
        var template = Add<Image>(0, 0, 100, 100, dropdown).RectTransform;
        template.Pivot = Vector2.UnitY;
        template.GameObject.SetActive(false);
        template.GameObject.AddComponent<RectMask>();
        var content = Add<RectTransform>(0, 0, 100, 20, template);
        content.AnchorMin = content.AnchorMax = content.Pivot = Vector2.UnitY;
        template.GameObject.AddComponent<ScrollRect>().Content = content;
        var row = Add<Image>(0, 0, 100, 20, content).GameObject.AddComponent<Toggle>();
        (dropdown.Template, dropdown.ItemText) = (template, Add<Text>(0, 0, 100, 20, row));
        dropdown.AddOptions(["low", "medium", "high"]);
        dropdown.ValueChanged.Add(changes.Add);
    }

    [Fact]
    public void A_click_on_a_row_chooses_it_and_one_beside_the_list_only_closes_it()
    {
        var clicks = 0;
        Add<Image>(200, 0, 50, 50).GameObject.AddComponent<Button>().Click.Add(() => clicks++);
        Click(10, 180);
        Assert.Equal(["low", "low", "medium", "high"], dropdown.GetComponentsInChildren<Text>().Select(text => text.Content));
        Click(10, 120);
        Assert.Equal((false, 2, "high"), (dropdown.IsExpanded, dropdown.Value, dropdown.CaptionText!.Content));
        Press(Key.Return);
        Assert.False(dropdown.IsExpanded);

        Click(10, 180);
        Click(210, 10);
        Assert.Equal((false, 0), (dropdown.IsExpanded, clicks));
        Click(210, 10);
        dropdown.Value = 99;
        Assert.Equal(1, clicks);
        Assert.Equal([2], changes);
        dropdown.ClearOptions();
        dropdown.AddOptions(["north", "east", "south"]);
        Assert.Equal((0, "north"), (dropdown.Value, dropdown.CaptionText.Content));
    }

    [Fact]
    public void The_keyboard_opens_walks_a_long_list_and_cancels()
    {
        dropdown.AddOptions(["a", "b", "c", "d", "e"]);
        dropdown.Select();
        Press(Key.Return);
        for (var i = 0; i < 6; i++)
            Press(Key.Down);
        Assert.Equal(40f, dropdown.GetComponentInChildren<ScrollRect>()!.Content!.AnchoredPosition.Y);
        Press(Key.Return);
        Press(Key.Space);
        Press(Key.Up);
        Assert.True(dropdown.IsExpanded);
        Press(Key.Escape);
        Assert.Equal((false, "d", SelectionState.Selected), (dropdown.IsExpanded, dropdown.CaptionText!.Content, dropdown.CurrentState));
        Assert.Equal([6], changes);
    }

    [Fact]
    public void The_keyboard_chooses_options_that_hang_out_of_a_scrolled_page()
    {
        var page = Add<RectMask>(0, 165, 100, 30).GameObject.AddComponent<ScrollRect>();
        page.Content = Add<RectTransform>(0, 0, 100, 30, page);
        dropdown.Transform.SetParent(page.Content);
        EngineObject.DestroyNow(dropdown.Template!.GetComponent<ScrollRect>());
        dropdown.Select();
        foreach (var key in new[] { Key.Return, Key.Down, Key.Return })
            Press(key);
        Assert.Equal([1], changes);
    }

    [Fact]
    public void The_wheel_scrolls_the_page_behind_a_dropdown_only_while_its_list_is_closed()
    {
        var page = Add<Image>(0, 0, 100, 200).GameObject.AddComponent<ScrollRect>();
        page.Content = Add<RectTransform>(0, -200, 100, 400, page);
        dropdown.Transform.SetParent(page.Content);
        Click(10, 180);
        foreach (var (y, expected) in new[] { (140f, -200f), (180f, -160f) })
        {
            Mouse(InputKind.PointerMove, 10, y);
            Input.Feed(new InputEvent(InputKind.Wheel) { Wheel = -Vector2.UnitY });
            Frame.Run();
            Assert.Equal(expected, page.Content.AnchoredPosition.Y);
            dropdown.Hide();
        }
    }

    [Fact]
    public void A_list_without_space_below_opens_upwards_and_goes_with_its_dropdown()
    {
        dropdown.RectTransform.AnchoredPosition = Vector2.Zero;
        Click(10, 10);
        Click(10, 50);
        Assert.Equal(1, dropdown.Value);
        Click(10, 10);
        EngineObject.Destroy(dropdown.GameObject);
        Frame.Run();
        Frame.Run();
        Assert.Equal(0, Root.Transform.ChildCount);
    }
}
