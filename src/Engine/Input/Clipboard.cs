using SDL;

namespace Engine;

/// <summary>Text that the user carries from one place or program to another.</summary>
public static class Clipboard
{
    private static string own = "";

    /// <summary>Never null; without a window it only serves the program itself.</summary>
    public static string Text
    {
        get => Display.IsOpen ? SDL3.SDL_GetClipboardText() ?? "" : own;
        set
        {
            own = value ?? "";
            if (Display.IsOpen)
                SDL3.SDL_SetClipboardText(own);
        }
    }
}
