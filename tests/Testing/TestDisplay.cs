namespace Testing;

/// <summary>The offscreen display that all tests of a process share. Every test starts with it open, empty and at the same size.</summary>
public static class TestDisplay
{
    public const int DefaultWidth = 128;
    public const int DefaultHeight = 96;

    /// <summary>Gives the screen another size for the rest of the test.</summary>
    public static void Resize(int width, int height)
    {
        Screen.SetResolution(width, height, fullScreen: false);
        Display.FollowWindow();
        Screen.Report(width, height, fullScreen: false);
    }

    /// <summary>An OpenGL context is current on one thread, and the runner may give each test another.</summary>
    internal static void Acquire()
    {
        if (Display.IsOpen)
            Display.MakeCurrent(true);
        else
            Display.Open("Tests", DefaultWidth, DefaultHeight, offscreen: true, reportsErrors: true);
        Resize(DefaultWidth, DefaultHeight);
        // Where a test draws nothing, it would find the image of an earlier one.
        Targets.Bind(Display.Screen, default);
        Targets.Clear(true, true, Color.Clear);
        Display.Screen.ForgetContent();
    }

    internal static void Release() => Display.MakeCurrent(false);
}
