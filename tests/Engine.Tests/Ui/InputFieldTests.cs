using System.Numerics;

namespace Engine.Tests;

public sealed class InputFieldTests : UiTest
{
    private const string Long = "abcdefghijklmnopqrstuvwxyz0123456789";

    public InputFieldTests() => AddEvents();

    private static void Type(string text)
    {
        Input.Feed(new InputEvent(InputKind.Text) { Text = text });
        Frame.Run();
    }

    private static void Compose(string text)
    {
        Input.Feed(new InputEvent(InputKind.Composition) { Text = text });
        Frame.Run();
    }

    private InputField AddField(float y = 0, float width = 100, float height = 30, bool multiLine = false, string text = "")
    {
        var field = Add<Image>(0, y, width, height).GameObject.AddComponent<InputField>();
        field.TextComponent = Add<Text>(0, 0, width, height, field);
        field.MultiLine = multiLine;
        field.Content = text;
        Frame.Run();
        return field;
    }

    [Fact]
    public void A_click_into_a_long_text_puts_the_caret_where_it_points()
    {
        var field = AddField(text: Long);
        Assert.InRange(field.TextComponent!.Content.Length, 5, 20);
        Click(1, 10);
        Type("#");
        Assert.Equal("#" + Long, field.Content);

        // Also in text that has been scrolled.
        Press(Key.End);
        Assert.EndsWith("789", field.TextComponent.Content);
        var first = field.TextComponent.Content[0];
        Click(1, 10);
        Type("#");
        Assert.Contains("#" + first, field.Content[1..]);

        // An emoji is one character for mouse and keys.
        field.Content = "a👨‍👩‍👧b";
        foreach (var x in Enumerable.Range(0, 50))
        {
            Click(x, 10);
            Type("|");
            Assert.Contains("👨‍👩‍👧", field.Content);
            field.Content = "a👨‍👩‍👧b";
        }
        Press(Key.End, Key.Left, Key.Backspace);
        Assert.Equal("ab", field.Content);
    }

    /// <summary>Runs ahead of the UI events, as scripts do.</summary>
    [CallbackOrder(-100)]
    private sealed class ChatKey : Behaviour
    {
        public InputField Field = null!;

        public Action<InputField> Open = null!;

