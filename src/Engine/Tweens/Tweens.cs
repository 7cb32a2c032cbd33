using System.Numerics;

namespace Engine;

/// <summary>Starts tweens and advances all of them once a frame.</summary>
[ScriptType("Tween.Tweens")]
public static class Tweens
{
    private static readonly List<Tween> Running = [];

    [ScriptMember]
    public static Tween Run(Action<float> setter, float from, float to, float seconds) =>
        Add(new Tween(fraction => setter(fraction >= 1f ? to : from + (to - from) * fraction), seconds));

    public static Tween Run(Action<long> setter, long from, long to, float seconds) =>
        Add(new Tween(fraction => setter(fraction >= 1f ? to : from + (long)((to - from) * (double)fraction)), seconds));

    public static Tween Run(Action<Vector2> setter, Vector2 from, Vector2 to, float seconds) =>
        Add(new Tween(fraction => setter(fraction >= 1f ? to : from + (to - from) * fraction), seconds));

    public static Tween Run(Action<Color> setter, Color from, Color to, float seconds) =>
        Add(new Tween(fraction => setter(fraction >= 1f ? to : Color.From(from.ToVector() + (to.ToVector() - from.ToVector()) * fraction)), seconds));

    /// <summary>Stops all tweens where they are; none completes.</summary>
    [ScriptMember]
    public static void StopAll()
    {
        foreach (var tween in Running)
            tween.Stop();
    }

    internal static void Advance()
    {
        // What starts meanwhile takes its first step in the next frame.
        var count = Running.Count;
        for (var i = 0; i < count; i++)
            Running[i].Advance();
        Running.RemoveAll(static tween => !tween.IsRunning);
    }

    private static Tween Add(Tween tween)
    {
        Running.Add(tween);
        return tween;
    }
}
