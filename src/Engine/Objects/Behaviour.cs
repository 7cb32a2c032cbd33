using System.Collections;

namespace Engine;

/// <summary>A component that the frame loop calls and that can be switched off. The loop calls only what a class overrides.</summary>
[ScriptType("Engine.Behaviour")]
public abstract partial class Behaviour : Component
{
    private bool enabled = true;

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
            if (GameObject is not null)
                FollowSwitches();
        }
    }

    internal override bool SwitchedOn => enabled;

    internal bool IsStarted { get; set; }

    internal bool HasRoutines { get; set; }

    /// <summary>The callback lists that hold this component, a bit each.</summary>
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

    /// <summary>On a camera's object: the camera is about to look for what it sees.</summary>
    protected virtual void OnBeforeCull()
    {
    }

    /// <summary>On a camera's object: the camera has been drawn.</summary>
    protected virtual void OnAfterRender()
    {
    }

    /// <summary>Beside a renderer: it is about to be drawn for <see cref="Camera.Current"/> and may still change its looks.</summary>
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
    /// Runs the routine at once up to its first wait, then goes on with it frame by frame. It ends when this component is
    /// destroyed or its object is switched off, not when only the component is.
    /// </summary>
    public Routine StartRoutine(IEnumerator steps) => Routines.Start(this, steps);

    [ScriptMember] public void StopRoutine(Routine? routine) => routine?.Stop();

    [ScriptMember] public void StopAllRoutines() => Routines.StopAll(this);
}
