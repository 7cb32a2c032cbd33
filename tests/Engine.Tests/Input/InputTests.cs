using System.Numerics;
using SDL;

namespace Engine.Tests;

public sealed class InputTests : EngineTest
{
    [Fact]
    public void A_key_that_is_pressed_and_released_within_a_frame_is_seen_as_both()
    {
        Input.Feed(new InputEvent(InputKind.KeyDown) { Key = Key.A });
        Input.Feed(new InputEvent(InputKind.KeyUp) { Key = Key.A });
        Assert.False(Input.WentDown(Key.A));
        Frame.Run();
        Assert.True(Input.WentDown(Key.A) && Input.WentUp(Key.A) && !Input.IsDown(Key.A));
        Frame.Run();
        Assert.False(Input.WentDown(Key.A) || Input.WentUp(Key.A));
    }

    [Theory]
    [InlineData(5, 0, 1)]
    [InlineData(5, 1, 1)]
    [InlineData(5, 2, 2)] // a double click within a long frame
    [InlineData(65, 0, 2)]
    public void A_click_that_the_window_system_repeats_at_once_counts_once(ulong repeatedAt, int devicePresses, int clicks)
    {
        WindowEvents.DevicePresses = devicePresses;
        PushButton(1, true, 1, 1);
        PushButton(1, false, 4, 1);
        PushButton(1, true, repeatedAt, 2);
        PushButton(1, false, repeatedAt + 1, 2);
        Frame.Run();
        Assert.Equal(clicks, Input.Events.ToArray().Count(static e => e.Kind == InputKind.ButtonDown));
        Assert.Equal(clicks, Input.Events.ToArray().Count(static e => e.Kind == InputKind.ButtonUp));
        Assert.True(Input.WentDown(PointerButton.Left) && Input.WentUp(PointerButton.Left) && !Input.IsDown(PointerButton.Left));
    }

    [Fact]
    public void A_button_that_is_held_during_a_repeated_click_is_released()
    {
        PushButton(3, true, 1, 1);
        PushButton(1, true, 100, 1);
        PushButton(1, false, 101, 1);
        PushButton(1, true, 102, 2);
        PushButton(1, false, 103, 2);
        PushButton(3, false, 200, 1);
        Frame.Run();
        Assert.True(Input.WentUp(PointerButton.Right) && !Input.IsDown(PointerButton.Right));
    }

    [Fact]
    public void Keys_held_when_the_window_loses_the_focus_are_released()
    {
        Input.Feed(new InputEvent(InputKind.KeyDown) { Key = Key.LeftShift });
        Frame.Run();
        Input.Feed(new InputEvent(InputKind.FocusLost));
        Frame.Run();
        Assert.True(Input.WentUp(Key.LeftShift) && !Input.IsDown(Key.LeftShift));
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

    private static unsafe void PushButton(byte button, bool isDown, ulong milliseconds, byte clicks)
    {
        var type = isDown ? SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN : SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP;
        var pushed = new SDL_Event
        {
            button = new SDL_MouseButtonEvent { type = type, timestamp = milliseconds * 1_000_000, button = button, down = isDown, clicks = clicks },
        };
        SDL3.SDL_PushEvent(&pushed);
    }

    private static void Touch(InputKind kind, int device, float x) =>
        Input.Feed(new InputEvent(kind) { Finger = device, Position = new Vector2(x, 0) });
}
