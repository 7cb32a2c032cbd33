namespace Engine;

/// <summary>The running program: what it is, where its files are, and what the system tells it.</summary>
[ScriptType("Engine.Application")]
public static class Application
{
    private static ApplicationFacts facts = new();

    /// <summary>Raised on the main thread when the program should give back what it can.</summary>
    [ScriptMember] public static event Action? LowMemory;

    [ScriptMember] public static string ProductName => facts.ProductName;

    [ScriptMember] public static string Version => facts.Version;

    [ScriptMember] public static string InstallerName => facts.InstallerName;

    [ScriptMember] public static bool IsDevelopmentBuild => facts.IsDevelopmentBuild;

    [ScriptMember] public static Platform Platform => facts.Platform;

    [ScriptMember] public static string DataFolder => facts.DataFolder;

    [ScriptMember] public static string StreamingAssetsFolder => facts.StreamingAssetsFolder;

    [ScriptMember] public static string PersistentDataFolder => facts.PersistentDataFolder;

    [ScriptMember] public static SystemLanguage SystemLanguage { get; internal set; } = SystemLanguages.FromEnvironment();

    /// <summary>True from <see cref="Start"/> until the program begins to end: objects that are made on first use are not made again after that.</summary>
    [ScriptMember] public static bool IsPlaying { get; private set; }

    /// <summary>Somebody asked for the end of the program; its loop ends after this frame.</summary>
    public static bool IsQuitting { get; private set; }

    [ScriptMember] public static bool HasFocus { get; private set; } = true;

    [ScriptMember] public static bool IsPaused { get; private set; }

    /// <summary>Fixes the facts, before the first scene is loaded. They can't change until <see cref="End"/>.</summary>
    public static void Start(ApplicationFacts facts)
    {
        if (IsPlaying)
            throw new InvalidOperationException("The application has already started.");
        MainThread.Claim();
        Application.facts = facts;
        Directory.CreateDirectory(facts.PersistentDataFolder);
        Preferences.Open(facts.PersistentDataFolder + "/preferences.json");
        IsQuitting = IsPaused = false;
        HasFocus = IsPlaying = true;
    }

    /// <summary>Asks for the end of the program after this frame.</summary>
    [ScriptMember] public static void Quit() => IsQuitting = true;

    /// <summary>Ends play: tells all components, destroys every object and writes the preferences.</summary>
    public static void End()
    {
        if (!IsPlaying)
            return;
        IsPlaying = false;
        CallbackList.Quit.Raise(Behaviour.Quit);
        Scenes.Reset();
        Preferences.Close();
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

    /// <summary>Raises <see cref="LowMemory"/> at the start of the next frame. May be called from any thread.</summary>
    public static void ReportLowMemory() => MainThread.Post(static () => Events.Raise(LowMemory));
}
