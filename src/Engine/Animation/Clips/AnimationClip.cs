namespace Engine;

/// <summary>Keyframed motion of the transforms of a hierarchy. Its tracks must not change once it has been played or measured.</summary>
[ScriptType("Engine.AnimationClip", OnDemand = true)]
public sealed class AnimationClip : DataAsset, IValidatedAsset
{
    public ClipTrack[] Tracks = [];

    /// <summary>Another clip whose tracks are played instead; this is how events are added to the clips of a model.</summary>
    public AnimationClip? Source;

    public AnimationEvent[] Events = [];

    /// <summary>How the legacy <see cref="Animation"/> continues after the end. Animator states have their own loop flag.</summary>
    [ScriptMember] public WrapMode WrapMode;

    private readonly List<(double Distance, AnimationEvent Event)> passed = [];
    private TransformCurve[]? curves;
    private float length;

    /// <summary>The time of the last key, in seconds.</summary>
    [ScriptMember]
    public float Length
    {
        get
        {
            Compile();
            return length;
        }
    }

    internal TransformCurve[] Curves => curves ?? Compile();

    void IValidatedAsset.Validate(Action<string> report) => ValidTracks(report);

    /// <summary>Converts the tracks for sampling, once.</summary>
    internal TransformCurve[] Compile()
    {
        if (curves is not null)
            return curves;
        if (Source != null)
        {
            var origin = FindOrigin();
            if (origin == null)
            {
                Log.Warning($"The clip '{Name}': its sources form a cycle.");
                return curves = [];
            }

            length = origin.Length;
            return curves = origin.Curves;
        }

        var tracks = ValidTracks(problem => Log.Warning($"The clip '{Name}': {problem}."));
        length = tracks.Select(static track => track.Times[^1]).Append(0f).Max();
        return curves = TransformCurve.From(tracks);
    }

    /// <summary>Maps a playback time, which may lie outside the clip, to seconds within it.</summary>
    internal float Wrap(double time, WrapMode mode)
    {
        var duration = Length;
        if (duration <= 0f)
            return 0f;
        return (float)(mode switch
        {
            WrapMode.Loop => Repeat(time, duration),
            WrapMode.PingPong => duration - Math.Abs(Repeat(time, 2.0 * duration) - duration),
            _ => Math.Clamp(time, 0.0, duration),
        });
    }

    /// <summary>
    /// The events that playback passes after one time up to and including another, in either direction, and in the order in which it does.
    /// One behind the last key belongs to the end. The next call fills the same list.
    /// </summary>
    internal List<(double Distance, AnimationEvent Event)> FindPassed(double from, double to, WrapMode mode, bool includesFrom)
    {
        passed.Clear();
        foreach (var candidate in Events ?? [])
        {
            if (candidate is null)
                continue;
            var moment = MathF.Min(candidate.Time, Length);
            if (!(includesFrom && moment == Wrap(from, mode)) && !Passes(moment, from, to, mode))
                continue;
            var distance = DistanceTo(moment, from, to, mode);
            var index = passed.Count;
            while (index > 0 && passed[index - 1].Distance > distance)
                index--;
            passed.Insert(index, (distance, candidate));
        }
        return passed;
    }

    private bool Passes(double moment, double from, double to, WrapMode mode)
    {
        if (Length > 0f && mode == WrapMode.Loop)
            return PassesRepeating(moment, from, to, Length);
        if (Length > 0f && mode == WrapMode.PingPong)
            return PassesRepeating(moment, from, to, 2.0 * Length) || PassesRepeating(-moment, from, to, 2.0 * Length);
        return (from < moment && moment <= to) || (to <= moment && moment < from);
    }

    /// <summary>How far playback goes until it passes a moment of the clip for the first time.</summary>
    private double DistanceTo(float moment, double from, double to, WrapMode mode)
    {
        var direction = to >= from ? 1.0 : -1.0;
        if (mode == WrapMode.PingPong)
            return Math.Min(Repeat(direction * (moment - from), 2.0 * Length), Repeat(direction * (-moment - from), 2.0 * Length));

        // The end of a loop comes before the start of the next one.
        return mode == WrapMode.Loop ? Repeat(direction * (MathF.Min(moment, MathF.BitDecrement(Length)) - from), Length) : direction * (moment - from);
    }

    private static bool PassesRepeating(double moment, double from, double to, double period) => to >= from
        ? Math.Floor((to - moment) / period) > Math.Floor((from - moment) / period)
        : Math.Ceiling((to - moment) / period) < Math.Ceiling((from - moment) / period);

    private static double Repeat(double time, double period) => time - Math.Floor(time / period) * period;

    private List<ClipTrack> ValidTracks(Action<string> report)
    {
        var valid = new List<ClipTrack>();
        foreach (var track in (Tracks ?? []).OfType<ClipTrack>())
        {
            if (track.FindProblem() is { } problem)
                report($"the {track.Property} track of '{track.Path}' {problem}");
            else
                valid.Add(track);
        }

        return valid;
    }

    /// <summary>The clip that has the tracks, at the end of the chain of sources; null if the chain is a cycle.</summary>
    private AnimationClip? FindOrigin()
    {
        var visited = new HashSet<AnimationClip>();
        var clip = this;
        while (clip.curves is null && clip.Source != null)
        {
            if (!visited.Add(clip))
                return null;
            clip = clip.Source;
        }

        return clip;
    }
}
