using System.Collections;

namespace Engine;

/// <summary>A component that receives frame callbacks and can be disabled. Only overridden callbacks are called.</summary>
[ScriptType("Engine.Behaviour")]
public abstract class Behaviour : Component
{
    /// <summary>Disables a component without touching <see cref="Enabled"/>, which belongs to scripts.</summary>
    public static readonly Overridable<Behaviour, bool> SuspendedState =
        new(static target => ref target.isSuspended, static target => target.SyncEnabledState());

    // Through these the frame loop calls the protected callbacks.
    internal static readonly Action<Component> Start = static c => ((Behaviour)c).OnStart();
    internal static readonly Action<Component> PhysicsStep = static c => ((Behaviour)c).OnPhysicsStep();
    internal static readonly Action<Component> Frame = static c => ((Behaviour)c).OnFrame();
    internal static readonly Action<Component> LateFrame = static c => ((Behaviour)c).OnLateFrame();
    internal static readonly Action<Component> GuiPass = static c => ((Behaviour)c).OnGui();
    internal static readonly Action<Component> Focused = static c => ((Behaviour)c).OnFocusChanged(true);
    internal static readonly Action<Component> Unfocused = static c => ((Behaviour)c).OnFocusChanged(false);
    internal static readonly Action<Component> Paused = static c => ((Behaviour)c).OnPauseChanged(true);
    internal static readonly Action<Component> Resumed = static c => ((Behaviour)c).OnPauseChanged(false);
    internal static readonly Action<Component> BeforeCull = static c => ((Behaviour)c).OnBeforeCull();
    internal static readonly Action<Component> AfterRender = static c => ((Behaviour)c).OnAfterRender();
    internal static readonly Action<Component> WillRender = static c => ((Behaviour)c).OnWillRender();
    internal static readonly Action<Component> Quit = static c => ((Behaviour)c).OnQuit();

    private bool enabled = true;
    private bool isSuspended;

    /// <summary>Which of its <see cref="UseFields"/> the component has filled while it was set up.</summary>
    private ulong lastingFields;

    [Saved("enabled")]
    [ScriptMember]
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            if (IsAttached)
                SyncEnabledState();
        }
    }

    internal override bool IsSelfEnabled => enabled && !isSuspended;

    internal bool IsStarted { get; set; }

    internal bool HasRoutines { get; set; }

    /// <summary>A bit mask of the callback lists that contain this component.</summary>
    internal int ListBits { get; set; }

    /// <summary>Runs once, before the component's first callback of any frame phase.</summary>
    protected virtual void OnStart()
    {
    }

    /// <summary>Runs ahead of each physics step.</summary>
    protected virtual void OnPhysicsStep()
    {
    }

    protected virtual void OnFrame()
    {
    }

    /// <summary>Runs after all frame callbacks, routines and animations.</summary>
    protected virtual void OnLateFrame()
    {
    }

    /// <summary>Runs for each event of the immediate GUI.</summary>
    protected virtual void OnGui()
    {
    }

    /// <summary>Called on a camera's object before the camera culls.</summary>
    protected virtual void OnBeforeCull()
    {
    }

    /// <summary>Called on a camera's object after the camera has rendered.</summary>
    protected virtual void OnAfterRender()
    {
    }

    /// <summary>Called on a renderer's object before it is drawn for <see cref="Camera.Current"/>; its materials may still be changed.</summary>
    protected virtual void OnWillRender()
    {
    }

    protected virtual void OnFocusChanged(bool focused)
    {
    }

    protected virtual void OnPauseChanged(bool paused)
    {
    }

    protected virtual void OnQuit()
    {
    }

    /// <summary>
    /// Runs the routine immediately up to its first yield, then resumes it frame by frame. It stops when this component is
    /// destroyed or its object is deactivated, but not when only the component is disabled.
    /// </summary>
    public Routine StartRoutine(IEnumerator steps) => Routines.Start(this, steps);

    /// <summary>Starts a routine that nobody can wait for or stop singly, without allocating.</summary>
    public void StartPooledRoutine(IEnumerator steps) => Routines.StartPooled(this, steps);

    [ScriptMember] public void StopRoutine(Routine? routine) => routine?.Stop();

    [ScriptMember] public void StopAllRoutines() => Routines.StopAll(this);

    internal override void EndUse(Transform used)
    {
        base.EndUse(used);
        Callbacks.UseFields.Clear(this, lastingFields, used);
    }

    internal override void SetUp(Action<Component> callback)
    {
        var missing = Callbacks.UseFields.Missing(this);
        base.SetUp(callback);
        lastingFields |= missing & ~Callbacks.UseFields.Missing(this);
    }
}
