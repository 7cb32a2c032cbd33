/*
 * Uses SDL's clipboard while its video subsystem is initialised, and a field of this class
 * otherwise.
 */
using static SDL.SDL3;

namespace Player.Device;

[JavaName("com.brennik.android.ClipboardTool")]
internal static class ClipboardTool
{
    /// <summary>For runs without a window.</summary>
    private static string text = "";

    private static bool HasWindow => SDL_WasInit(SDL.SDL_InitFlags.SDL_INIT_VIDEO) != 0;

    public static void copyTextToClipboard(string text)
    {
        // Set in either case, but read back only without a window.
        ClipboardTool.text = text;
        if (HasWindow && !SDL_SetClipboardText(text))
            Log.Warning($"The clipboard could not be set: {SDL_GetError()}");
    }

    public static string getTextClipboard() => HasWindow ? SDL_GetClipboardText() ?? "" : text;
}
