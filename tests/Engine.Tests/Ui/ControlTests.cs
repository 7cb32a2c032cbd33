using System.Numerics;

namespace Engine.Tests;

public sealed class ControlTests : UiTest
{
    private static void Type(string text)
    {
        Input.Feed(new InputEvent(InputKind.Text) { Text = text });
        Frame.Run();
    }

    [Fact]
    public void A_button_fires_while_it_and_its_groups_are_interactable()
    {
        AddEvents();
        var button = Add<Image>(0, 0, 50, 50).GameObject.AddComponent<Button>();
        var clicks = 0;
        button.Click.Add(() => clicks++);
        Click(10, 10);
        button.Select();
        Press(Key.Return);
        Assert.Equal(2, clicks);
        var group = button.GameObject.AddComponent<CanvasGroup>();
        group.Interactable = false;
        Assert.Equal(SelectionState.Disabled, button.CurrentState);
        Click(10, 10);
        group.Enabled = false;
        Assert.True(button.IsInteractable);
        (group.Enabled, group.Interactable) = (true, true);
        button.Interactable = false;
        Click(10, 10);
        Assert.Equal(2, clicks);
        button.Interactable = true;
        button.Click.RemoveAll();
        Click(10, 10);
        Assert.Equal(2, clicks);
    }

    [Fact]
    public void A_fade_ends_when_its_graphic_is_hidden_but_not_with_the_tweens_of_scripts()
    {
        var (shown, hidden) = (Add<Image>(0, 0, 50, 50), Add<Image>(0, 0, 50, 50));
        shown.FadeAlpha(0f, 0.1f);
        hidden.FadeAlpha(0f, 10f);
        Tweens.StopAll();
        hidden.GameObject.SetActive(false);
        for (var frame = 0; frame < 10; frame++)
            Frame.Run();
        Assert.Equal((0f, 0f), (shown.CanvasItem.Tint.A, hidden.CanvasItem.Tint.A));
    }

    [Fact]
    public void Listeners_can_be_removed_during_an_invocation()
    {
        var calls = "";
        var happened = new WidgetEvent<int>();
        void Second(int value) => calls += $"b{value}";
        void First(int value)
        {
            calls += $"a{value}";
            happened.Remove(Second);
            happened.Remove(First);
        }
        happened.Add(First);
        happened.Add(Second);
        happened.Add(value => calls += $"c{value}");
        happened.Invoke(1);
        happened.Invoke(2);
        Assert.Equal("a1c1c2", calls);
    }

