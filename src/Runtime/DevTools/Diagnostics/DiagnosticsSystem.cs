using System.Numerics;

namespace Brennik;

/// <summary>The diagnostics bench of development builds: corner texts, and a window that a hot key or a triple tap opens.</summary>
[ScriptOpen]
public sealed class DiagnosticsSystem : Behaviour
{
    [Saved] private bool makePersistent = true;
    [Saved] private bool destroyOnRelease = true;
    [Saved] private DiagnosticsHotspot hotspot = new();
    [Saved] private DiagnosticsGeneric generic = new();
    [Saved] private DiagnosticsFPSProfiler fpsProfiler = new();
    [Saved] private DiagnosticsMemoryProfiler memoryProfiler = new();
    [Saved] private DiagnosticsLog log = new();

    private readonly DiagnosticsWorkbench workbench = new();
    private readonly DiagnosticsDockers dockers = new();
    private readonly Override<Behaviour, bool> gameInput = new(Behaviour.SuspendedState);

    public static DiagnosticsSystem? Instance { get; private set; }

    /// <summary>Whether the window is open. The game's UI gets no input meanwhile, or it would take the same clicks.</summary>
    public bool ShowWorkbench
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (value && EventSystem.Current is { } events)
                gameInput.Set(events, true);
            else
                gameInput.Clear();
        }
    }

    /// <summary>Opens the window on the tab with this caption.</summary>
    public void ShowTab(string tabName)
    {
        workbench.Select(tabName);
        ShowWorkbench = true;
    }

    protected override void OnCreate()
    {
        // A restart loads the first scene again, whose bench must not join the persistent one.
        if ((destroyOnRelease && !Application.IsDevelopmentBuild) || Instance != null)
        {
            Enabled = false;
            // What else is on its object is for developers too, unless no game runs without it.
            Destroy(Array.Exists(GameObject.GetComponents<Component>(), static part => part is GameRoot or Camera or EventSystem) ? this : GameObject);
            return;
        }
        Instance = this;
        if (makePersistent)
            GameObject.KeepAcrossScenes();
        fpsProfiler.Initialize();
        log.Initialize();
    }

    protected override void OnStart()
    {
        dockers.AddDocker(generic);
        dockers.AddDocker(fpsProfiler);
        dockers.AddDocker(memoryProfiler);
        workbench.AddTab(generic);
        workbench.AddTab(fpsProfiler);
        workbench.AddTab(memoryProfiler);
        workbench.AddTab(log);
    }

    protected override void OnFrame()
    {
        ShowWorkbench = ShowWorkbench || hotspot.IsTrigger();
        if (ShowWorkbench && generic.ErrorTips)
            log.HasError = false;
        fpsProfiler.Sample(Time.UnscaledDeltaTime);
    }

    protected override void OnGui()
    {
        if (generic.ErrorTips && log.HasError)
            hotspot.DrawTips(new Color(1f, 0f, 0f), blinkRate: 4f);
        else if (generic.HotspotTips)
            hotspot.DrawTips(Color.White, blinkRate: 1f);
        dockers.Draw();
        if (!ShowWorkbench)
            return;
        var reference = Screen.Width < Screen.Height ? new Vector2(768f, 1280f) : new Vector2(1280f, 768f);
        Gui.Matrix = Matrix4.Scaling(new Vector3(Screen.Width / reference.X, Screen.Height / reference.Y, 1f));
        ShowWorkbench = workbench.Draw(reference);
    }

    protected override void OnDestroy()
    {
        ShowWorkbench = false;
        log.Dispose();
        if (ReferenceEquals(Instance, this))
            Instance = null;
    }
}
