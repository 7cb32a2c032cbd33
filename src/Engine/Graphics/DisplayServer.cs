using System.Runtime.InteropServices;
using SDL;

namespace Engine;

/// <summary>Ends the program when its X server has ended, as at some logouts.</summary>
internal static unsafe partial class DisplayServer
{
    /// <summary>By default Xlib calls "exit", which unloads the graphics driver while other threads still compile shaders in it: a crash.</summary>
    public static void HandleEnd()
    {
        if (SDL3.SDL_GetCurrentVideoDriver() == "x11")
            SetErrorHandler(&End);
    }

    [UnmanagedCallersOnly]
    private static int End(nint display)
    {
        Log.Warning("The display server has ended, and so does the game.");
        Preferences.Save();
        Exit(1);
        return 0;
    }

    [LibraryImport("libX11.so.6", EntryPoint = "XSetIOErrorHandler")]
    private static partial nint SetErrorHandler(delegate* unmanaged<nint, int> handler);

    [LibraryImport("libc", EntryPoint = "_exit")]
    private static partial void Exit(int code);
}
