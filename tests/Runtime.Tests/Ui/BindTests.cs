using static Brennik.VariableRef.CompareModeEnum;

namespace Runtime.Tests.Ui;

public sealed class BindTests : UiRuntimeTest
{
    private readonly UIVariable flag = new("flag", UIVariableType.Boolean);
    private readonly UIVariable count = new("count", UIVariableType.Integer);
    private readonly UIVariable amount = new("amount", UIVariableType.Float);
    private readonly RectTransform root;

    public BindTests()
    {
        root = AddInactive();
        Attach<UIVariableTable>(root).variables = [flag, count, amount, new UIVariable("title", UIVariableType.String)];
    }

    private static VariableRef Test(string name) => new() { variableName = name };

    private T Bind<T, TWidget>(out TWidget widget) where T : UIVariableBind where TWidget : Component
    {
        widget = Ui.Add<TWidget>(0, 0, 50, 20, root);
        var bind = Attach<T>(widget);
        if (bind is UIVariableBindBool boolean)
            boolean.variables = [Test("flag")];
        return bind;
    }

    private void Open() => root.GameObject.SetActive(true);

    [Theory]
    [InlineData(3L, GreatEqual, false, true)]
    [InlineData(2L, GreatEqual, false, false)]
    [InlineData(2L, GreatEqual, true, true)]
    [InlineData(3L, Less, false, false)]
    [InlineData((1L << 32) + 3, Equal, false, false)]
    [InlineData(1L << 31, Great, false, true)]
    public void Integers_are_compared_at_their_full_width(long value, VariableRef.CompareModeEnum mode, bool reverse, bool expected)
    {
        Bind<UIVariableBindToggle, Toggle>(out var toggle).variables = [new VariableRef { variableName = "count", compareMode = mode, referenceInt = 3, reverse = reverse }];
        Open();
        count.SetInteger(value);
        Assert.Equal(expected, toggle.IsOn);
    }

    [Fact]
    public void Tests_short_circuit_and_bad_variables_are_reported()
    {
        Bind<UIVariableBindInteractable, Button>(out var all).variables = [Test("flag"), null, Test("title")];
        var any = Bind<UIVariableBindToggle, Toggle>(out var toggle);
        (any.booleanLogic, any.variables) = (UIVariableBindBool.BooleanLogic.Or, [Test("absent"), Test("flag")]);
        Bind<UIVariableBindToggle, Toggle>(out var empty).variables = [];
        Open();
        Assert.Equal((false, false, true), (all.Interactable, toggle.IsOn, empty.IsOn));
        Assert.Equal(["Toggle can not find a variable absent"], TakeWarnings());
        Assert.Empty(TakeErrors());
        flag.SetBoolean(true);
        Assert.Equal((false, true), (all.Interactable, toggle.IsOn));
        Assert.Equal(["Variable title type is String, does not support this variable type."], TakeErrors());
    }

    [Fact]
    public void Objects_that_were_never_active_are_bound_but_not_those_under_another_table()
    {
        Bind<UIVariableBindActive, Image>(out var shown);
        Bind<UIVariableBindText, Text>(out var doomed).paramBinds = ["flag"];
        var nested = Bind<UIVariableBindActive, UIVariableTable>(out _);
        foreach (var hidden in new Component[] { shown, doomed, nested })
            hidden.GameObject.SetActive(false);
        Bind<UIVariableBindActive, Image>(out var authoredVisible);
        Open();
        Assert.False(authoredVisible.GameObject.ActiveSelf);
        Assert.Equal(("False", false), (doomed.Content, nested.binded));
        EngineObject.DestroyNow(doomed.GameObject);
        flag.SetBoolean(true);
        Assert.True(shown.GameObject.ActiveSelf);
    }

