namespace Engine;

/// <summary>
/// Interpolates a value from a start to an end over time. The last step writes exactly the end. It stops, without completing, when the
/// use of its owner ends, or else with the game.
/// </summary>
[ScriptType("Tween.Tween")]
public sealed class Tween : IHandle
{
    private Action<float> apply;
    private readonly float seconds;
    private Lifetime lifetime;
    private bool outlivesOwner;
    private double elapsed; // as a float it would lose the steps of a fast display in a delay of hours
    private int loopsLeft = 1;
    private bool isBackAndForth;
    private bool isBackwards;
    private bool usesRealTime;
    private bool usesUiTime;
    private Action? updated;
    private Action? completed;

    internal Tween(Action<float> apply, float seconds, Lifetime? lifetime)
    {
        this.apply = apply;
        this.lifetime = lifetime ?? Lifetime.Game;
        this.seconds = MathF.Max(seconds, 0f);
    }

    /// <summary>Raised once, after the end was written; not if the tween was stopped.</summary>
    [ScriptMember]
    public event Action? Completed
    {
        add => completed += IsRunning ? value : null;
        remove => completed -= value;
    }

    [ScriptMember] public bool IsRunning { get; private set; } = true;

    /// <summary>Ends the tween where it is.</summary>
    [ScriptMember] public void Stop() => IsRunning = false;

    [ScriptMember]
    public Tween SetEase(Ease ease)
    {
        Curve = ease;
        return this;
    }

    /// <param name="count">−1 loops forever.</param>
    /// <param name="backAndForth">Yo-yo: every second loop runs backwards.</param>
    [ScriptMember]
    public Tween SetLoops(int count, bool backAndForth = false)
    {
        loopsLeft = count < 0 ? int.MaxValue : Math.Max(count, 1);
        isBackAndForth = backAndForth;
        return this;
    }

    /// <summary>Uses unscaled time, so the tween also runs at time scale 0.</summary>
    [ScriptMember]
    public Tween SetRealTime(bool real = true)
    {
        usesRealTime = real;
        return this;
    }

    /// <summary>Runs the tween as the UI does; see <see cref="Time.UiDeltaTime"/>.</summary>
    public Tween SetUiTime(bool ui = true)
    {
        usesUiTime = ui;
        return this;
    }

    /// <summary>Stops the tween, without completing it, when this object is destroyed or a pool takes it back.</summary>
    [ScriptMember]
    public Tween SetOwner(EngineObject target)
    {
        (lifetime, outlivesOwner) = (Lifetime.OfUse(target), false);
        return this;
    }

    /// <summary>Completes all the same if its lifetime ends before, but writes nothing more.</summary>
    public Tween SetOutlivesOwner()
    {
        outlivesOwner = true;
        return this;
    }

    /// <summary>
    /// Fades something on the screen, in linear steps. It skips to the end once that is hidden, so that it doesn't come back half faded, and
    /// <see cref="Tweens.StopAll"/> lets it go on.
    /// </summary>
    internal Tween SetFaded()
    {
        IsFade = true;
        return SetEase(Ease.Linear);
    }

    [ScriptMember]
    public Tween OnComplete(Action? action)
    {
        Completed += action;
        return this;
    }

    /// <summary>Adds an action that runs after each step has written its value.</summary>
    [ScriptMember]
    public Tween OnUpdate(Action? action)
    {
        updated += IsRunning ? action : null;
        return this;
    }

    internal bool IsFade { get; private set; }

    private Ease Curve { get; set; }

    /// <summary>It only waits, so no slow frame holds it up.</summary>
    internal bool IsDelay { private get; init; }

    /// <summary>Drops the callbacks of an ended tween: they may hold it, and a script's handle would then keep all of them alive.</summary>
    internal void Clear()
    {
        apply = static _ => { };
        updated = completed = null;
        lifetime = default;
    }

    internal void Advance()
    {
        var hasLostOwner = lifetime.HasEnded;
        if (hasLostOwner && (!outlivesOwner || loopsLeft == int.MaxValue))
            Stop();
        if (!IsRunning)
            return;
        var frame = usesRealTime ? Time.UnscaledDeltaTime : usesUiTime ? Time.UiDeltaTime : Time.DeltaTime;
        elapsed += IsDelay ? frame : Tweens.StepOf(frame, seconds);
        if (IsFade && lifetime.Owner is Behaviour { IsRunning: false })
            elapsed = seconds;
        try
        {
            var hasEnded = elapsed >= seconds;
            var fraction = hasEnded ? 1f : (float)(elapsed / seconds);
            if (!hasLostOwner)
            {
                apply(Eased(isBackwards ? 1f - fraction : fraction));
                updated.Raise();
            }
            if (hasEnded)
                EndLoop();
        }
        catch (Exception e)
        {
            Stop();
            Log.Exception(e, lifetime.Owner);
        }
    }

    private void EndLoop()
    {
        if (loopsLeft != int.MaxValue)
            loopsLeft--;
        if (loopsLeft > 0)
        {
            elapsed = seconds > 0f ? elapsed % seconds : 0.0;
            isBackwards = isBackAndForth && !isBackwards;
            return;
        }
        // The last step may have stopped it, or freed its owner.
        if (!IsRunning || (lifetime.HasEnded && !outlivesOwner))
            return;
        IsRunning = false;
        completed.Raise();
    }

    private float Eased(float x) => Curve switch
    {
        Ease.Linear => x,
        Ease.InQuad => x * x,
        Ease.InOutQuad => x < 0.5f ? 2f * x * x : 1f - 2f * (1f - x) * (1f - x),
        Ease.OutCubic => 1f - (1f - x) * (1f - x) * (1f - x),
        Ease.InOutSine => 0.5f - 0.5f * MathF.Cos(MathF.PI * x),
        Ease.OutBack => x >= 1f ? 1f : 1f + 2.70158f * MathF.Pow(x - 1f, 3f) + 1.70158f * (x - 1f) * (x - 1f),
        _ => 1f - (1f - x) * (1f - x),
    };
}
