namespace Runtime.Tests.Ui;

/// <summary>Drives the tables and lists from Lua, as a game's screens do.</summary>
public sealed class ScriptedScreenTests : UiRuntimeTest
{
    private readonly RectTransform root;

    public ScriptedScreenTests() : base(withScripts: true)
    {
        root = AddInactive(320, 200);
        root.Name = "Screen";
    }

    private void Open(string code)
    {
        root.GameObject.SetActive(true);
        Lua("screen = Engine.GameObject.Find('Screen') heard = {} function hear(...) heard[#heard + 1] = select('#', ...) .. ':' .. tostring((...)) end");
        Lua(code);
    }

    [Theory]
    [InlineData("gold:SetValue(16777217) return gold.ValueObject", 16777217.0)]
    [InlineData("gold:SetValue(9007199254740993LL) return gold.ValueObject == 9007199254740993LL", true)]
    [InlineData("gold:SetValue('12') return gold.ValueObject", 12.0)]
    [InlineData("gold:SetInteger(2 ^ 32 + 5) return gold:GetInteger()", 5.0)]
    [InlineData("title:InitValue(true) return title.ValueObject", "True")]
    [InlineData("title:SetValue('007') return title:GetString()", "007")]
    [InlineData("title:SetValue(0.1) return title:GetString()", "0.1")]
    [InlineData("return (pcall(gold.SetValue, gold, 'many'))", false)]
    public void Scripts_write_variables_by_name(string code, object expected)
    {
        Attach<UIVariableTable>(root).variables = [new("gold", UIVariableType.Integer), new("title", UIVariableType.String)];
        Open("local t = screen:GetComponent(typeof(UIVariableTable)) gold, title = t:FindVariable('gold'), t:FindVariable('title')");
        Assert.Equal(expected, Lua(code));
    }

    [Fact]
    public void Widgets_raise_named_events_with_their_values()
    {
        Attach<UIEventTable>(root).events = ["click", "click", "down", "value"];
        var button = Attach<Button>(Ui.Add<Image>(0, 0, 50, 50, root));
        Attach<UIEventBindClick>(button).eventName = "click";
        Attach<UIEventBindTouch>(button).downEventName = "down";
        var toggle = Ui.Add<Toggle>(0, 0, 1, 1, root);
        var toggleBind = Attach<UIEventBindToggle>(toggle);
        toggleBind.eventName = "value";
        var slider = Ui.Add<Slider>(0, 0, 1, 1, root);
        Attach<UIEventBindSlider>(slider).eventName = "value";
        var dropdown = Ui.Add<Dropdown>(0, 0, 1, 1, root);
        Attach<UIEventBindDropdown>(dropdown).valueChangedEventName = "value";
        var field = Ui.Add<InputField>(0, 0, 1, 1, root);
        Attach<UIEventBindInputField>(field).endEditEventName = "value";
        Attach<UIEventBindInputFieldKey>(field).keyEvents = [new() { eventName = "down", keyCode = Key.Up }, new() { eventName = "down", keyCode = Key.Return }];
        Open("""
            events = screen:GetComponent(typeof(UIEventTable))
            click = events:ListenEvent("click", function() hear("click") end)
            events:ListenEvent("down", Brennik.SignalDelegate(hear))
            events:ListenEvent("value", hear)
            events:ListenEvent("absent", hear):Dispose()
            """);
        Assert.Contains("Screen is trying to listen event absent, but it does not existed.", Assert.Single(TakeWarnings()));
        string TakeHeard() => (string)Lua("local all = table.concat(heard, ' ') heard = {} return all")!;

        UiScreen.Click(10, 10);
        button.Select();
        UiScreen.Press(Key.Return);
        button.Interactable = false;
        UiScreen.Click(10, 10);
        Assert.Equal("0:nil 1:click 1:click 0:nil", TakeHeard());

        State["chat"] = field;
        // A screen that is shown again reports everything once, as before.
        root.GameObject.SetActive(false);
        root.GameObject.SetActive(true);
        (toggle.IsOn, slider.Value, dropdown.Value, field.Content) = (true, 0.25f, 2, "hi");
        UiScreen.Press(Key.Up);
        // The key that opens the field isn't one that is pressed in it.
        Lua("UpdateBeat:Add(function() if Engine.Input.WentDown(Engine.Key.Return) and not opened then opened = true chat:Activate() end end)");
        UiScreen.Press(Key.Return);
        UiScreen.Press(Key.Up);
        UiScreen.Press(Key.Return);
        (toggleBind.Enabled, toggle.IsOn) = (false, false);
        Assert.Equal("1:true 1:0.25 1:2 0:nil 1:hi 0:nil", TakeHeard());

        button.Interactable = true;
        Lua("events:ClearAllEvents() events:ListenEvent('click', hear)");
        UiScreen.Click(10, 10);
        Assert.Equal("0:nil", TakeHeard());
    }

