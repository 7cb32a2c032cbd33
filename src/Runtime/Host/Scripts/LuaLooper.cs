/*
 * Drives the scripts' state from the engine's callbacks. LuaState has to be set before OnStart,
 * which looks up the three event tables and the GameUpdate function once. After that each callback
 * steps the state itself, and the tables are only held here for others to read. OnDestroy disposes
 * them and lets go of the state.
 */
using Scripting;

namespace Brennik;

/// <summary>Raises the scripts' update, late-update and fixed-update events.</summary>
[CallbackOrder(FrameOrder.LuaLooper)]
public sealed class LuaLooper : Behaviour
{
    private ScriptFunction? luaUpdate;

    public ScriptState? LuaState { get; set; }

    public ScriptTable? UpdateEvent { get; private set; }

    public ScriptTable? LateUpdateEvent { get; private set; }

    public ScriptTable? FixedUpdateEvent { get; private set; }

    protected override void OnStart()
    {
        if (LuaState is not { } state)
            return;
        try
        {
            UpdateEvent = state.FindTable("UpdateBeat");
            LateUpdateEvent = state.FindTable("LateUpdateBeat");
            FixedUpdateEvent = state.FindTable("FixedUpdateBeat");
            luaUpdate = state.FindFunction("GameUpdate");
        }
        catch (ScriptException)
        {
            Destroy(this);
            throw;
        }
    }

    protected override void OnFrame()
    {
        // Checked anew in each callback, since the state may be gone or no longer alive while this
        // component still runs.
        if (LuaState is not { IsAlive: true } state)
            return;
        state.StepUpdate(Time.DeltaTime, Time.UnscaledDeltaTime);
        state.CollectReleased();
        luaUpdate?.Call();
    }

    protected override void OnLateFrame()
    {
        if (LuaState is not { IsAlive: true } state)
            return;
        state.StepLateUpdate();
        state.SweepDeadObjects();
    }

    protected override void OnPhysicsStep()
    {
        if (LuaState is { IsAlive: true } state)
            state.StepFixedUpdate(Time.PhysicsStep);
    }

    protected override void OnDestroy()
    {
        UpdateEvent?.Dispose();
        LateUpdateEvent?.Dispose();
        FixedUpdateEvent?.Dispose();
        // Cleared so that nobody gets a disposed table from the properties.
        UpdateEvent = LateUpdateEvent = FixedUpdateEvent = null;
        LuaState = null;
    }
}
