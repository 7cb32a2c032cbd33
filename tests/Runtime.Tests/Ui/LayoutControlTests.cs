using System.Numerics;

namespace Runtime.Tests.Ui;

public sealed class LayoutControlTests : UiRuntimeTest
{
    [Theory]
    [InlineData(Accordion.Transition.Instant)]
    [InlineData(Accordion.Transition.Tween)]
    public void An_accordion_section_opens_to_its_full_height_every_time(Accordion.Transition transition)
    {
        var (view, header, section) = AddAccordion(transition);
        foreach (var isOpen in (bool[])[true, false, true])
        {
            header.IsOn = isOpen;
            RunSeconds(0.15f);
            var isUnderWay = section.GameObject.ActiveSelf && section.RectTransform.Rect.Height is > 0f and < 50f;
            Assert.Equal(transition == Accordion.Transition.Tween, isUnderWay);
            RunSeconds(0.6f);
            Assert.Equal((isOpen, isOpen ? 130f : 80f), (section.GameObject.ActiveSelf, view.Content!.Rect.Height));
        }
        if (transition == Accordion.Transition.Tween)
            Assert.Equal(0f, view.VerticalNormalizedPosition, 0.01f);
    }

    [Fact]
    public void A_section_that_opens_within_one_frame_is_scrolled_into_view()
    {
        var (view, header, _) = AddAccordion(Accordion.Transition.Tween);
        view.GetComponentInChildren<Accordion>()!.TransitionDuration = 0.001f;
        RunSeconds(0.6f);
        header.IsOn = true;
        RunSeconds(0.6f);
        Assert.Equal(30f, view.Content!.AnchoredPosition.Y, 0.01f);
    }

    [Fact]
    public void A_section_that_is_open_from_the_start_is_as_high_as_its_text()
    {
        var (view, header, section) = AddAccordion(Accordion.Transition.Tween, isOpen: true);
        var list = header.Transform.Parent!.GetComponent<VerticalLayoutGroup>()!;
        list.ControlChildWidth = true;
        var text = Ui.Add<Text>(0, 0, 1, 1, section);
        section.GetComponent<VerticalLayoutGroup>()!.ControlChildWidth = true;
        text.Content = "a b c d e f";
        RunSeconds(1f);
        Assert.Equal(60f + text.PreferredHeight, section.RectTransform.Rect.Height);
    }

    [Fact]
    public void A_radial_layout_spreads_its_children_anticlockwise()
    {
        var ring = Ui.Add<RadialLayoutGroup>(0, 0, 30, 30);
        (ring.distance, ring.maxAngle, ring.startAngle) = (100f, 360f, 90f);
        Vector2[] places = [new(0, 100), new(-100, 0), new(0, -100), new(100, 0)];
        var children = places.Select(place => (place, Rect: Ui.Add<RectTransform>(0, 0, 5, 5, ring))).ToArray();
        CanvasPass.Run();
        Assert.All(children, child => UiMeshes.AssertNear(child.place, child.Rect.LocalPosition.AsVector2()));
    }

    [Fact]
    public void A_dropdown_reports_its_list_before_it_switches_its_objects()
    {
        var dropdown = Ui.Add<DropdownEx>(0, 100, 50, 20);
        dropdown.Template = Ui.Add<RectTransform>(0, 0, 50, 20, dropdown);
        Ui.Add<Toggle>(0, 0, 50, 20, dropdown.Template);
        var arrow = new GameObject("arrow");
        dropdown.inactiveGameObject = [arrow];
        var heard = new List<(bool IsOpen, bool HasArrow)>();
        dropdown.AddListChangeListener(isOpen => heard.Add((isOpen, arrow.ActiveSelf)));
        dropdown.Show();
        dropdown.ListShowStatus = true;
        dropdown.Hide();
        Assert.Equal([(true, true), (false, false)], heard);
    }

    [Theory]
    [InlineData("abcdefghij", "abcdefghi")]
    [InlineData("一二三四五六七", "一二三四五六")]
    [InlineData("一二三四五😀", "一二三四五")]
    [InlineData("一二三四😀", "一二三四😀")]
    [InlineData("一二👨‍👩‍👧", "一二")]
    public void Input_is_trimmed_to_its_weighted_length(string typed, string kept)
    {
        var field = Ui.Add<InputField>(0, 0, 100, 20);
        Attach<TextInputLimitChar>(field);
        field.Content = typed;
        field.EndEdit.Invoke(typed);
        Assert.Equal(kept, field.Content);
    }

    [Theory]
    [InlineData("OnValueChange")]
    [InlineData("OnEditEnd")]
    public void The_events_of_a_field_in_a_prefab_call_its_length_limit_and_show_what_is_left(string member)
    {
        var field = Ui.Add<InputField>(0, 0, 100, 20);
        var preview = Ui.Add<EmojiTextSpace.EmojiText>(0, 20, 100, 20);
        var limit = Attach<TextInputLimitChar>(field);
        field.ValueChanged.Stored = [new StoredCall { Target = preview, Member = "Content" }, new StoredCall { Target = limit, Member = member }];
        field.Content = "0123456789";
        Assert.Equal(("012345678", "012345678"), (field.Content, preview.Content));
    }

    [Fact]
    public void Everybody_who_hears_of_the_end_of_editing_gets_the_trimmed_text()
    {
        Ui.AddEvents();
        var field = Ui.Add<InputField>(0, 0, 100, 20);
        var heard = new List<string>();
        field.EndEdit.Add(heard.Add);
        Attach<TextInputLimitChar>(field);
        field.Activate();
        field.Content = "abcdefghijkl";
        UiScreen.Press(Key.Return);
        Assert.Equal(["abcdefghi"], heard);
    }

    private LayoutElement AddRow(Component parent, float height)
    {
        var row = Ui.Add<LayoutElement>(0, 0, 100, 1, parent);
        row.PreferredHeight = height;
        return row;
    }

    /// <summary>A view of 100 units with rows of 80, and a closed section of 50.</summary>
    private (ScrollRect View, AccordionElement Header, LayoutElement Section) AddAccordion(Accordion.Transition transition, bool isOpen = false)
    {
        var view = Attach<ScrollRect>(AddInactive(100, 100));
        var list = Ui.Add<VerticalLayoutGroup>(0, 0, 100, 100, view);
        (list.ControlChildHeight, list.ExpandChildHeight, view.Content) = (true, false, list.RectTransform);
        list.RectTransform.AnchorMin = list.RectTransform.AnchorMax = list.RectTransform.Pivot = Vector2.UnitY;
        Attach<ContentSizeFitter>(list).VerticalFit = SizeFit.Preferred;
        Attach<Accordion>(list).TransitionType = transition;
        AddRow(list, 60f);
        var header = Attach<AccordionElement>(AddRow(list, 20f));
        var section = header.content = AddRow(list, -1f);
        var rows = Attach<VerticalLayoutGroup>(section);
        (rows.ControlChildHeight, rows.ExpandChildHeight, rows.Spacing) = (true, false, 10f);
        AddRow(rows, 20f);
        AddRow(rows, 20f);
        header.IsOn = isOpen;
        view.GameObject.SetActive(true);
        return (view, header, section);
    }
}
