/*
 * Gives UI tests one UiScreen and short protected members that pass on to it, so that a test can
 * add controls, feed input, draw and then read pixels. The constructor makes the screen, which
 * lives until Dispose.
 */
using System.Numerics;

namespace Engine.Tests;

/// <summary>A test with a <see cref="UiScreen"/>.</summary>
public abstract class UiTest : GraphicsTest
{
    protected UiTest(int width = 320, int height = 200) => Ui = new UiScreen(width, height);

    protected RenderTexture Target => Ui.Target;

    protected Canvas Root => Ui.Root;

    private UiScreen Ui { get; }

    /// <inheritdoc cref="UiScreen.Add{T}"/>
    protected T Add<T>(float x, float y, float width, float height, Component? parent = null) where T : Component => Ui.Add<T>(x, y, width, height, parent);

    protected EventSystem AddEvents() => Ui.AddEvents();

    /// <summary>Feeds the mouse and runs a frame.</summary>
    private protected static void Mouse(InputKind kind, float x, float y, PointerButton button = PointerButton.Left)
    {
        // Fed before the frame runs, so that this frame can act on it and a caller can assert
        // right after.
        Input.Feed(new InputEvent(kind) { Position = new Vector2(x, y), Button = button });
        Frame.Run();
    }

    protected static void Click(float x, float y) => UiScreen.Click(x, y);

    protected static void Press(params Key[] keys) => UiScreen.Press(keys);

    protected void Draw(Color background) => Ui.Draw(background);

    protected Color32 Pixel(int x, int y) => Ui.Pixel(x, y);

    public override void Dispose()
    {
        // The screen goes first, while what the base class holds still exists.
        Ui.Dispose();
        base.Dispose();
    }
}
