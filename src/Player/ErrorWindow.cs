using System.Text;
using SDL;

namespace Player;

/// <summary>A window that says why the game can't run, for players, who mostly see no terminal. It needs no graphics driver.</summary>
internal static unsafe class ErrorWindow
{
    private const int MaxLineLength = 80;

    /// <summary>Returns once the player has closed it, or at once if there is no display for it either.</summary>
    public static void Show(string message)
    {
        try
        {
            SDL3.SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, "The game can't run", Wrap(message), null);
        }
        catch (Exception e) when (e is DllNotFoundException or TypeInitializationException)
        {
            // It may be the library of windows that is missing.
        }
    }

    /// <summary>The system's message box is as wide as the longest line.</summary>
    private static string Wrap(string text)
    {
        var result = new StringBuilder();
        var length = 0;
        foreach (var word in text.Split(' '))
        {
            if (length > 0 && length + word.Length >= MaxLineLength)
            {
                result.Append('\n');
                length = 0;
            }
            else if (length > 0)
            {
                result.Append(' ');
            }
            result.Append(word);
            length += word.Length + 1;
        }
        return result.ToString();
    }
}