    [Fact]
    public void Colour_shadow_grey_and_dropdown_follow_their_variables()
    {
        Bind<UIVariableBindColor, Text>(out var label);
        var shadow = Attach<Shadow>(label);
        shadow.EffectColor = new Color(1, 0, 0);
        Bind<UIVariableBindGray, UIGrayscale>(out var gray);
        Bind<UIVariableBindDrapdown, Dropdown>(out var dropdown).valueBind = "count";
        Open();
        Assert.Equal((new Color(0.5f, 0.5f, 0.5f), label.Color, 255), (label.Color, shadow.EffectColor, gray.GrayScale));
        flag.SetBoolean(true);
        count.SetInteger(1);
        dropdown.AddOptions(["a", "b"]);
        Assert.Equal((Color.White, new Color(1, 0, 0), 0, 1), (label.Color, shadow.EffectColor, gray.GrayScale, dropdown.Value));
    }

    [Fact]
    public void A_fade_restarts_from_the_current_alpha_and_deactivates_at_its_end()
    {
        var bind = Bind<UIVariableBindActive, CanvasGroup>(out var group);
        (bind.transitionMode, bind.transitionTime) = (TransitionModeEnum.Fade, 0.2f);
        flag.SetBoolean(true);
        Open();
        Frame.Run();
        flag.SetBoolean(false);
        RunSeconds(0.09f);
        Assert.Equal(0.5f, group.Alpha, 0.11f);
        flag.SetBoolean(true);
        RunSeconds(0.3f);
        Assert.Equal((1f, true), (group.Alpha, group.GameObject.ActiveSelf));
        flag.SetBoolean(false);
        RunSeconds(0.3f);
        Assert.Equal((0f, false), (group.Alpha, group.GameObject.ActiveSelf));
        flag.SetBoolean(true);
        RunSeconds(0.09f);
        Assert.Equal(0.5f, group.Alpha, 0.11f);

        // A script may show the panel itself.
        flag.SetBoolean(false);
        RunSeconds(0.3f);
        group.GameObject.SetActive(true);
        Assert.Equal(1f, group.Alpha);
    }

    [Fact]
    public void A_one_way_slider_wraps_around_to_a_lower_value_and_an_initial_value_snaps()
    {
        var bind = Bind<UIVariableBindSlider, Slider>(out var slider);
        (bind.valueBind, bind.tweenSpeed) = ("amount", 2f);
        amount.SetFloat(0.8f);
        Open();
        var seen = new List<float>();
        slider.ValueChanged.Add(seen.Add);
        amount.SetFloat(0.2f);
        RunSeconds(1f);
        Assert.True(seen[0] > 0.8f && seen.Contains(0f));
        Assert.Equal(0.2f, slider.Value, 0.0001f);
        amount.SetFloat(0.9f);
        amount.InitFloat(0.5f);
        RunSeconds(0.1f);
        Assert.Equal(0.5f, slider.Value);
    }

    // A step is a fraction of a unit, which the slider itself would round away.
    [Theory]
    [InlineData(UIVariableBindSlider.TweenType.DoubleWay, 5f, "4 5")]
    [InlineData(UIVariableBindSlider.TweenType.IncreaseOnly, 1.3f, "4 5 6 0 1")]
    [InlineData(UIVariableBindSlider.TweenType.DecreaseOnly, 4.6f, "2 1 0 6 5")]
    public void A_slider_of_whole_numbers_animates_and_comes_to_rest(UIVariableBindSlider.TweenType type, float target, string expected)
    {
        var bind = Bind<UIVariableBindSlider, Slider>(out var slider);
        (bind.valueBind, bind.tweenSpeed, bind.tweenType) = ("amount", 6f, type);
        (slider.WholeNumbers, slider.MaxValue) = (true, 6f);
        amount.SetFloat(3f);
        Open();
        var seen = new List<float>();
        slider.ValueChanged.Add(seen.Add);
        amount.SetFloat(target);
        RunSeconds(2f);
        Assert.Equal(expected, string.Join(' ', seen));
    }

