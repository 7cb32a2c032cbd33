/*
 * Plays scripted mouse, wheel and touch input into the engine and compares the gestures that come
 * out with an expected text. Play turns a string into input events and runs one frame per
 * comma-separated piece; the static events of GestureManager fire meanwhile, and the handlers
 * attached through Subscribe add a short text per gesture to heard or keep a count of their own.
 * Since static events outlive a test, Subscribe stores a removal for each handler, and Dispose
 * runs them.
 */
using System.Numerics;

namespace Engine.Tests;

public sealed class GestureTests : UiTest
{
    /// <summary>
    /// Each name must be a public event of GestureManager, since Subscribe finds it by reflection.
    /// TouchDown isn't listed: it is raised in every frame a finger is held and would fill the
    /// expected texts.
    /// </summary>
    private static readonly string[] Observed = ["TouchStart", "TouchUp", "SimpleTap", "SwipeStart", "Swipe", "SwipeEnd", "Pinch", "Cancel"];

    private readonly List<string> heard = [];
    private readonly List<Action> unsubscribe = [];

    public GestureTests()
    {
        AddEvents();
        Add<Image>(200f, 0f, 100f, 100f);
        // Runs before the handlers are attached, so nothing raised in this frame gets into heard.
        Frame.Run();
        foreach (var name in Observed)
        {
            Subscribe(name, gesture => heard.Add(name switch
            {
                "Swipe" => $"Swipe{gesture.FingerIndex}({gesture.SwipeVector.X})",
                "SwipeEnd" => $"SwipeEnd{gesture.FingerIndex}({gesture.Direction})",
                "Pinch" => $"Pinch({gesture.PinchDelta})",
                _ => $"{name}{gesture.FingerIndex}",
            }));
        }
    }

    public override void Dispose()
    {
        // Comes before base.Dispose, which ends in an assertion that can throw; the handlers would
        // then stay on the static events and hear later tests.
        unsubscribe.ForEach(action => action());
        base.Dispose();
    }

    /// <summary>Commas separate frames; an event is its kind, an x position and a finger. The UI covers x from 200 to 300.</summary>
    [Theory]
    [InlineData("ButtonDown 10, PointerMove 15, ButtonUp 15", "TouchStart0 SimpleTap0 TouchUp0")]
    [InlineData("ButtonDown 10 + ButtonUp 10", "TouchStart0 SimpleTap0 TouchUp0")]
    [InlineData("ButtonDown 50, PointerMove 30, , ButtonUp 25", "TouchStart0 SwipeStart0 Swipe0(-20) Swipe0(0) Swipe0(-5) SwipeEnd0(Left) TouchUp0")]
    [InlineData("PointerMove 10, Wheel 0, PointerMove 250, Wheel 0", "Pinch(30)")]
    [InlineData("ButtonDown 250, ButtonUp 250, ButtonDown 250, PointerMove 50, ButtonUp 50", "TouchStart0 TouchUp0 TouchStart0 TouchUp0")]
    [InlineData("ButtonDown 10, FocusLost 0, ButtonUp 10", "TouchStart0 Cancel0")]
    [InlineData("TouchDown 10 7, TouchCancel 10 7", "TouchStart0 Cancel0")]
    [InlineData(
        "TouchDown 50 7, TouchDown 70 8, TouchMove 20 7 + TouchMove 90 8, TouchUp 20 7, TouchMove 150 8, TouchUp 150 8",
        "TouchStart0 TouchStart1 Pinch(50) TouchUp0 TouchUp1")]
    [InlineData(
        "TouchDown 50 7, TouchMove 70 7, TouchDown 150 8, TouchUp 150 8 + TouchUp 70 7",
        "TouchStart0 SwipeStart0 Swipe0(20) TouchStart1 Swipe0(0) SimpleTap1 TouchUp1 SwipeEnd0(Right) TouchUp0")]
    [InlineData("TouchDown 50 7, TouchDown 150 8, TouchUp 150 8, , TouchUp 50 7", "TouchStart0 TouchStart1 SimpleTap1 TouchUp1 SimpleTap0 TouchUp0")]
    [InlineData(
        "TouchDown 50 7, TouchDown 70 8, TouchMove 90 8, TouchUp 90 8, TouchDown 80 8, TouchMove 100 8, TouchUp 100 8, TouchUp 50 7",
        "TouchStart0 TouchStart1 Pinch(20) TouchUp1 TouchStart1 Pinch(20) TouchUp1 TouchUp0")]
    [InlineData(
        "TouchDown 50 7, TouchDown 70 8, TouchMove 90 8, TouchUp 90 8, TouchMove 20 7, TouchDown 150 9, TouchUp 150 9, TouchUp 20 7",
        "TouchStart0 TouchStart1 Pinch(20) TouchUp1 TouchStart1 SimpleTap1 TouchUp1 TouchUp0")]
    [InlineData(
        "TouchDown 50 7, TouchDown 70 8, TouchMove 90 8, TouchUp 90 8, TouchDown 150 9, TouchUp 50 7, TouchUp 150 9",
        "TouchStart0 TouchStart1 Pinch(20) TouchUp1 TouchStart1 TouchUp0 SimpleTap1 TouchUp1")]
    [InlineData(
        "TouchDown 50 7, TouchDown 70 8, TouchMove 80 7 + TouchMove 100 8, TouchUp 80 7, TouchUp 100 8",
        "TouchStart0 TouchStart1 TouchUp0 TouchUp1")]
    [InlineData(
        "TouchDown 50 7, TouchDown 100 8, TouchMove 150 8, TouchUp 150 8, TouchDown 100 9, TouchMove 130 9, TouchUp 130 9, TouchMove 90 7",
        "TouchStart0 TouchStart1 Pinch(50) TouchUp1 TouchStart1 Pinch(30) TouchUp1")]
    [InlineData(
        "TouchDown 50 7, TouchDown 150 8, TouchUp 150 8, TouchMove 90 7",
        "TouchStart0 TouchStart1 SimpleTap1 TouchUp1 SwipeStart0 Swipe0(40)")]
    public void Mouse_and_fingers_become_gestures(string input, string expected)
    {
        // Finger ids come out as indexes, and a free index is given out again: 7 and 8 become 0
        // and 1, and 9 takes 1 once 8 is gone. Swipe carries the step since the last frame, so 50,
        // 30, a blank frame and 25 give -20, 0 and -5. Pinch carries the change in distance:
        // fingers at 50 and 70 that move to 20 and 90 go from 20 to 70 apart, hence Pinch(50),
        // while 80 and 100 keep the 20 and give none.
        Play(input);
        Assert.Equal(expected, string.Join(' ', heard));
    }

