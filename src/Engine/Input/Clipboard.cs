using SDL;

namespace Engine;

/// <summary>The system clipboard.</summary>
public static class Clipboard
{
    private static string fallback = "";

    /// <summary>Never null; without a window it is local to this process.</summary>
    public static string Text
    {
        get => Display.IsOpen ? SDL3.SDL_GetClipboardText() ?? "" : fallback;
        set
        {
            fallback = value ?? "";
            if (Display.IsOpen)
                SDL3.SDL_SetClipboardText(fallback);
        }
    }
}