        protected override void OnFrame()
        {
            if (Input.WentDown(Key.Return) && !Field.IsFocused)
                Open(Field);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_key_with_which_a_script_opens_the_chat_does_not_close_it(bool selects)
    {
        var field = AddField();
        var key = new GameObject("chat").AddComponent<ChatKey>();
        (key.Field, key.Open) = (field, selects ? static field => field.Select() : static field => field.Activate());
        for (var line = 1; line < 4; line++)
        {
            Press(Key.Return);
            Type($"{line}");
            Assert.Equal((true, $"{line}"), (field.IsFocused, field.Content));
            Press(Key.Return);
            Assert.False(field.IsFocused);
        }
    }

    /// <summary>On a French keyboard the A is where others have the Q.</summary>
    [Fact]
    public void Shortcuts_go_by_the_letters_of_the_keyboard_layout_and_the_game_by_the_places_of_the_keys()
    {
        var field = AddField(text: "old");
        Click(95, 10);
        Input.Feed(new InputEvent(InputKind.KeyDown) { Key = Key.LeftControl });
        Input.Feed(new InputEvent(InputKind.KeyDown) { Key = Key.Q, Meaning = Key.A });
        Frame.Run();
        Assert.True(Input.WentDown(Key.Q) && !Input.WentDown(Key.A));
        Type("new");
        Assert.Equal("new", field.Content);
    }

    [Theory]
    [InlineData(60, 1f)]
    [InlineData(47, 0.47f)]
    public void A_field_of_several_lines_scrolls_with_the_caret(int height, float scale)
    {
        Root.ScaleFactor = scale;
        var field = AddField(height: height, multiLine: true);
        Click(5, 10);
        for (var line = 0; line < 10; line++)
            Type($"line{line}\n");
        Type("end");
        Assert.EndsWith("line9\nend", field.TextComponent!.Content);
        Assert.InRange(field.TextComponent.Content.Count('\n'), 1, 3);
        Assert.Equal(field.TextComponent.Content.Length, field.TextComponent.Generator.VisibleCharacterCount);
        for (var line = 0; line < 10; line++)
            Press(Key.Up);
        Type("#");
        Assert.Contains("#", field.Content.Split('\n')[0]);
        Assert.StartsWith("line", field.TextComponent.Content);

        // Erasing most of the text brings the rest back into view.
        Press(Key.LeftControl, Key.A);
        Type("a\nb");
        Assert.Equal("a\nb", field.TextComponent.Content);
    }

    [Fact]
    public void Holding_the_mouse_beyond_the_edge_goes_on_selecting()
    {
        var field = AddField(text: Long);
        Mouse(InputKind.ButtonDown, 1, 10);
        Mouse(InputKind.PointerMove, 150, 10);
        for (var frame = 0; frame < 300; frame++)
            Frame.Run();
        Mouse(InputKind.ButtonUp, 150, 10);
        Type("#");
        Assert.Equal("#", field.Content);
    }

    [Fact]
    public void A_composition_stays_in_its_field_and_the_input_method_follows_the_caret()
    {
        var (low, high) = (AddField(), AddField(y: 100));
        Click(5, 10);
        Frame.Run();
        var start = TextInput.Current!.Caret;
        Assert.InRange(start.Y, 0, 30);
        Type("letters");
        Frame.Run();
        Assert.InRange(TextInput.Current!.Caret.X, start.X + 30, 100);
        Compose("ni");
        Assert.Equal("lettersni", low.TextComponent!.Content);

        // A click behind it in the same field ends it too.
        Click(90, 10);
        Assert.Equal("letters", low.TextComponent.Content);
        Type("!");
        Assert.Equal("letters!", low.Content);
        Press(Key.Backspace);
        Compose("ni");

        var owner = TextInput.Current;
        Click(5, 110);
        Frame.Run();
        Assert.Equal(("", "letters", ""), (high.TextComponent!.Content, low.TextComponent.Content, TextInput.Current!.Composition));
        Assert.NotSame(owner, TextInput.Current);
        Assert.InRange(TextInput.Current!.Caret.Y, 100, 130);
        high.Transform.Position += new System.Numerics.Vector3(0, 20, 0);
        Frame.Run();
        Assert.InRange(TextInput.Current!.Caret.Y, 120, 150);
    }

    [Fact]
    public unsafe void The_window_knows_the_caret_of_each_field()
    {
        AddField();
        AddField(y: 40);
        foreach (var y in new[] { 0, 40 })
        {
            Click(5, y + 10);
            Type("letters");
            Frame.Run();
            Frame.Run();
            SDL.SDL_Rect area;
            SDL.SDL3.SDL_GetTextInputArea(Display.Window, &area, null);
            Assert.InRange(area.x, 30, 100);
            Assert.InRange(Display.Height - area.y, y + 1, y + 30);
        }
    }

    [Fact]
    public void What_was_typed_before_the_focus_moved_stays_in_its_field_even_within_one_frame()
    {
        var (password, name) = (AddField(), AddField(y: 50));
        Click(5, 60);
        Input.Feed(new InputEvent(InputKind.Text) { Text = "Ling" });
        Input.Feed(new InputEvent(InputKind.ButtonDown) { Position = new Vector2(5, 10) });
        Type("secret");
        Assert.Equal(("Ling", "secret"), (name.Content, password.Content));

        Input.Feed(new InputEvent(InputKind.Text) { Text = "!" });
        Input.Feed(new InputEvent(InputKind.KeyDown) { Key = Key.Tab });
        Type("Ling");
        Type(" Yu");
        Assert.Equal(("Ling Yu", "secret!"), (name.Content, password.Content));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_field_that_is_locked_takes_no_more_text(bool byGroup)
    {
        var field = AddField();
        var group = field.GameObject.AddComponent<CanvasGroup>();
        var ended = "";
        field.EndEdit.Add(text => ended += text + ";");
        field.ValueChanged.Add(_ => (field.Interactable, group.Interactable) = (byGroup, !byGroup));
        Click(5, 10);
        Type("a");
        Type("b");
        Assert.Equal(("a", "a;", false), (field.Content, ended, field.IsFocused));
    }

    [Fact]
    public void A_script_may_shorten_the_text_while_it_is_selected()
    {
        var field = AddField(text: "abcdef");
        Click(90, 10);
        Press(Key.LeftShift, Key.Home);
        field.Content = "a";
        Type("xyz");
        Assert.Equal("xyz", field.Content);
    }

    [Fact]
    public void A_password_is_not_shown_and_ends_with_the_use_of_its_window()
    {
        var field = AddField();
        field.IsPassword = true;
        Click(1, 10);
        Type("oak");
        Assert.Equal(("oak", "•••"), (field.Content, field.TextComponent!.Content));
        field.IsPassword = false;
        field.GameObject.SetActive(false);
        field.GameObject.Free();
        field.GameObject.SetActive(true);
        Assert.Equal(("", ""), (field.Content, field.TextComponent.Content));
    }

    [Fact]
    public void Escape_takes_back_what_was_typed_since_the_last_click()
    {
        var field = AddField();
        foreach (var text in (string[])["a", "b", "c"])
        {
            Click(90, 10);
            Type(text);
            Press(text == "c" ? Key.Escape : Key.Return);
        }
        Assert.Equal("ab", field.Content);
    }

    [Theory]
    [InlineData("abc👨‍👩‍👧", 6, "abc")]
    [InlineData("abc👨‍👩‍👧", 11, "abc👨‍👩‍👧")]
    [InlineData("abcde\u0301f", 5, "abcd")]
    [InlineData("abcd👧f", 5, "abcd")]
    public void A_limit_cuts_no_character_in_two(string text, int limit, string expected)
    {
        var (typed, set) = (AddField(), AddField(y: 50));
        typed.CharacterLimit = set.CharacterLimit = limit;
        Click(5, 10);
        Type(text);
        set.Content = text;
        Assert.Equal((expected, expected), (typed.Content, set.Content));
    }
}
