namespace Engine;

// Cached delegates through which the frame loop calls the protected callbacks.
public abstract partial class Behaviour
{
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
}
