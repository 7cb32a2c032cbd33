using System.Numerics;

namespace Testing;

/// <summary>Works the immediate GUI like a user: finds controls by their captions, clicks, drags and types. Positions are from the upper left.</summary>
public static class GuiUser
{
    /// <summary>The texts that the last frame showed.</summary>
    public static string[] Texts => [.. Gui.Context.Painter.DrawnTexts.Select(static drawn => drawn.Text)];

    /// <summary>Runs a frame and returns where it shows a text that contains this one.</summary>
    public static Rect Find(string caption)
    {
        Frame.Run();
        var drawn = Gui.Context.Painter.DrawnTexts;
        var index = drawn.FindLastIndex(entry => entry.Text == caption);
        index = index >= 0 ? index : drawn.FindIndex(entry => entry.Text.Contains(caption));
        Assert.True(index >= 0, $"'{caption}' is not among: {string.Join(" | ", Texts)}");
        return drawn[index].Bounds;
    }

    public static void Click(string caption) => Click(Find(caption).Center);

    public static void Click(Vector2 position) => Drag(position, position);

    public static void Drag(Vector2 from, Vector2 to)
    {
        Feed(InputKind.ButtonDown, from);
        Feed(InputKind.PointerMove, to);
        Feed(InputKind.ButtonUp, to);
        Frame.Run();
    }

    public static void Wheel(Vector2 position, float notches)
    {
        Feed(InputKind.PointerMove, position);
        Input.Feed(new InputEvent(InputKind.Wheel) { Wheel = new Vector2(0f, notches) });
        Frame.Run();
    }

    public static void Type(string text)
    {
        Input.Feed(new InputEvent(InputKind.Text) { Text = text });
        Frame.Run();
    }

    /// <summary>Presses keys together and releases them, all within one frame.</summary>
    public static void Press(params Key[] keys)
    {
        foreach (var kind in (ReadOnlySpan<InputKind>)[InputKind.KeyDown, InputKind.KeyUp])
        {
            foreach (var key in keys)
                Input.Feed(new InputEvent(kind) { Key = key });
        }
        Frame.Run();
    }

    private static void Feed(InputKind kind, Vector2 position) =>
        Input.Feed(new InputEvent(kind) { Position = new Vector2(position.X, Screen.Height - position.Y) });
}
