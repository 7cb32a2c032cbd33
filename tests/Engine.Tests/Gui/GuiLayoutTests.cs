/*
 * Drives the GUI with simulated mouse and keyboard input and checks layout, hit testing, text
 * editing, error handling and allocations. Show attaches a Drawer whose OnGui runs the test's
 * drawing code, and the GuiUser helpers then send input or look up where a text was drawn. The
 * drawing lambdas capture local variables, so state such as a scroll position or a window's place
 * passes from one call to the next and can be asserted afterwards.
 */
using System.Numerics;
using static Testing.GuiUser;

namespace Engine.Tests;

public sealed class GuiLayoutTests : EngineTest
{
    private static readonly GuiStyle Bare = new();

    public GuiLayoutTests() => TestDisplay.Resize(320, 200);

    [Fact]
    public void A_row_shares_spare_room_and_settles_within_its_first_frame()
    {
        Show(() =>
        {
            GuiLayout.BeginArea(new Rect(10, 20, 300, 100));
            GuiLayout.BeginHorizontal();
            GuiLayout.Label("fixed", Bare, new GuiOptions(50, 30));
            // Neither a NaN nor a negative space may shift the row: the rest starts right after
            // the fixed label, at 10 + 50 = 60, and gets 300 - 50 = 250.
            GuiLayout.Space(float.NaN);
            GuiLayout.Space(-40);
            GuiLayout.Label("rest", Bare, new GuiOptions(Height: 30));
            GuiLayout.EndHorizontal();
            GuiLayout.BeginHorizontal();
            GuiLayout.FlexibleSpace();
            GuiLayout.Label("right", Bare, new GuiOptions(40, 20));
            GuiLayout.EndHorizontal();
            GuiLayout.EndArea();
        });
        Assert.Equal(new Rect(60, 20, 250, 30), Find("rest"));
        // The right edge is 310, less 40 gives 270. The second row starts 4 below the first, at 20
        // + 30 + 4.
        Assert.Equal(new Rect(270, 54, 40, 20), Find("right"));
    }

    [Fact]
    public void Windows_take_the_click_from_what_they_cover_and_follow_a_drag_at_any_scale()
    {
        var clicked = new List<string>();
        var upper = new Rect(100, 100, 200, 120);
        Show(() =>
        {
            // Halves everything, so the upper window covers (50, 50) to (150, 110) on screen and
            // the lower one reaches 150.
            Gui.Matrix = Matrix4.Scaling(new Vector3(0.5f, 0.5f, 1f));
            Gui.Window(1, new Rect(0, 0, 300, 300), _ => Button("lower"), "");
            upper = Gui.Window(2, upper, _ =>
            {
                // Comes before the button, which covers the same strip, so that the press starts a
                // drag.
                Gui.DragWindow(new Rect(0, 0, float.MaxValue, 25));
                Button("upper");
            }, "");
            Button("free");
        });
        Frame.Run();
        // The first click lies in both windows, the second only in the lower one, the third in
        // neither.
        Click(new Vector2(100, 90));
        Click(new Vector2(20, 20));
        Click(new Vector2(200, 20));
        Assert.Equal(["upper", "lower", "free"], clicked);
        // The strip of 25 spans 50 to 62.5 on screen, so y = 55 hits it. Moving 30 and -10 on
        // screen means 60 and -20 in GUI units.
        Drag(new Vector2(100, 55), new Vector2(130, 45));
        Assert.Equal(new Rect(160, 80, 200, 120), upper);

        void Button(string name)
        {
            if (Gui.Button(new Rect(0, 0, 1000, 1000), name))
                clicked.Add(name);
        }
    }