    [Fact]
    public void Persistent_calls_survive_RemoveAll()
    {
        var toggle = Add<Toggle>(0, 0, 50, 50);
        var text = Add<Text>(0, 0, 50, 50);
        toggle.ValueChanged.Stored =
        [
            new StoredCall { Target = text, Member = "Content", Argument = "on" },
            new StoredCall { Target = text, Member = "RaycastTarget" },
            new StoredCall { Target = text, Member = "Nonsense" },
        ];
        text.RaycastTarget = false;
        toggle.ValueChanged.RemoveAll();
        toggle.IsOn = true;
        Assert.Equal(("on", true), (text.Content, text.RaycastTarget));
        Assert.Contains("Nonsense", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void Values_written_before_the_first_activation_stay()
    {
        var panel = Add<Image>(0, 0, 200, 200);
        panel.GameObject.SetActive(false);
        var slider = Add<Slider>(0, 0, 100, 10, panel);
        slider.FillRect = Add<Image>(0, 0, 10, 10, slider).RectTransform;
        var toggle = Add<Toggle>(0, 50, 10, 10, panel);
        toggle.Graphic = Add<Image>(0, 0, 10, 10, toggle);
        var text = Add<Text>(0, 100, 100, 30, panel);
        var values = new List<float>();
        slider.ValueChanged.Add(values.Add);
        slider.Value = 0.25f;
        toggle.IsOn = true;
        text.Content = "early";
        panel.GameObject.SetActive(true);
        Draw(Color.Black);
        Assert.Equal([0.25f], values);
        Assert.Equal(25f, slider.FillRect.Rect.Width - 10f);
        Assert.Equal(1f, toggle.Graphic.CanvasItem.Tint.A);
        Assert.Equal(5, text.Generator.VisibleCharacterCount);
    }

    [Fact]
    public void A_group_switches_the_others_off_within_the_same_call()
    {
        AddEvents();
        var group = Add<ToggleGroup>(0, 0, 10, 10);
        var toggles = new[] { 0, 50, 100 }.Select(x => Add<Image>(x, 0, 40, 40).GameObject.AddComponent<Toggle>()).ToArray();
        var calls = "";
        for (var i = 0; i < 3; i++)
        {
            var name = i;
            toggles[i].Group = group;
            toggles[i].ValueChanged.Add(on => calls += $"{name}{(on ? '+' : '-')}");
        }
        toggles[0].IsOn = true;
        Click(60, 10);
        Assert.Equal("0+0-1+", calls);
        Click(60, 10);
        Assert.True(toggles[1].IsOn && group.AnyTogglesOn());
        group.AllowSwitchOff = true;
        Click(60, 10);
        Assert.False(group.AnyTogglesOn());

        (toggles[0].Group = Add<ToggleGroup>(0, 0, 10, 10)).AllowSwitchOff = true;
        foreach (var toggle in toggles)
            toggle.IsOn = true;
        Assert.Equal([true, false, true], toggles.Select(toggle => toggle.IsOn));
    }

    [Fact]
    public void A_slider_follows_the_pointer_in_its_direction()
    {
        AddEvents();
        var slider = Add<Image>(0, 0, 100, 20).GameObject.AddComponent<Slider>();
        slider.HandleRect = Add<Image>(0, 0, 10, 10, slider).RectTransform;
        (slider.MaxValue, slider.WholeNumbers, slider.Direction) = (10, true, SliderDirection.RightToLeft);
        Mouse(InputKind.ButtonDown, 30, 10);
        Assert.Equal(7f, slider.Value);
        Mouse(InputKind.PointerMove, 32, 10);
        Mouse(InputKind.PointerMove, 500, 10);
        Assert.Equal(0f, slider.Value);
        slider.Value = 99;
        Assert.Equal(10f, slider.Value);

        Mouse(InputKind.ButtonUp, 500, 10);
        (slider.Direction, slider.Value) = (SliderDirection.TopToBottom, 0f);
        Click(50, 4);
        Assert.Equal(8f, slider.Value);
        slider.Select();
        Press(Key.Down);
        Assert.Equal(9f, slider.Value);

        // The handle is taken off its middle, and the next click on the track isn't.
        (slider.Direction, slider.Value) = (SliderDirection.LeftToRight, 2f);
        Click(29, 10);
        Click(77, 10);
        Assert.Equal(8f, slider.Value);
    }

    [Fact]
    public void A_button_that_closed_its_window_looks_untouched_when_that_opens_again()
    {
        AddEvents();
        var button = Add<Image>(0, 0, 50, 50).GameObject.AddComponent<Button>();
        button.Click.Add(() => button.GameObject.SetActive(false));
        Click(10, 10);
        Mouse(InputKind.PointerMove, 200, 100);
        button.GameObject.SetActive(true);
        Frame.Run();
        Assert.Equal(SelectionState.Normal, button.CurrentState);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void A_toggle_switched_on_while_its_group_is_inactive_stays_on(int chosen)
    {
        var group = Add<ToggleGroup>(0, 0, 100, 100);
        var toggles = Enumerable.Range(0, 3).Select(_ => Add<Toggle>(0, 0, 10, 10, group)).ToArray();
        foreach (var toggle in toggles)
            toggle.Group = group;
        toggles[1].IsOn = true;
        group.GameObject.SetActive(false);
        toggles[chosen].IsOn = true;
        group.GameObject.SetActive(true);
        Assert.Equal([toggles[chosen]], toggles.Where(toggle => toggle.IsOn));
    }

    [Fact]
    public void A_scroll_view_reports_a_movement_in_the_frame_that_enables_it()
    {
        var view = Add<ScrollRect>(0, 0, 100, 100);
        view.Content = Add<RectTransform>(0, 0, 100, 300, view);
        var heard = new List<float>();
        view.ValueChanged.Add(position => heard.Add(position.Y));
        view.VerticalNormalizedPosition = 1f;
        Frame.Run();
        view.Velocity = new Vector2(0f, 500f);
        view.Enabled = false;
        view.Enabled = true;
        Frame.Run();
        Assert.Equal([1f], heard);
    }

    [Theory]
    [InlineData(0f, -1f, -40f)]
    [InlineData(0.02f, -1f, -40f)]
    [InlineData(1f, -0.02f, -40f)]
    public void The_wheel_scrolls_a_row_by_the_axis_that_it_turns_most(float x, float y, float expected)
    {
        AddEvents();
        var view = Add<Image>(0, 0, 100, 100).GameObject.AddComponent<ScrollRect>();
        view.Content = Add<Image>(0, 0, 300, 100, view).RectTransform;
        view.Vertical = false;
        Mouse(InputKind.PointerMove, 50, 50);
        Input.Feed(new InputEvent(InputKind.Wheel) { Wheel = new Vector2(x, y) });
        Frame.Run();
        Assert.Equal(expected, view.Content.AnchoredPosition.X, 0.001f);
    }

    [Fact]
    public void At_the_end_of_a_list_every_part_of_a_notch_scrolls_the_one_around_it()
    {
        AddEvents();
        var outer = Add<Image>(0, 0, 100, 200).GameObject.AddComponent<ScrollRect>();
        outer.Content = Add<RectTransform>(0, 0, 100, 1000, outer);
        outer.Movement = ScrollMovement.Unrestricted;
        var inner = Add<Image>(0, 0, 100, 100, outer).GameObject.AddComponent<ScrollRect>();
        inner.Content = Add<RectTransform>(0, 0, 100, 600, inner);
        inner.Transform.SetParent(outer.Content);
        inner.Content.AnchorMin = inner.Content.AnchorMax = inner.Content.Pivot = new Vector2(0.5f);
        Mouse(InputKind.PointerMove, 50, 50);
        // Heights that a canvas scaler makes, at which the positions are rounded.
        for (var height = 824; height <= 866; height += 7)
        {
            inner.Content.SizeDelta = new Vector2(100f, height / 1.40625f);
            inner.VerticalNormalizedPosition = 0f;
            outer.Content.AnchoredPosition = Vector2.Zero;
            Frame.Run();
            UiScreen.Scroll(-1f, parts: 3);
            Assert.Equal((height, 40f), (height, MathF.Round(outer.Content.AnchoredPosition.Y, 2)));
        }
    }

    private sealed class Lines : IRestingPlaces
    {
        public int Axis => 1;

        public float RestingPlace(float scrolled, int steps) => (MathF.Round(scrolled / 30f) + steps) * 30f;
    }

    [Fact]
    public void A_scroll_view_moves_its_content_by_drag_wheel_and_code()
    {
        AddEvents();
        var view = Add<Image>(0, 0, 100, 100).GameObject.AddComponent<ScrollRect>();
        view.Content = Add<Image>(0, 0, 100, 300, view).RectTransform;
        (view.Horizontal, view.Movement) = (false, ScrollMovement.Clamped);
        var heard = new List<float>();
        view.ValueChanged.Add(place => heard.Add(place.Y));
        Frame.Run();
        view.VerticalNormalizedPosition = 1f;
        Assert.Equal(-200f, view.Content.AnchoredPosition.Y);
        Frame.Run();
        Assert.Equal([1f], heard);

        Mouse(InputKind.ButtonDown, 50, 20);
        Mouse(InputKind.PointerMove, 50, 40);
        Mouse(InputKind.PointerMove, 50, 60);
        Assert.Equal(-170f, view.Content.AnchoredPosition.Y);
        Mouse(InputKind.PointerMove, 50, 80);
        Mouse(InputKind.ButtonUp, 50, 80);
        var place = view.Content.AnchoredPosition.Y;
        Assert.True(place >= -150f && view.Velocity.Y > 0f);
        for (var i = 0; i < 400; i++)
            Frame.Run();
        Assert.True(view.Content.AnchoredPosition.Y > place);
        Assert.Equal(0f, view.Velocity.Y);
        // Neither what shows a cell's tooltip nor a text that fits its view stops the wheel, whole notches or not.
        view.Content.GameObject.AddComponent<EventTrigger>();
        var text = Add<Image>(0, 0, 100, 300, view.Content).GameObject.AddComponent<ScrollRect>();
        text.Content = Add<RectTransform>(0, 0, 100, 300, text);
        text.Places = new Lines();
        place = view.Content.AnchoredPosition.Y;
        UiScreen.Scroll(0.25f);
        Assert.Equal(place - 10f, view.Content.AnchoredPosition.Y, 0.001f);
        UiScreen.Scroll(100f);
        Assert.Equal(1f, view.VerticalNormalizedPosition);

        view.Movement = ScrollMovement.Unrestricted;
        view.VerticalNormalizedPosition = -3f;
        Frame.Run();
        Assert.Equal(-3f, view.VerticalNormalizedPosition, 0.001f);
        view.Movement = ScrollMovement.Elastic;
        for (var i = 0; i < 100; i++)
            Frame.Run();
        Assert.Equal(0f, view.VerticalNormalizedPosition, 0.001f);
    }

    [Theory]
    [InlineData(2)]
    [InlineData(12)]
    [InlineData(60)]
    [InlineData(240)]
    public void A_scroll_view_moves_as_far_at_every_frame_rate(int frameRate)
    {
        const int flicks = 12;
        AddEvents();
        var view = Add<Image>(0, 0, 200, 200).GameObject.AddComponent<ScrollRect>();
        (view.Horizontal, view.Content) = (false, Add<RectTransform>(0, 0, 200, 20_000, view));
        Time.Clock = new FixedStepClock(1.0 / frameRate);
        Frame.Run();
        float Rest(float from)
        {
            for (var frame = 0; frame < 6 * frameRate; frame++)
                Frame.Run();
            return view.Content!.AnchoredPosition.Y - from;
        }
        view.VerticalNormalizedPosition = 0.5f;
        view.Velocity = new Vector2(0f, 1500f);
        Assert.Equal(748.6f, Rest(view.Content.AnchoredPosition.Y), 1f);
        // Half a second is longer than a flick takes.
        if (frameRate < 12)
            return;
        var total = 0f;
        for (var flick = 0; flick < flicks; flick++)
        {
            var start = view.Content.AnchoredPosition.Y;
            UiScreen.Flick(new Vector2(100f, 40f), new Vector2(0f, 800f), 0.1f, frameRate, delay: flick / 144f);
            total += Rest(start);
        }
        Assert.Equal(300f, total / flicks, 20f);

        // Only the way to where the drag begins is lost.
        view.Inertia = false;
        var held = view.Content.AnchoredPosition.Y;
        Mouse(InputKind.ButtonDown, 100, 20);
        Mouse(InputKind.PointerMove, 100, 20 + 9600f / frameRate);
        Assert.Equal(9600f / frameRate - 10f, view.Content.AnchoredPosition.Y - held, 0.01f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_chat_that_is_scrolled_to_its_end_shows_the_message_that_was_just_added(bool isHidden)
    {
        var view = Add<RectMask>(0, 0, 100, 100).GameObject.AddComponent<ScrollRect>();
        view.Content = Add<RectTransform>(0, 0, 100, 0, view);
        view.Content.Pivot = Vector2.UnitY;
        view.Content.GameObject.AddComponent<VerticalLayoutGroup>();
        view.Content.GameObject.AddComponent<ContentSizeFitter>().VerticalFit = SizeFit.Preferred;
        view.GameObject.SetActive(!isHidden);
        for (var message = 1; message < 9; message++)
        {
            Add<Image>(0, 0, 100, 30, view.Content);
            view.VerticalNormalizedPosition = 0f;
            if (message > 5)
                Frame.Run();
        }
        view.GameObject.SetActive(true);
        CanvasPass.Run();
        Assert.Equal((240f, 0f), (view.Content.Rect.Height, view.VerticalNormalizedPosition));
        view.Content.AnchoredPosition = Vector2.Zero;
        CanvasPass.Run();
        Assert.Equal(Vector2.Zero, view.Content.AnchoredPosition);
    }

    [Fact]
    public void A_row_of_buffs_that_is_scrolled_to_its_end_shows_the_newest()
    {
        var view = Add<RectMask>(0, 0, 100, 100).GameObject.AddComponent<ScrollRect>();
        view.Content = Add<RectTransform>(0, 0, 0, 100, view);
        view.Content.GameObject.AddComponent<HorizontalLayoutGroup>();
        view.Content.GameObject.AddComponent<ContentSizeFitter>().HorizontalFit = SizeFit.Preferred;
        for (var buff = 1; buff < 9; buff++)
        {
            Add<Image>(0, 0, 30, 100, view.Content);
            view.HorizontalNormalizedPosition = 1f;
            CanvasPass.Run();
        }
        Assert.Equal((240f, 1f), (view.Content.Rect.Width, view.HorizontalNormalizedPosition));
    }

    [Fact]
    public void An_input_field_is_edited_with_the_usual_keys()
    {
        AddEvents();
        var field = Add<Image>(0, 0, 200, 30).GameObject.AddComponent<InputField>();
        field.TextComponent = Add<Text>(0, 0, 60, 30, field);
        field.CharacterLimit = 10;
        var ends = new List<string>();
        field.EndEdit.Add(ends.Add);
        Type("nobody listens");
        Assert.Equal("", field.Content);
        Click(10, 10);
        Assert.True(field.IsFocused && TextInput.Current is not null);
        Type("灯笼 court");
        Press(Key.Home, Key.Delete);
        Press(Key.End, Key.Backspace, Key.Left, Key.Left);
        Type("X\n");
        Assert.Equal("笼 coXur", field.Content);
        Press(Key.LeftShift, Key.Home);
        Press(Key.LeftControl, Key.X);
        Assert.Equal("ur", field.Content);
        // At a low frame rate the whole key combination falls into one frame.
        foreach (var kind in (InputKind[])[InputKind.KeyDown, InputKind.KeyUp])
        {
            Input.Feed(new InputEvent(kind) { Key = Key.LeftControl });
            Input.Feed(new InputEvent(kind) { Key = Key.V });
        }
        Frame.Run();
        Assert.Equal("笼 coXur", field.Content);
        Press(Key.LeftControl, Key.V);
        Assert.Equal("笼 coX笼 cur", field.Content);
        Press(Key.Return);
        Assert.False(field.IsFocused || TextInput.Current is not null);
        Assert.Equal([field.Content], ends);
        Assert.True(field.TextComponent.Content.Length <= 10);

        // A chat line takes the focus back as it is sent.
        field.EndEdit.Add(_ => field.Activate());
        field.Activate();
        Press(Key.Return);
        Type("next");
        Assert.Equal(("next", 2), (field.Content, ends.Count));
        Click(300, 100);
        Assert.False(field.IsFocused || TextInput.Current is not null, "A click elsewhere must still end the editing.");
    }

    [Fact]
    public void Instantiating_remaps_references_and_raises_no_events()
    {
        var toggle = Add<Toggle>(0, 0, 50, 50);
        toggle.Graphic = Add<Image>(0, 0, 10, 10, toggle);
        toggle.IsOn = true;
        toggle.ValueChanged.Stored = [new StoredCall { Target = toggle.Graphic, Member = "RaycastTarget" }];
        toggle.Graphic.RaycastTarget = false;
        var copy = EngineObject.Instantiate(toggle, Root.Transform);
        Assert.True(copy.IsOn);
        Assert.NotSame(toggle.Graphic, copy.Graphic);
        Assert.Same(copy.Graphic, copy.ValueChanged.Stored[0].Target);
        Assert.False(toggle.Graphic.RaycastTarget || copy.Graphic!.RaycastTarget);
    }

    [Fact]
    public void A_second_finger_neither_moves_a_scroll_view_nor_ends_the_first_one()
    {
        AddEvents();
        var view = Add<Image>(0, 0, 100, 100).GameObject.AddComponent<ScrollRect>();
        (view.Content, view.Movement, view.Inertia) = (Add<RectTransform>(0, 0, 100, 500, view), ScrollMovement.Unrestricted, false);
        void Touch(InputKind kind, int finger, float y)
        {
            Input.Feed(new InputEvent(kind) { Finger = finger, Position = new Vector2(50, y) });
            Frame.Run();
        }
        Touch(InputKind.TouchDown, 1, 10);
        Touch(InputKind.TouchMove, 1, 30);
        Touch(InputKind.TouchDown, 2, 90);
        Touch(InputKind.TouchMove, 2, 60);
        Touch(InputKind.TouchUp, 2, 60);
        Touch(InputKind.TouchMove, 1, 40);
        Assert.Equal((20f, true), (view.Content!.AnchoredPosition.Y, view.IsDragging));
        Touch(InputKind.TouchUp, 1, 40);
        Assert.False(view.IsDragging);
    }
}
