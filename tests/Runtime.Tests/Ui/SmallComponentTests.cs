namespace Runtime.Tests.Ui;

public sealed class SmallComponentTests() : UiRuntimeTest(withScripts: true)
{
    [Fact]
    public void Press_and_release_raise_their_own_events_unless_the_control_is_disabled()
    {
        var root = AddInactive();
        var table = Attach<UIEventTable>(root);
        table.events = ["down", "up"];
        var button = Attach<Button>(Ui.Add<Image>(0, 0, 50, 50, root));
        Attach<UIEventBindPressDown>(button).eventName = "down";
        Attach<UIEventBindPressUp>(button).eventName = "up";
        root.GameObject.SetActive(true);
        var heard = "";
        table.ListenEvent("down", _ => heard += "down ");
        table.ListenEvent("up", _ => heard += "up");
        Frame.Run();

        UiScreen.MouseDown(10, 10);
        Assert.Equal("down ", heard);
        UiScreen.MouseUp(10, 10);
        button.Interactable = false;
        UiScreen.Click(10, 10);
        Assert.Equal("down up", heard);
    }

    [Fact]
    public void Clicks_on_a_toggle_are_passed_on_until_a_script_removes_its_listeners()
    {
        var toggle = Attach<Toggle>(Ui.Add<Image>(0, 0, 50, 50));
        var clicks = 0;
        Attach<ToggleClickHandler>(toggle).AddClickListener(_ => clicks++);
        Frame.Run();

        UiScreen.Click(10, 10);
        State["toggle"] = toggle;
        Lua("toggle:RemoveListeners()");
        UiScreen.Click(10, 10);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void An_attach_bind_reports_a_variable_that_its_table_lacks()
    {
        var root = AddInactive();
        Attach<UIVariableTable>(root);
        Attach<UIVariableBindAttach>(root).assetBind = "weapon";
        root.GameObject.SetActive(true);
        Assert.Contains("weapon", Assert.Single(TakeWarnings()));
    }

    [Fact]
    public void A_clip_modifier_sets_its_keyword_on_a_copy_of_the_material()
    {
        var image = Ui.Add<Image>(0, 0, 50, 50);
        var modifier = Attach<UIClipModifier>(image);
        Frame.Run();
        var copy = image.MaterialForRendering!;
        Assert.True(copy.IsKeywordEnabled("ENABLE_UI_CLIP") && !Graphic.DefaultMaterial.IsKeywordEnabled("ENABLE_UI_CLIP"));

        EngineObject.DestroyNow(modifier);
        Frame.Run();
        Assert.Same(Graphic.DefaultMaterial, image.MaterialForRendering);
        Assert.True(copy.IsDestroyed);
    }
}
