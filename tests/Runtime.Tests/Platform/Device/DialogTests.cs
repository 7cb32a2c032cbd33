using System.Numerics;
using Player.Device;
using DialogManager = Brennik.DialogManager;
using WebView = Brennik.WebView;

namespace Runtime.Tests.Platform.Device;

public sealed class DialogTests : DeviceTest
{
    private readonly List<string> heard = [];

    private void Ask(string title) =>
        DialogManager.ShowConfirm(title, "", "Yes", () => heard.Add($"{title} yes"), "No", () => heard.Add($"{title} no"));

    [Fact]
    public void Dialogs_wait_in_line_and_only_the_picked_button_acts()
    {
        Ask("Leave?");
        DialogManager.ShowMessage("Done", "", "OK", () => heard.Add("ok"));
        Assert.Equal("Leave?", DeviceScreen.Dialog!.Title);
        NoticeDialog();
        GuiUser.Click("No");
        Assert.Equal("Done", DeviceScreen.Dialog!.Title);
        Assert.Empty(heard);
        NoticeDialog();
        GuiUser.Press(Key.Escape);
        Assert.Null(DeviceScreen.Dialog);
        Settle();
        Assert.Equal(["Leave? no", "ok"], heard);
        WebView.Open("file:///etc/passwd");
        Assert.Null(DeviceScreen.Dialog);
        WebView.Open("https://example.org/news");
        Assert.Equal("https://example.org/news", DeviceScreen.Dialog!.Message);
    }

    [Fact]
    public void No_input_reaches_the_game_behind_a_dialog()
    {
        void Note(Gesture gesture) => heard.Add("gesture");
        GestureManager.TouchStart += Note;
        var window = new Vector2(10f, 10f);
        Gui.Pass += Button;
        void Button()
        {
            if (Gui.Button(new Rect(0f, 0f, 1024f, 768f), "behind"))
                heard.Add("button");
        }
        Feed(new InputEvent(InputKind.KeyDown) { Key = Key.W });
        Feed(new InputEvent(InputKind.ButtonDown) { Position = window });
        Assert.True(Input.IsDown(Key.W) && Input.IsDown(PointerButton.Left));
        heard.Clear();

        // What is held ends, and a repeated key neither answers the dialog nor goes on in the game afterwards.
        Ask("Buy?");
        Feed(new InputEvent(InputKind.KeyDown) { Key = Key.Return, IsRepeat = true });
        Assert.False(Input.IsDown(Key.W) || Input.IsDown(PointerButton.Left));
        GuiUser.Click(window);
        GuiUser.Wheel(window, 1f);
        Feed(new InputEvent(InputKind.TouchDown) { Finger = 77, Position = window });
        Assert.Equal((0, Vector2.Zero), (Input.TouchCount, Input.Wheel));
        NoticeDialog();
        Feed(new InputEvent(InputKind.KeyDown) { Key = Key.Return });
        Assert.Null(DeviceScreen.Dialog);
        Feed(new InputEvent(InputKind.KeyDown) { Key = Key.Return, IsRepeat = true });
        Assert.False(Input.IsDown(Key.Return));
        Settle();
        Assert.Equal(["Buy? yes"], heard);

        GuiUser.Click(window);
        Assert.Equal(["Buy? yes", "gesture", "button"], heard);
        GestureManager.TouchStart -= Note;
        Gui.Pass -= Button;
    }

    [Fact]
    public void A_dialog_that_nobody_has_noticed_takes_no_answer()
    {
        Ask("first");
        Ask("second");
        NoticeDialog();
        GuiUser.Press(Key.Return, Key.Return);
        Assert.Equal("second", DeviceScreen.Dialog!.Title);
        GuiUser.Press(Key.Return);
        GuiUser.Click("Yes");
        Assert.Equal("second", DeviceScreen.Dialog!.Title);
    }

    [Fact]
    public void Who_is_typing_chooses_with_a_click()
    {
        _ = new GameObject("events").AddComponent<EventSystem>();
        var field = new GameObject("field").AddComponent<InputField>();
        field.Activate();
        Ask("Give me your castle?");
        NoticeDialog();
        GuiUser.Press(Key.Return);
        GuiUser.Press(Key.Escape);
        Assert.True(field.IsFocused);
        GuiUser.Click("No");
        Settle();
        Assert.Equal(["Give me your castle? no"], heard);
        DialogManager.ShowMessage("Wrong password", "", "OK", null);
        NoticeDialog();
        GuiUser.Press(Key.Return);
        Assert.Null(DeviceScreen.Dialog);
    }

    [Fact]
    public void A_name_hides_nothing_of_the_question()
    {
        DialogManager.ShowMessage("<size=90>Trade</size>", "Crane<size=300> wants</size> your castle.", "<size=200>OK</size>", null);
        Assert.InRange(GuiUser.Find("Crane").Height, 10f, 50f);
        Assert.InRange(GuiUser.Find("Trade").Height, 10f, 50f);
        Assert.InRange(GuiUser.Find("OK").Height, 10f, 50f);
    }

    [Fact]
    public void A_long_text_scrolls_and_leaves_the_buttons_free()
    {
        DialogManager.ShowMessage("Terms", string.Join(" ", Enumerable.Repeat("Whoever enters the court takes off the shoes.", 80)), "Agree", null);
        NoticeDialog();
        var text = GuiUser.Find("Whoever");
        Assert.True(text.Height > Screen.Height);
        GuiUser.Wheel(text.Min + new Vector2(20f, 20f), -100f);
        var (end, button) = (GuiUser.Find("Whoever").Max.Y, GuiUser.Find("Agree"));
        Assert.InRange(end, button.Y - 40f, button.Y);
        Assert.True(button.Max.Y < Screen.Height);
    }

    [Fact]
    public void A_restart_ends_what_the_old_game_has_asked_for()
    {
        Assert.True(Brennik.AudioRecorder.Start(null));
        Ask("old");
        ResetGame();
        Assert.Null(DeviceScreen.Dialog);
        Assert.True(Brennik.AudioRecorder.Start(null));
        Feed(new InputEvent(InputKind.KeyDown) { Key = Key.W });
        Assert.True(Input.IsDown(Key.W));
    }

    private static void Feed(in InputEvent inputEvent)
    {
        Frame.Run();
        Input.Feed(inputEvent);
        Frame.Run();
    }
}