    [Fact]
    public void Only_a_new_press_over_the_UI_asks_for_a_click_effect()
    {
        Ui.Add<Image>(0, 0, 50, 50, root);
        Attach<UIMouseClick>(Ui.Root);
        Open("");
        EventDispatcher.Instance!.UIMouseClickEffectFunc = (Scripting.ScriptFunction)Lua("return hear")!;
        UiScreen.Drag(new(10, 10), new(40, 40));
        UiScreen.Click(200, 100);
        Assert.Equal("4:nil", Lua("return table.concat(heard, ' ')"));
    }

    [Fact]
    public void Scripts_fill_a_dropdown_and_listen_to_it()
    {
        var dropdown = Attach<Dropdown>(root);
        dropdown.CaptionText = Ui.Add<Text>(0, 0, 50, 20, root);
        Open("""
            local dropdown = screen:GetComponent(typeof(Engine.UI.Dropdown))
            dropdown.Options = { Engine.UI.Dropdown.OptionData.New("low") }
            dropdown:AddOptions({ "medium", "high" })
            dropdown.ValueChanged:Add(hear)
            dropdown.Value = 2
            """);
        Assert.Equal(("high", "1:2"), (dropdown.CaptionText.Content, Lua("return table.concat(heard, ' ')")));
    }

    [Fact]
    public void Widgets_are_found_by_name_and_the_first_of_a_name_stays()
    {
        Attach<UINameTable>(root).binds = [new() { Name = "label", Widget = Ui.Add<Text>(0, 0, 1, 1, root).GameObject }];
        Open("names = screen:GetComponent(typeof(UINameTable))");
        Assert.Equal("false true Text Screen nil", Lua("""
            return ("%s %s %s %s %s"):format(names:Add("label", screen), names:Add("new", screen), names:Find("label").Name, names:Find("new").Name, names:Find("x"))
            """));
    }

    [Fact]
    public void Lists_take_their_cells_from_script_functions()
    {
        var recycling = Ui.Add<RecyclingList>(0, 0, 100, 100, root);
        Attach<ListViewSimpleDelegate>(recycling).CellPrefab = Ui.Add<ListViewCell>(0, 0, 100, 50, AddInactive());
        var pages = Ui.Add<PageView>(0, 0, 100, 100, root);
        pages.pageSize = new(100, 100);
        Attach<ScrollRect>(pages).Content = Ui.Add<RectTransform>(0, 0, 1, 1, pages);
        Attach<ListViewPageScroll2>(pages).pageCellNumber = 1;
        Open("""
            local source = screen.Transform:GetChild(0):GetComponent(typeof(ListViewSimpleDelegate))
            source.NumberOfCellsDel = ListViewSimpleDelegate.NumberOfCellsDelegate(function() return 1000 end)
            source.CellRefreshDel = function(cell, index) hear(index) end
            list = source:GetComponent(typeof(ScrollList.RecyclingList))
            list:JumpToDataIndex(500)

            pages = screen.Transform:GetChild(1):GetComponent(typeof(PageView))
            pages.CellCountDel = Brennik.ListView.CellCountDelegate(function() return 9 end)
            pages.GetCellDel = function(index) return Engine.GameObject.New("page" .. index) end
            pages:Reload(function() hear("loaded") end)
            local paging = pages:GetComponent(typeof(ListViewPageScroll2))
            paging:SetPageCount(9)
            paging:JumpToPageImmidate(7)
            """);
        Frame.Run();
        Assert.Equal("1:0 1:1 1:500 1:501 1:loaded 7", Lua("return table.concat(heard, ' ') .. ' ' .. pages.ActiveCellsMiddleIndex"));
    }
}