    [Fact]
    public void A_scroll_view_draws_and_hits_only_what_is_visible_and_finds_the_end_of_growing_content()
    {
        var (position, rows, clicked) = (Vector2.Zero, 1000, -1);
        Show(() =>
        {
            position = GuiLayout.BeginScrollView(position, options: new GuiOptions(200, 100));
            for (var i = 0; i < rows; i++)
            {
                if (GuiLayout.Button($"row {i}", Bare, new GuiOptions(Height: 20)))
                    clicked = i;
            }
            GuiLayout.EndScrollView();
        });
        Frame.Run();
        // Rows of 20 in a view of 100 show five, or six when two are cut.
        Assert.InRange(Texts.Length, 5, 6);
        Wheel(new Vector2(50, 50), -5);
        Click(new Vector2(50, 10));
        // This point is below the view, so it must leave the clicked row at 12.
        Click(new Vector2(50, 150));
        Assert.Equal(12, clicked);

        (rows, position) = (2000, GuiLayout.ScrollEnd);
        // The content is 40,000 high and scrolls to 39,900; the last row starts at 39,980, which
        // is 80 in the view.
        Assert.Equal(80f, Find("row 1999").Y);
        // Drags the scroll bar at the right edge to above the top, where the position must stop at
        // 0.
        Drag(new Vector2(194, 95), new Vector2(194, -50));
        Assert.Equal(0f, position.Y);
    }

    [Fact]
    public void A_text_field_edits_whole_characters_and_gives_up_the_keyboard()
    {
        var (text, isShown) = ("ab", true);
        Show(() => text = isShown ? Gui.TextField(new Rect(0, 0, 200, 24), text) : text);
        // No field has the keyboard yet, so this text must not arrive.
        Type("ignored");
        Click(new Vector2(150, 10));
        Assert.True(TextInput.Current is not null);
        // The line break becomes a space. Left then steps over it, and Backspace removes the emoji
        // whole, although it takes two chars.
        Type("中😀\n");
        Press(Key.Left);
        Press(Key.Backspace);
        Assert.Equal("ab中 ", text);
        // Selects from the caret to the start, so the cut takes everything but the space, and
        // pasting at the end puts it behind.
        Press(Key.LeftShift, Key.Home);
        Press(Key.LeftControl, Key.X);
        Press(Key.End);
        Press(Key.LeftControl, Key.V);
        Assert.Equal(" ab中", text);

        // The text shrinks from outside while the caret stands behind its end; Backspace must cope
        // with that.
        text = "";
        Press(Key.Backspace);
        isShown = false;
        Frame.Run();
        Assert.False(TextInput.Current is not null);
    }

    [Fact]
    public void An_exception_in_a_window_is_logged_once_and_leaves_the_rest_in_place()
    {
        Show(() =>
        {
            Gui.Window(1, new Rect(100, 100, 100, 80), _ =>
            {
                // The scroll view and the row are left open by the exception, and the label after
                // the window must still land in its place.
                GuiLayout.BeginScrollView(default);
                GuiLayout.BeginHorizontal();
                throw new InvalidOperationException("broken content");
            }, "");
            Gui.Label(new Rect(5, 6, 50, 20), "after", Bare);
        });
        Frame.Run();
        Click(new Vector2(150, 150));
        Assert.Equal(new Rect(5, 6, 50, 20), Find("after"));
        // Several frames have run by now, each with the same exception, yet only one error may be
        // logged.
        Assert.Contains("broken content", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void An_unchanged_layout_allocates_nothing()
    {
        // Created once outside the draw callback, so the window's delegate does not count as an
        // allocation of the frame.
        Action<int> content = static _ =>
        {
            GuiLayout.BeginScrollView(default);
            GuiLayout.Toolbar(0, ["one", "two"]);
            GuiLayout.TextField("text");
            GuiLayout.HorizontalSlider(0.5f, 0f, 1f);
            GuiLayout.EndScrollView();
        };
        Show(() => Gui.Window(1, new Rect(0, 0, 200, 150), content, "title"));
        Assert.Equal(0, Allocated(Frame.Run));
    }

    private static void Show(Action draw) => new GameObject("gui").AddComponent<Drawer>().Draw = draw;

    private sealed class Drawer : Behaviour
    {
        public Action? Draw { get; set; }

        /// <summary>
        /// Draw has to be set before the first GUI pass; Show does so as soon as the component is
        /// added.
        /// </summary>
        protected override void OnGui() => Draw!();
    }
}