    [Fact]
    public void An_animated_slider_reaches_a_value_that_was_set_before_its_range_grew()
    {
        var bind = Bind<UIVariableBindSlider, Slider>(out var slider);
        (bind.valueBind, bind.tweenSpeed) = ("amount", 10f);
        Open();
        amount.SetFloat(3f);
        slider.MaxValue = 5f;
        RunSeconds(0.5f);
        Assert.Equal(3f, slider.Value, 0.0001f);
    }

    [Fact]
    public void A_boolean_chooses_between_two_sprites()
    {
        var bind = Bind<UIVariableBindImageBool, Image>(out var image);
        bind.on = new Sprite(new Texture2D(2, 2), new Rect(0, 0, 2, 2));
        Open();
        Assert.True(image.Sprite == null);
        flag.SetBoolean(true);
        Assert.Same(bind.on, image.Sprite);
    }

    [Fact]
    public void A_text_is_formatted_and_keeps_its_content_when_the_format_is_broken()
    {
        var bind = Bind<UIVariableBindText, Text>(out var text);
        (bind.format, bind.paramBinds) = ("{0,3}/{1} {1:F1}{2}", ["count", "amount", ""]);
        Open();
        count.SetInteger(3);
        amount.SetFloat(1f / 3f);
        Assert.Equal("  3/0.3333333 0.3", text.Content);
        bind.Format = "{3}";
        Assert.Equal("  3/0.3333333 0.3", text.Content);
        Assert.StartsWith("The text \"{3}\" can't take its 3 values: ", Assert.Single(TakeErrors()));
        bind.Format = "";
        EngineObject.DestroyNow(bind);
        count.SetInteger(4);
        Assert.Equal("3", text.Content);
    }

