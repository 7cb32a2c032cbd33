/*
 * Draws buttons through a panel's OnGui and checks where they appear, which presses they report
 * and which reach the world. The constructor adds the panel; the tests then send mouse input and
 * read its Clicks. GUI y runs downwards while Pixel, Click and Mouse count from the bottom, hence
 * 200 minus y.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class GuiTests : UiTest
{
    private sealed class Panel : Behaviour
    {
        public int Clicks;
        public Matrix4 Matrix = Matrix4.Identity;

        protected override void OnGui()
        {
            Gui.Matrix = Matrix;
            Gui.Button(new Rect(100, 0, 20, 20), "");
            if (Gui.Button(new Rect(10, 20, 40, 30), "", Style))
                Clicks++;
        }

        private static readonly GuiStyle Style = new() { Normal = new GuiLook { BackgroundColor = new Color(0, 0, 1) } };
    }

    private readonly Panel panel;

    public GuiTests() => panel = new GameObject("panel").AddComponent<Panel>();

    [Fact]
    public void A_press_is_reported_once_where_the_button_is_seen()
    {
        // Scaling applies before translation: the rect's x of 10 to 50 becomes 120 to 200 and its
        // y of 20 to 50 becomes 40 to 100. So (125, 45) lies on it and (15, 25) doesn't.
        panel.Matrix = Matrix4.Translation(new Vector3(100, 0, 0)) * Matrix4.Scaling(new Vector3(2, 2, 1));
        Draw(Color.Black);
        Assert.Equal((new Color32(0, 0, 255, 255), new Color32(0, 0, 0, 255)), (Pixel(125, 200 - 45), Pixel(15, 200 - 25)));
        Click(125, 200 - 45);
        Frame.Run();
        Assert.Equal(1, panel.Clicks);
        Click(15, 200 - 25);
        // A press on the button that is released elsewhere must not count either.
        Mouse(InputKind.ButtonDown, 125, 200 - 45);
        Mouse(InputKind.ButtonUp, 15, 200 - 25);
        Assert.Equal(1, panel.Clicks);
    }

    [Fact]
    public void A_press_on_it_is_no_tap_into_the_world()
    {
        var taps = 0;
        Action<Gesture> count = _ => taps++;
        GestureManager.SimpleTap += count;
        Frame.Run();
        Click(15, 200 - 25);
        Click(150, 50);
        GestureManager.SimpleTap -= count;
        Assert.Equal((1, 1), (panel.Clicks, taps));
    }
}
