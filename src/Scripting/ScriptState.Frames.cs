using System.Collections;
using Engine;

namespace Scripting;

// The game's own scripts: their start, the beats that run them every frame, and what their coroutines wait for.
public sealed partial class ScriptState
{
    private const string BaseScript = "base/start.lua";

    private ScriptFunction? update;
    private ScriptFunction? lateUpdate;
    private ScriptFunction? fixedUpdate;
    private ScriptFunction? resume;

    /// <summary>Runs the routines behind waiting Lua coroutines. Once it is destroyed they are never resumed.</summary>
    public Behaviour? WaitHost { get; set; }

    /// <summary>Runs the base script, which all others depend on. The classes have their names by now.</summary>
    public void Start()
    {
        Log.Info("LuaState start");
        if (RunFile(BaseScript) is not ScriptTable steps)
            throw new ScriptException($"{BaseScript} returns no functions");
        update = steps.Get<ScriptFunction>("update");
        lateUpdate = steps.Get<ScriptFunction>("lateUpdate");
        fixedUpdate = steps.Get<ScriptFunction>("fixedUpdate");
        resume = steps.Get<ScriptFunction>("resume");
        steps.Dispose();
    }

    /// <summary>Runs the update beat. An error in one of its functions is logged and the others run.</summary>
    /// <param name="delta">Scaled length of the frame in seconds.</param>
    /// <param name="unscaledDelta">Length of the frame in seconds, ignoring the time scale.</param>
    public void StepUpdate(float delta, float unscaledDelta) => update?.Call(delta, unscaledDelta);

    /// <summary>Runs the late beat, after all frame callbacks.</summary>
    public void StepLateUpdate() => lateUpdate?.Call();

    /// <summary>Runs the fixed beat, ahead of a physics step of so many seconds.</summary>
    public void StepFixedUpdate(float step) => fixedUpdate?.Call(step);

    /// <summary>Starts a wait; the arguments are the coroutine's id and the wait instruction.</summary>
    private static int Wait(ScriptStack stack)
    {
        var state = Active;
        var number = stack.Number(1);
        var what = stack.Get<object?>(2);
        if (what is not (null or WaitInstruction or Routine))
            throw stack.Mismatch(2, "wait object");
        if (state.WaitHost == null)
            throw new ScriptException("there is no behaviour to run the wait on");
        state.WaitHost.StartRoutine(state.Resume(number, what));
        return 0;
    }

    private IEnumerator Resume(double number, object? what)
    {
        yield return what;
        if (IsAlive)
            resume?.Call(number);
    }
}
