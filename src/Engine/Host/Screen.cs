namespace Engine;

/// <summary>The screen resolution, and requests to change it.</summary>
[ScriptType("Engine.Screen")]
public static class Screen
{
    /// <summary>Raised when the game requests a resolution: width, height, full screen. The window's owner applies it and reports the result.</summary>
    public static event Action<int, int, bool>? ResolutionRequested;

    /// <summary>Pixels.</summary>
    [ScriptMember] public static int Width { get; private set; } = 1280;

    /// <summary>Pixels.</summary>
    [ScriptMember] public static int Height { get; private set; } = 720;

    [ScriptMember] public static bool IsFullScreen { get; private set; }

    /// <summary>From 0 to 1; a negative value means the user's own setting. The device overlay dims the frame accordingly.</summary>
    public static float Brightness { get; set; } = -1f;

    /// <summary>Requests a resolution, which takes effect in the next frame.</summary>
    [ScriptMember]
    public static void SetResolution(int width, int height, bool fullScreen)
    {
        width = Math.Max(width, 1);
        height = Math.Max(height, 1);
        if (ResolutionRequested is { } request)
            request(width, height, fullScreen);
        else
            MainThread.Post(() => Report(width, height, fullScreen));
    }

    /// <summary>Reports the window's actual resolution; called at the start of a frame.</summary>
    public static void Report(int width, int height, bool fullScreen)
    {
        Width = width;
        Height = height;
        IsFullScreen = fullScreen;
    }
}
