using System.Numerics;

namespace Engine.Tests;

public sealed class InputTests : EngineTest
{
    [Fact]
    public void A_key_that_is_pressed_and_released_within_a_frame_is_down_in_it_and_goes_up_in_the_next()
    {
        Press(Key.LeftControl);
        Press(Key.A);
        Assert.False(Input.WentDown(Key.A));
        Frame.Run();
        Assert.True(Input.WentDown(Key.A) && Input.IsDown(Key.A) && !Input.WentUp(Key.A));
        Assert.DoesNotContain(Input.Events.ToArray(), static e => e.Key == Key.A && e.WithControl);
        Frame.Run();
        Assert.True(Input.WentUp(Key.A) && !Input.IsDown(Key.A) && !Input.WentDown(Key.A));
        Press(Key.A);
        Input.Feed(new InputEvent(InputKind.KeyDown) { Key = Key.A });
        Frame.Run();
        Frame.Run();
        Assert.True(Input.IsDown(Key.A) && !Input.WentUp(Key.A));
    }

    [Fact]
    public void What_is_held_when_the_window_loses_the_focus_is_released()
    {
        Input.Feed(new InputEvent(InputKind.KeyDown) { Key = Key.LeftShift });
        Input.Feed(new InputEvent(InputKind.ButtonDown) { Button = PointerButton.Right });
        Frame.Run();
        Input.Feed(new InputEvent(InputKind.FocusLost));
        Frame.Run();
        Assert.True(Input.WentUp(Key.LeftShift) && !Input.IsDown(Key.LeftShift));
        Assert.True(Input.WentUp(PointerButton.Right) && !Input.IsDown(PointerButton.Right));
    }

    [Fact]
    public void A_tap_shorter_than_a_frame_is_seen_to_begin_and_then_to_end()
    {
        Touch(InputKind.TouchDown, 7001, 10);
        Touch(InputKind.TouchUp, 7001, 10);
        Touch(InputKind.TouchDown, 7001, 30);
        Frame.Run();
        Assert.Equal((0, TouchPhase.Began), (Input.GetTouch(0).Finger, Input.GetTouch(0).Phase));
        Frame.Run();
        Assert.Equal(TouchPhase.Ended, Input.GetTouch(0).Phase);
        Touch(InputKind.TouchDown, 7002, 50);
        Frame.Run();
        Assert.Equal([(0, 50f), (1, 30f)], Input.Touches.ToArray().Select(touch => (touch.Finger, touch.Position.X)).Order());
    }

    private static void Press(Key key)
    {
        Input.Feed(new InputEvent(InputKind.KeyDown) { Key = key });
        Input.Feed(new InputEvent(InputKind.KeyUp) { Key = key });
    }

    private static void Touch(InputKind kind, int device, float x) =>
        Input.Feed(new InputEvent(kind) { Finger = device, Position = new Vector2(x, 0) });
}
