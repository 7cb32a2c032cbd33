using System.Collections;
using Engine;

namespace Scripting;

// The game's own scripts: their start, the beats that run them every frame, and what their coroutines wait for.
public sealed partial class ScriptState
{
    private const string BaseScript = "base/start.lua";

    private readonly Stack<CoroutineWait> freeWaits = new();

    private ScriptFunction? update;
    private ScriptFunction? lateUpdate;
    private ScriptFunction? fixedUpdate;
    private ScriptFunction? endBeats;
    private ScriptFunction? resume;

    /// <summary>Runs the routines behind waiting Lua coroutines. Once it is destroyed they are never resumed.</summary>
    public Behaviour? WaitHost { get; set; }

    /// <summary>Makes bytes of a table of numbers, strings, booleans, vectors, colours and such tables; others are an error.</summary>
    public ScriptFunction? Encode { get; private set; }

    /// <summary>Makes such a table of its bytes.</summary>
    public ScriptFunction? Decode { get; private set; }

    /// <summary>Runs the base script, which all others depend on. The classes have their names by now.</summary>
    public void Start()
    {
        Log.Info("LuaState start");
        if (RunFile(BaseScript) is not ScriptTable steps)
            throw new ScriptException($"{BaseScript} returns no functions");
        update = steps.Get<ScriptFunction>("update");
        lateUpdate = steps.Get<ScriptFunction>("lateUpdate");
        fixedUpdate = steps.Get<ScriptFunction>("fixedUpdate");
        endBeats = steps.Get<ScriptFunction>("endBeats");
        resume = steps.Get<ScriptFunction>("resume");
        Encode = steps.Get<ScriptFunction>("encode");
        Decode = steps.Get<ScriptFunction>("decode");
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

    /// <summary>Calls no function of a beat any more, also not the rest of one that is running.</summary>
    public void EndBeats() => endBeats?.Call();

    /// <summary>Starts a wait; the arguments are the coroutine's id and the wait instruction.</summary>
    private static int Wait(ScriptStack stack)
    {
        var number = stack.Number(1);
        var what = stack.Get<object?>(2);
        if (what is not (null or WaitInstruction or Routine))
            throw stack.Mismatch(2, "wait object");
        Active.TakeWait().Start(number, what);
        return 0;
    }

    /// <summary>Starts a wait; the arguments are the coroutine's id and seconds of game time.</summary>
    private static int WaitForSeconds(ScriptStack stack)
    {
        var (number, seconds) = (stack.Number(1), stack.Float(2));
        Active.TakeWait().StartTimer(number, seconds);
        return 0;
    }

    private CoroutineWait TakeWait()
    {
        if (WaitHost == null)
            throw new ScriptException("there is no behaviour to run the wait on");
        return freeWaits.TryPop(out var free) ? free : new CoroutineWait(this);
    }

    /// <summary>A routine that waits once and resumes a Lua coroutine. It is pooled, since scripts wait in every frame.</summary>
    private sealed class CoroutineWait(ScriptState state) : IEnumerator, IDisposable
    {
        private readonly WaitSeconds timer = new(0f);
        private double coroutine;
        private bool hasYielded;

        public object? Current { get; private set; }

        public void Start(double number, object? what)
        {
            (coroutine, Current, hasYielded) = (number, what, false);
            state.WaitHost!.StartPooledRoutine(this);
        }

        public void StartTimer(double number, float seconds)
        {
            timer.Restart(seconds);
            Start(number, timer);
        }

        public bool MoveNext()
        {
            if (!hasYielded)
            {
                hasYielded = true;
                return true;
            }
            if (state.IsAlive)
                state.resume?.Call(coroutine);
            return false;
        }

        public void Reset() => throw new NotSupportedException();

        public void Dispose()
        {
            Current = null;
            state.freeWaits.Push(this);
        }
    }
}
