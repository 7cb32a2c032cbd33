using System.Numerics;
using System.Runtime.InteropServices;
using SDL;

namespace Engine;

/// <summary>Dispatches the window's events: keys and pointers to <see cref="Input"/>, the rest to <see cref="Application"/> and <see cref="Display"/>.</summary>
internal static unsafe class WindowEvents
{
    private static TextInput? textInput;
    private static Rect caret;

    public static void Deliver()
    {
        if (!Display.IsOpen)
            return;
        SDL_Event inputEvent;
        while (SDL3.SDL_PollEvent(&inputEvent))
            Apply(inputEvent);
        Display.FollowWindow();
        UpdateTextInput();
    }

    private static void Apply(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
            case SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                Application.Quit();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED: Application.SetFocus(true); break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                Input.Feed(new InputEvent(InputKind.FocusLost));
                Application.SetFocus(false);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED: Application.SetPaused(true); break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED: Application.SetPaused(false); break;
            case SDL_EventType.SDL_EVENT_LOW_MEMORY: Application.ReportLowMemory(); break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
            case SDL_EventType.SDL_EVENT_KEY_UP:
                // Scancodes and our keys are both USB HID usage ids.
                Input.Feed(new InputEvent(e.key.down ? InputKind.KeyDown : InputKind.KeyUp) { Key = (Key)(int)e.key.scancode, Meaning = MeaningOf(e.key), IsRepeat = e.key.repeat });
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                Input.Feed(new InputEvent(InputKind.Text) { Text = Marshal.PtrToStringUTF8((nint)e.text.text) });
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                Input.Feed(new InputEvent(InputKind.Composition) { Text = Marshal.PtrToStringUTF8((nint)e.edit.text) });
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION when !IsTouch(e.motion.which):
                Input.Feed(new InputEvent(InputKind.PointerMove) { Position = ToScreen(e.motion.x, e.motion.y) });
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when !IsTouch(e.button.which):
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when !IsTouch(e.button.which):
                FeedButton(e.button);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                Input.Feed(new InputEvent(InputKind.Wheel) { Wheel = new Vector2(e.wheel.x, e.wheel.y) });
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN: FeedTouch(InputKind.TouchDown, e.tfinger); break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION: FeedTouch(InputKind.TouchMove, e.tfinger); break;
            case SDL_EventType.SDL_EVENT_FINGER_UP: FeedTouch(InputKind.TouchUp, e.tfinger); break;
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED: FeedTouch(InputKind.TouchCancel, e.tfinger); break;
        }
    }

    private static Key MeaningOf(in SDL_KeyboardEvent e)
    {
        if ((e.mod & SDL_Keymod.SDL_KMOD_CTRL) != 0 && e.key is >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z)
            return Key.A + (int)(e.key - SDL_Keycode.SDLK_A);
        if ((e.mod & SDL_Keymod.SDL_KMOD_NUM) != 0)
            return Key.None;
        return (Key)(int)e.scancode switch
        {
            Key.Keypad1 => Key.End,
            Key.Keypad2 => Key.Down,
            Key.Keypad4 => Key.Left,
            Key.Keypad6 => Key.Right,
            Key.Keypad7 => Key.Home,
            Key.Keypad8 => Key.Up,
            Key.KeypadPeriod => Key.Delete,
            _ => Key.None,
        };
    }

    private static void FeedButton(in SDL_MouseButtonEvent e)
    {
        PointerButton? button = e.Button switch
        {
            SDLButton.SDL_BUTTON_LEFT => PointerButton.Left,
            SDLButton.SDL_BUTTON_RIGHT => PointerButton.Right,
            SDLButton.SDL_BUTTON_MIDDLE => PointerButton.Middle,
            _ => null,
        };
        if (button is { } known)
            Input.Feed(new InputEvent(e.down ? InputKind.ButtonDown : InputKind.ButtonUp) { Button = known, Position = ToScreen(e.x, e.y) });
    }

    private static void FeedTouch(InputKind kind, in SDL_TouchFingerEvent e) => Input.Feed(new InputEvent(kind)
    {
        Finger = (int)(ulong)e.fingerID,
        Position = new Vector2(e.x * Display.Width, (1f - e.y) * Display.Height),
    });

    // Touches also arrive as mouse events; one of the two is enough.
    private static bool IsTouch(SDL_MouseID mouse) => mouse == SDL3.SDL_TOUCH_MOUSEID;

    /// <summary>Converts window coordinates (y down) to screen pixels (y up).</summary>
    private static Vector2 ToScreen(float x, float y)
    {
        int width, height;
        SDL3.SDL_GetWindowSize(Display.Window, &width, &height);
        return new Vector2(x * Display.Width / Math.Max(width, 1), Display.Height - y * Display.Height / Math.Max(height, 1));
    }

    private static void UpdateTextInput()
    {
        if (textInput is { IsCompositionEnding: true })
        {
            SDL3.SDL_ClearComposition(Display.Window);
            textInput.IsCompositionEnding = false;
        }
        if (textInput != TextInput.Current)
        {
            // Also between two fields, so that the input method begins anew in each.
            if (textInput is not null)
                SDL3.SDL_StopTextInput(Display.Window);
            (textInput, caret) = (TextInput.Current, default);
            if (textInput is not null)
                SDL3.SDL_StartTextInput(Display.Window);
        }
        if (textInput is null || textInput.Caret == caret)
            return;
        caret = textInput.Caret;
        int width, height;
        SDL3.SDL_GetWindowSize(Display.Window, &width, &height);
        var scale = new Vector2((float)width / Display.Width, (float)height / Display.Height);
        var area = new SDL_Rect
        {
            x = (int)(caret.X * scale.X),
            y = (int)((Display.Height - caret.Max.Y) * scale.Y),
            w = Math.Max((int)(caret.Width * scale.X), 1),
            h = (int)(caret.Height * scale.Y),
        };
        SDL3.SDL_SetTextInputArea(Display.Window, &area, 0);
    }
}