    [Fact]
    public void A_held_finger_is_reported_in_every_frame_until_the_host_is_disabled()
    {
        var held = 0;
        Subscribe("TouchDown", _ => held++);
        var host = GestureManager.FindOrCreate();
        host.RecognizeOverUi = true;
        // Five frames, as the two blanks at the end count too. The first press adds one to held,
        // the second press and its blanks add three, and the release adds none.
        Play("ButtonDown 250, ButtonUp 250, ButtonDown 10, , ");
        // The finger is still down here, so its touch ends in Cancel0 instead of TouchUp0, and the
        // input played next leaves no trace.
        GestureManager.FindOrCreate().Enabled = false;
        Play("ButtonUp 10, ButtonDown 10");
        Assert.Equal(4, held);
        Assert.Equal("TouchStart0 SimpleTap0 TouchUp0 TouchStart0 Cancel0", string.Join(' ', heard));
    }

    [Fact]
    public void Who_hears_gestures_over_the_UI_can_tell_them_from_others()
    {
        GestureManager.FindOrCreate().RecognizeOverUi = true;
        var pinches = new List<bool>();
        Subscribe("Pinch", gesture => pinches.Add(gesture.IsOverUi));
        // Both wheel events carry x 0, so it is the last pointer move, to 10 and then 250, that
        // decides whether they are over the UI. For two fingers, one over the UI is enough: 50
        // lies outside, 250 inside.
        Play("PointerMove 10, Wheel 0, PointerMove 250, Wheel 0, TouchDown 50 7, TouchDown 220 8, TouchMove 250 8");
        Assert.Equal([false, true, true], pinches);
    }

    private void Subscribe(string name, Action<Gesture> handler)
    {
        var gestureEvent = typeof(GestureManager).GetEvent(name)!;
        gestureEvent.AddEventHandler(null, handler);
        unsubscribe.Add(() => gestureEvent.RemoveEventHandler(null, handler));
    }

    private static void Play(string input)
    {
        // Empty pieces are kept here, so a blank between commas is a frame without input; the
        // inner split drops them.
        foreach (var frame in input.Split(','))
        {
            foreach (var happening in frame.Split('+', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
            {
                // The second word is parsed for every kind, so even FocusLost needs a number. With
                // y fixed at 50, within the image's height, x alone decides what is over the UI.
                var words = happening.Split(' ');
                Input.Feed(new InputEvent(Enum.Parse<InputKind>(words[0]))
                {
                    Position = new Vector2(float.Parse(words[1]), 50f),
                    Finger = words.Length > 2 ? int.Parse(words[2]) : 0,
                    Wheel = Vector2.UnitY,
                });
            }
            Frame.Run();
        }
    }
}