    /// <summary>The panel of a window that is closed for a moment, with its flag changed before, during or after that.</summary>
    [Theory]
    [InlineData("", "open")]
    [InlineData("show", "open")]
    [InlineData("show close open", "open")]
    [InlineData("show close", "hide open")]
    [InlineData("show wait hide close open", "")]
    [InlineData("show wait close hide open", "")]
    [InlineData("show wait hide wait close show open", "")]
    public void A_fading_panel_is_shown_or_hidden_whenever_its_window_was_closed(string before, string after)
    {
        var bind = Bind<UIVariableBindActive, CanvasGroup>(out var group);
        (bind.transitionMode, bind.transitionTime) = (TransitionModeEnum.Fade, 0.1f);
        foreach (var step in $"open {before} {after}".Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            switch (step)
            {
                case "open" or "close":
                    root.GameObject.SetActive(step == "open");
                    break;
                case "show" or "hide":
                    flag.SetBoolean(step == "show");
                    break;
                default:
                    RunSeconds(0.2f);
                    break;
            }
            RunSeconds(0.04f);
            Assert.True(flag.GetBoolean() || step == "hide" || !group.GameObject.ActiveSelf || step is "close", $"{step}: a hidden panel shows");
        }
        RunSeconds(0.2f);
        Assert.Equal(flag.GetBoolean(), group.GameObject.ActiveSelf);
        Assert.True(group.Alpha == 1f || !flag.GetBoolean());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Binds_of_a_pooled_cell_follow_it_from_screen_to_screen_unless_a_script_moves_it(bool wasShown)
    {
        var cell = AddInactive();
        Attach<Image>(cell);
        Attach<UIVariableBindText>(Ui.Add<Text>(0, 0, 50, 20, cell)).paramBinds = ["count"];
        Attach<UIEventBindClick>(cell).eventName = "pick";
        Open();
        var elsewhere = Ui.Add<RectTransform>(0, 0, 100, 100);
        Attach<UIVariableTable>(elsewhere);
        Attach<UIEventTable>(elsewhere);
        var instance = EngineObject.Instantiate(cell.GameObject);
        instance.SetActive(wasShown);
        TakeWarnings();
        var heard = "";
        for (var screen = 1; screen <= 2; screen++)
        {
            var window = Ui.Add<RectTransform>(0, 0, 100, 100);
            var gold = new UIVariable("count", UIVariableType.Integer);
            Attach<UIVariableTable>(window).variables = [gold];
            var events = Attach<UIEventTable>(window);
            events.events = ["pick"];
            var number = screen;
            events.ListenEvent("pick", _ => heard += number);
            instance.Free();
            instance.Transform.SetParent(window, keepWorldTransform: false);
            instance.SetActive(true);
            instance.Transform.SetParent(elsewhere);
            gold.SetInteger(screen * 10);
            Assert.Equal($"{screen * 10}", instance.GetComponentInChildren<Text>()!.Content);
            instance.GetComponent<UIEventBindClick>()!.OnPointerClick(new PointerEventData());
        }
        Assert.Equal("12", heard);
    }

    /// <summary>
    /// "+A" spawns the element in screen A, "+0" outside all screens, ">B" moves it to B as a script does, and "-" gives it back to its pool. The screens
    /// are open from the start, or only at the end.
    /// </summary>
    [Theory]
    [InlineData("+A >B", "A")]
    [InlineData("+0 >B >A", "B")]
    [InlineData("+A - +B", "B")]
    [InlineData("+A - +B >A", "B")]
    [InlineData("+A - +A >B", "A")]
    [InlineData("+A >B - +0 >B >A", "B")]
    [InlineData("+A - +B", "B", false)]
    [InlineData("+A - +B >A", "B", false)]
    [InlineData("+A >B - +B", "B", false)]
    public void An_element_out_of_a_pool_belongs_to_one_screen_in_each_use(string steps, string expected, bool isOpen = true)
    {
        var prefab = Ui.Add<InputField>(0, 0, 50, 50, AddInactive());
        Attach<UIVariableBindText>(Ui.Add<Text>(0, 0, 50, 20, prefab)).paramBinds = ["name"];
        Attach<UIEventBindInputFieldKey>(prefab).keyEvents = [new() { eventName = "key", keyCode = Key.Up }];
        Attach<UIEventBindTouch>(prefab).downEventName = "press";
        var heard = "";
        var screens = new[] { "A", "B" }.ToDictionary(name => name, name =>
        {
            var screen = AddInactive();
            Attach<UIVariableTable>(screen).variables = [new UIVariable("name", UIVariableType.String)];
            var events = Attach<UIEventTable>(screen);
            events.events = ["key", "press"];
            events.ListenEvent("key", _ => heard += $"{name} key ");
            events.ListenEvent("press", _ => heard += $"{name} press ");
            screen.GameObject.SetActive(isOpen);
            return screen;
        });
        GameObject element = null!;
        foreach (var step in steps.Split(' '))
        {
            var screen = screens.GetValueOrDefault(step[1..]);
            if (step[0] == '+')
                element = GameObjectPool.Instance.Spawn(prefab.GameObject, screen)!;
            else if (step[0] == '>')
                element.Transform.SetParent(screen);
            else
                GameObjectPool.Instance.Free(element);
        }
        foreach (var (name, screen) in screens)
        {
            screen.GameObject.SetActive(true);
            screen.GetComponent<UIVariableTable>()!.FindVariable("name")!.SetString(name);
        }
        Assert.Equal(expected, element.GetComponentInChildren<Text>()!.Content);
        element.GetComponent<UIEventBindTouch>()!.OnPointerDown(new PointerEventData());
        element.GetComponent<InputField>()!.Select();
        Frame.Run();
        UiScreen.Press(Key.Up);
        Frame.Run();
        Assert.Equal($"{expected} press {expected} key ", heard);
    }

    /// <summary>The first handler gives the icon's cell back to its pool, and may spawn it again at once, in its own screen or outside all of them.</summary>
    [Theory]
    [InlineData("freed", 1)]
    [InlineData("listed again", 2)]
    [InlineData("flying", 1)]
    public void A_click_is_heard_by_its_screen_although_another_handler_frees_the_icon(string next, int heardOfTwo)
    {
        var prefab = AddInactive();
        var icon = Ui.Add<Image>(0, 0, 50, 50, prefab);
        Attach<Button>(icon);
        Attach<UIEventBindClick>(icon).eventName = "pick";
        var (screen, heard) = (Attach<UIEventTable>(Ui.Add<RectTransform>(0, 0, 100, 100)), 0);
        screen.events = ["pick"];
        screen.ListenEvent("pick", _ => heard++);
        var cell = Spawn(screen.Transform);
        cell.GetComponentInChildren<Button>()!.Click.Add(() =>
        {
            GameObjectPool.Instance.Free(cell);
            if (next != "freed")
                Assert.Same(cell, Spawn(next == "flying" ? Ui.Root.Transform : screen.Transform));
        });
        Frame.Run();
        UiScreen.Click(25, 25);
        Assert.Equal(1, heard);
        UiScreen.Click(25, 25);
        Assert.Equal(heardOfTwo, heard);

        GameObject Spawn(Transform parent)
        {
            var spawned = GameObjectPool.Instance.Spawn(prefab.GameObject, parent)!;
            spawned.SetActive(true);
            return spawned;
        }
    }

    /// <summary>On the widget, above it or beside it, where only the prefab can name it.</summary>
    [Theory]
    [InlineData("widget")]
    [InlineData("frame")]
    [InlineData("other")]
    public void An_element_with_tables_of_its_own_keeps_them_in_all_screens(string place)
    {
        var frame = Ui.Add<RectTransform>(0, 0, 50, 50, AddInactive());
        var widget = Ui.Add<Text>(0, 0, 50, 20, frame);
        var owner = place switch { "widget" => widget.Transform, "frame" => frame, _ => Ui.Add<RectTransform>(0, 0, 1, 1, frame) };
        var (variables, events) = (Attach<UIVariableTable>(owner), Attach<UIEventTable>(owner));
        (variables.variables, events.events) = ([new UIVariable("name", UIVariableType.String)], ["press"]);
        var (label, press) = (Attach<UIVariableBindText>(widget), Attach<UIEventBindTouch>(widget));
        (label.paramBinds, press.downEventName) = (["name"], "press");
        if (place == "other")
            (label.variableTable, press.eventTable) = (variables, events);
        for (var use = 1; use <= 3; use++)
        {
            var screen = Ui.Add<RectTransform>(0, 0, 100, 100);
            Attach<UIVariableTable>(screen);
            Attach<UIEventTable>(screen);
            var element = GameObjectPool.Instance.Spawn(frame.GameObject, screen)!;
            var heard = 0;
            using var handle = element.GetComponentInChildren<UIEventTable>()!.ListenEvent("press", _ => heard++);
            element.GetComponentInChildren<UIVariableTable>()!.FindVariable("name")!.SetString($"{use}");
            element.GetComponentInChildren<UIEventBindTouch>()!.OnPointerDown(new PointerEventData());
            Assert.Equal(($"{use}", 1), (element.GetComponentInChildren<Text>()!.Content, heard));
            GameObjectPool.Instance.Free(element);
        }
        Assert.Empty(TakeWarnings());
    }

    [Fact]
    public void A_hidden_part_of_a_reused_element_appears_by_the_flag_of_the_screen_that_opens_around_it()
    {
        var prefab = Ui.Add<RectTransform>(0, 0, 50, 50, AddInactive());
        var badge = Ui.Add<RectTransform>(0, 0, 5, 5, prefab);
        badge.GameObject.SetActive(false);
        Attach<UIVariableBindActive>(badge).variables = [Test("isNew")];
        for (var use = 1; use <= 2; use++)
        {
            var (screen, isNew) = (AddInactive(), new UIVariable("isNew", UIVariableType.Boolean));
            Attach<UIVariableTable>(screen).variables = [isNew];
            var element = GameObjectPool.Instance.Spawn(prefab.GameObject, screen)!;
            screen.GameObject.SetActive(true);
            if (use == 2)
                isNew.SetBoolean(true);
            Assert.Equal(use == 2, element.Transform.GetChild(0).GameObject.ActiveSelf);
            GameObjectPool.Instance.Free(element);
        }
    }

    /// <summary>Nothing flickers when a list refills its cells.</summary>
    [Fact]
    public void An_element_that_comes_back_to_its_screen_is_not_bound_again()
    {
        var prefab = Ui.Add<RectTransform>(0, 0, 50, 50, AddInactive());
        Attach<UIVariableBindText>(Ui.Add<Text>(0, 0, 50, 20, prefab)).paramBinds = ["count", "absent"];
        Open();
        for (var use = 1; use <= 3; use++)
        {
            var element = GameObjectPool.Instance.Spawn(prefab.GameObject)!;
            element.Transform.SetParent(root);
            count.SetInteger(use);
            Assert.Equal($"{use}", element.GetComponentInChildren<Text>()!.Content);
            GameObjectPool.Instance.Free(element);
            count.SetInteger(0);
            if (use == 1)
                TakeWarnings();
        }
        Assert.Empty(TakeWarnings());
    }

    [Fact]
    public void A_handler_that_fails_and_one_that_is_missing_leave_the_others_working()
    {
        Bind<UIVariableBindText, Text>(out var text).paramBinds = ["count"];
        count.OnValueChanged += () => throw new InvalidOperationException("bug");
        Open();
        count.SetInteger(7);
        Assert.Equal("7", text.Content);
        Assert.Contains("bug", Assert.Single(TakeErrors()));

        var events = Attach<UIEventTable>(root);
        events.events = ["click"];
        events.ListenEvent("click", null);
        Assert.Contains("click without a callback", Assert.Single(TakeErrors()));
        events.GetEventSignal("click")!.Invoke();
    }

    /// <summary>Scripts fill a window right after they have made it.</summary>
    [Theory]
    [InlineData(1f, true, false)]
    [InlineData(1f, false, true)]
    [InlineData(0f, false, true)]
    public void A_fading_panel_is_as_the_script_wants_it_when_its_window_opens(float authoredAlpha, bool before, bool after)
    {
        var bind = Bind<UIVariableBindActive, CanvasGroup>(out var group);
        (bind.transitionMode, bind.transitionTime, group.Alpha) = (TransitionModeEnum.Fade, 0.1f, authoredAlpha);
        flag.SetBoolean(before);
        Open();
        flag.SetBoolean(after);
        Assert.Equal((after, authoredAlpha), (group.GameObject.ActiveSelf, group.Alpha));
        RunSeconds(0.2f);
        Assert.Equal((after, 1f), (group.GameObject.ActiveSelf, group.Alpha));

        flag.SetBoolean(!after);
        Frame.Run();
        Assert.InRange(group.Alpha, 0.05f, 0.95f);

        // It is filled as late when it is opened again.
        flag.SetBoolean(true);
        RunSeconds(0.2f);
        root.GameObject.SetActive(false);
        Frame.Run();
        root.GameObject.SetActive(true);
        flag.SetBoolean(false);
        Assert.False(group.GameObject.ActiveSelf);
        Frame.Run();
        flag.SetBoolean(true);
        Frame.Run();
        Assert.InRange(group.Alpha, 0.05f, 0.95f);
    }

    /// <summary>Callbacks of the window come before those of the panel.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_fading_panel_that_its_window_hides_as_it_opens_or_closes_is_not_seen_again(bool isOpening)
    {
        var bind = Bind<UIVariableBindActive, CanvasGroup>(out var group);
        (bind.transitionMode, bind.transitionTime) = (TransitionModeEnum.Fade, 0.1f);
        flag.SetBoolean(true);
        Open();
        RunSeconds(0.2f);
        var window = Attach<Greeter>(root);
        if (isOpening)
            window.Greet = () => flag.SetBoolean(false);
        else
            window.Leave = () => flag.SetBoolean(false);
        root.GameObject.SetActive(false);
        if (isOpening)
            Frame.Run();
        Open();
        Assert.False(group.GameObject.ActiveSelf);
    }

    /// <summary>
    /// The alpha of a panel in each frame; a dot ends one. "on" and "half" are a script's own changes to it, "count" is another variable that its tests
    /// read. The panel may "refuse" to open, or "insist" on staying.
    /// </summary>
    [Theory]
    [InlineData("show open .", "1")]
    [InlineData("open . show . .", "- 0.2 0.4")]
    [InlineData("open . show hide .", "- -")]
    [InlineData("open . show hide show .", "- 0.2")]
    [InlineData("show open . hide show .", "1 1")]
    [InlineData("show open . hide . show .", "1 0.8 0.84")]
    [InlineData("open on . show .", "1 1")]
    [InlineData("show open half . .", "0.5 0.5")]
    [InlineData("open . count show . .", "- 0.2 0.4")]
    [InlineData("open . refuse show . on . .", "- - 1 1")]
    [InlineData("show open . insist hide . . . . . .", "1 0.8 0.6 0.4 0.2 0 1")]
    public void A_fading_panel_goes_on_from_what_was_last_seen_of_it(string steps, string expected)
    {
        var bind = Bind<UIVariableBindActive, CanvasGroup>(out var group);
        (bind.transitionMode, bind.transitionTime) = (TransitionModeEnum.Fade, 0.1f);
        bind.variables = [Test("flag"), new VariableRef { variableName = "count", compareMode = Less, referenceInt = 5 }];
        var greeter = Attach<Greeter>(group);
        group.GameObject.SetActive(false);
        var seen = new List<string>();
        foreach (var step in steps.Split(' '))
        {
            if (step is "show" or "hide")
                flag.SetBoolean(step == "show");
            else if (step is "open" or "on")
                (step == "open" ? root : group.RectTransform).GameObject.SetActive(true);
            else if (step == "half")
                group.Alpha = 0.5f;
            else if (step == "count")
                count.SetInteger(1);
            else if (step == "refuse")
                greeter.Greet = () => Once(() => group.GameObject.SetActive(false));
            else if (step == "insist")
                greeter.Leave = () => Once(() => group.GameObject.SetActive(true));
            else
                Frame.Run();
            if (step == ".")
                seen.Add(group.GameObject.ActiveSelf ? $"{group.Alpha:0.##}" : "-");
        }
        Assert.Equal(expected, string.Join(' ', seen));

        void Once(Action answer)
        {
            greeter.Greet = greeter.Leave = null;
            answer();
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_fading_panel_may_refuse_to_open(bool byToggle)
    {
        var bind = Bind<UIVariableBindActive, CanvasGroup>(out var group);
        (bind.transitionMode, bind.transitionTime) = (TransitionModeEnum.Fade, 0.1f);
        var refusal = Attach<Greeter>(group);
        Open();
        Frame.Run();
        refusal.Greet = () =>
        {
            if (byToggle)
                group.FadeActive(false, 0.1f);
            else
                flag.SetBoolean(false);
        };
        if (byToggle)
            group.FadeActive(true, 0.1f);
        else
            flag.SetBoolean(true);
        RunSeconds(0.3f);
        Assert.Equal((false, 0f), (group.GameObject.ActiveSelf, group.Alpha));
    }

    private sealed class Greeter : Behaviour
    {
        public Action? Greet { get; set; }

        public Action? Leave { get; set; }

        protected override void OnEnable() => Greet?.Invoke();

        protected override void OnDisable() => Leave?.Invoke();
    }
}
