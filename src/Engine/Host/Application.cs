namespace Engine;

/// <summary>The running application: its identity, its folders, and its focus, pause and low-memory notifications.</summary>
[ScriptType("Engine.Application")]
public static class Application
{
    private static ApplicationInfo info = new();

    /// <summary>Raised on the main thread when the program should free as much memory as it can.</summary>
    [ScriptMember] public static event Action? LowMemory;

    /// <summary>Raised when a script is about to end the process, after the game has been paused.</summary>
    public static event Action? Exiting;

    [ScriptMember] public static string ProductName => info.ProductName;

    public static string CompanyName => info.CompanyName;

    public static string EngineVersion => typeof(Application).Assembly.GetName().Version!.ToString(3);

    [ScriptMember] public static string Version => info.Version;

    [ScriptMember] public static string InstallerName => info.InstallerName;

    [ScriptMember] public static bool IsDevelopmentBuild => info.IsDevelopmentBuild;

    [ScriptMember] public static Platform Platform => info.Platform;

    [ScriptMember] public static string DataFolder => info.DataFolder;

    [ScriptMember] public static string StreamingAssetsFolder => info.StreamingAssetsFolder;

    [ScriptMember] public static string PersistentDataFolder => info.PersistentDataFolder;

    [ScriptMember] public static SystemLanguage SystemLanguage { get; internal set; } = SystemLanguages.FromEnvironment();

    /// <summary>True from <see cref="Start"/> until the program begins to end: objects that are made on first use are not made again after that.</summary>
    [ScriptMember] public static bool IsPlaying { get; private set; }

    /// <summary>Whether quitting was requested; the main loop ends after this frame.</summary>
    public static bool IsQuitting { get; private set; }

    /// <summary>Whether the game has been paused for the last time. The window goes on showing the frame before that, and no pause menu.</summary>
    internal static bool IsEnding { get; private set; }

    [ScriptMember] public static bool HasFocus { get; private set; } = true;

    [ScriptMember] public static bool IsPaused { get; private set; }

    /// <summary>Sets the application info before the first scene is loaded. It can't change until <see cref="End"/>.</summary>
    public static void Start(ApplicationInfo info)
    {
        if (IsPlaying)
            throw new InvalidOperationException("The application has already started.");
        MainThread.Claim();
        Application.info = info;
        Directory.CreateDirectory(info.PersistentDataFolder);
        Preferences.Open(info.PersistentDataFolder + "/preferences.json");
        IsPlaying = true;
    }

    /// <summary>Quits after this frame.</summary>
    [ScriptMember] public static void Quit() => IsQuitting = true;

    /// <summary>Ends play: notifies all components, destroys every object and writes the preferences.</summary>
    public static void End()
    {
        if (IsPlaying)
        {
            IsPlaying = false;
            CallbackList.Quit.Raise(Behaviour.Quit);
            Scenes.Reset();
            Preferences.Close();
        }
        RecurringErrors.Clear();
        IsQuitting = IsEnding = IsPaused = false;
        HasFocus = true;
    }

    /// <summary>Ends play and replaces the application info, without starting again.</summary>
    internal static void Reset(ApplicationInfo info)
    {
        End();
        Application.info = info;
    }

    /// <summary>The window has gained or lost the focus.</summary>
    public static void SetFocus(bool focused)
    {
        if (HasFocus == focused)
            return;
        HasFocus = focused;
        CallbackList.Focus.Raise(focused ? Behaviour.Focused : Behaviour.Unfocused);
    }

    /// <summary>The window was minimised or restored.</summary>
    public static void SetPaused(bool paused)
    {
        if (IsPaused == paused)
            return;
        IsPaused = paused;
        CallbackList.Pause.Raise(paused ? Behaviour.Paused : Behaviour.Resumed);
    }

    /// <summary>Games save when they are paused, so they are before the program ends, also if they have run on in a minimised window.</summary>
    public static void PauseBeforeEnd()
    {
        // Only once, also if a script ends the process in its pause callback.
        IsPaused &= IsEnding;
        IsEnding = true;
        SetPaused(true);
    }

    /// <summary>A script is about to end the process, so nothing of the usual end follows.</summary>
    public static void PrepareExit()
    {
        PauseBeforeEnd();
        Preferences.Save();
        // The driver is unloaded as the process ends, and crashes if a thread still uses it.
        ShaderPrecompiler.Stop();
        Exiting.Raise();
    }

    /// <summary>Raises <see cref="LowMemory"/> at the start of the next frame. May be called from any thread.</summary>
    public static void ReportLowMemory() => MainThread.Post(static () => LowMemory.Raise());
}
