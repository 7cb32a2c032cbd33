using System.Numerics;

namespace Engine;

/// <summary>Starts tweens and advances all of them once a frame.</summary>
[ScriptType("Tween.Tweens")]
public static class Tweens
{
    private const float MaxStepSeconds = 0.1f;
    private const float MaxStepFraction = 0.25f;

    private static readonly List<Tween> Running = [];

    [ScriptMember]
    public static Tween Run(Action<float> setter, float from, float to, float seconds, Lifetime? lifetime = null) =>
        Start(setter, from, to, seconds, lifetime, static (from, to, fraction) => from + (to - from) * fraction);

    public static Tween Run(Action<long> setter, long from, long to, float seconds, Lifetime? lifetime = null) =>
        Start(setter, from, to, seconds, lifetime, static (from, to, fraction) => from + (long)((to - from) * (double)fraction));

    [ScriptMember]
    public static Tween Run(Action<Vector3> setter, Vector3 from, Vector3 to, float seconds, Lifetime? lifetime = null) =>
        Start(setter, from, to, seconds, lifetime, Vector3.Lerp);

    [ScriptMember]
    public static Tween Run(Action<Vector2> setter, Vector2 from, Vector2 to, float seconds, Lifetime? lifetime = null) =>
        Start(setter, from, to, seconds, lifetime, Vector2.Lerp);

    [ScriptMember]
    public static Tween Run(Action<Color> setter, Color from, Color to, float seconds, Lifetime? lifetime = null) =>
        Start(setter, from, to, seconds, lifetime, static (from, to, fraction) => Color.From(Vector4.Lerp(from.ToVector(), to.ToVector(), fraction)));

    /// <summary>Tweens a number from the value that the getter returns now.</summary>
    [ScriptMember]
    public static Tween To(Func<float> getter, Action<float> setter, float to, float seconds, Lifetime? lifetime = null) =>
        Run(setter, getter(), to, seconds, lifetime);

    /// <summary>Calls an action after a delay, unless the returned tween is stopped first.</summary>
    [ScriptMember]
    public static Tween DelayedCall(float seconds, Action action, Lifetime? lifetime = null) =>
        Add(new Tween(static _ => { }, seconds, lifetime) { IsDelay = true }).OnComplete(action);

    /// <summary>Stops all tweens where they are; none completes. Buttons and windows fade on.</summary>
    [ScriptMember]
    public static void StopAll()
    {
        foreach (var tween in Running)
        {
            if (!tween.IsFade)
                tween.Stop();
        }
    }

    /// <summary>
    /// By how much a frame advances a transition: by its own length, but at most by a tenth of a second or a quarter of the transition.
    /// Windows often open in a slow frame, and their short entrance would be over before anybody sees it.
    /// </summary>
    public static float StepOf(float frameSeconds, float transitionSeconds) =>
        MathF.Min(frameSeconds, MathF.Max(MaxStepSeconds, transitionSeconds * MaxStepFraction));

    internal static void Advance()
    {
        // A tween that starts meanwhile takes its first step in the next frame.
        var count = Running.Count;
        for (var i = 0; i < count; i++)
            Running[i].Advance();
        var kept = 0;
        for (var i = 0; i < Running.Count; i++)
        {
            if (Running[i].IsRunning)
                Running[kept++] = Running[i];
            else
                Running[i].Clear();
        }
        Running.RemoveRange(kept, Running.Count - kept);
    }

    // The fraction exceeds 1 where an ease overshoots, so only 1 itself is the end.
    private static Tween Start<T>(Action<T> setter, T from, T to, float seconds, Lifetime? lifetime, Func<T, T, float, T> interpolate) =>
        Add(new Tween(fraction => setter(fraction == 1f ? to : interpolate(from, to, fraction)), seconds, lifetime));

    private static Tween Add(Tween tween)
    {
        Running.Add(tween);
        return tween;
    }
}
