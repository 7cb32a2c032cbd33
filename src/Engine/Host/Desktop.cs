using SDL;

namespace Engine;

/// <summary>The user's desktop environment.</summary>
public static class Desktop
{
    /// <summary>Opens a file or folder with its default application; does nothing if there is none.</summary>
    public static void Open(string path) => SDL3.SDL_OpenURL(new Uri(Path.GetFullPath(path)).AbsoluteUri);
}
