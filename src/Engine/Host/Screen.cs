namespace Engine;

/// <summary>The size of the picture, and the wish for another one.</summary>
[ScriptType("Engine.Screen")]
public static class Screen
{
    /// <summary>Raised when the game wants another size: width, height, full screen. Whoever owns the window follows it and reports the result.</summary>
    public static event Action<int, int, bool>? ResolutionAsked;

    /// <summary>Pixels.</summary>
    [ScriptMember] public static int Width { get; private set; } = 1280;

    /// <summary>Pixels.</summary>
    [ScriptMember] public static int Height { get; private set; } = 720;

    [ScriptMember] public static bool IsFullScreen { get; private set; }

    /// <summary>From 0 to 1; less than 0 is what the user prefers. Whoever presents the picture darkens it.</summary>
    public static float Brightness { get; set; } = -1f;

    /// <summary>Asks for a picture of this size; it reads back changed from the next frame on.</summary>
    [ScriptMember]
    public static void SetResolution(int width, int height, bool fullScreen)
    {
        width = Math.Max(width, 1);
        height = Math.Max(height, 1);
        if (ResolutionAsked is { } ask)
            ask(width, height, fullScreen);
        else
            MainThread.Post(() => Report(width, height, fullScreen));
    }

    /// <summary>What the window has become; called at the start of a frame.</summary>
    public static void Report(int width, int height, bool fullScreen)
    {
        Width = width;
        Height = height;
        IsFullScreen = fullScreen;
    }
}
