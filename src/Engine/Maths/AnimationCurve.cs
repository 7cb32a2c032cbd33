/*
 * Evaluates a value over time by cubic interpolation between keys kept in a private array sorted
 * by time. The constructor and the Keys setter store a sorted copy, and AddKey inserts at the
 * right place, so the search in Evaluate can rely on the order. Evaluate first maps the time
 * through Wrapped, then clamps it to the end keys, and passes Hermite the two keys around it.
 */
namespace Engine;

/// <summary>How a curve or clip continues beyond its first and last key.</summary>
[ScriptType("Engine.WrapMode")]
public enum WrapMode { Default = 0, Once = 1, Loop = 2, PingPong = 4, ClampForever = 8 }

/// <summary>A key of a curve: a value at a time, with its in and out tangents.</summary>
[ScriptType("Engine.Keyframe")]
[method: ScriptMember]
public struct Keyframe(float time, float value, float inTangent = 0f, float outTangent = 0f)
{
    [ScriptMember] public float Time = time;
    public float Value = value;
    [ScriptMember] public float InTangent = inTangent;
    public float OutTangent = outTangent;
    public int TangentMode;
}

/// <summary>A cubic Hermite curve; it is clamped outside its keys by default and is 0 without keys.</summary>
[ScriptType("Engine.AnimationCurve")]
public sealed class AnimationCurve
{
    private Keyframe[] keys;

    [ScriptMember]
    public AnimationCurve(params Keyframe[] keys) => this.keys = Sorted(keys);

    [ScriptMember] public WrapMode PreWrapMode { get; set; } = WrapMode.ClampForever;

    [ScriptMember] public WrapMode PostWrapMode { get; set; } = WrapMode.ClampForever;

    /// <summary>The keys in order of time; reading gives a copy.</summary>
    [ScriptMember]
    public Keyframe[] Keys
    {
        // Edits to the copy leave the curve alone until the array is assigned back, which sorts it
        // again.
        get => (Keyframe[])keys.Clone();
        set => keys = Sorted(value);
    }

    [ScriptMember] public int Length => keys.Length;

    public Keyframe this[int index] => keys[index];

    [ScriptMember]
    public static AnimationCurve Linear(float fromTime, float fromValue, float toTime, float toValue)
    {
        // With both tangents equal to the slope between the keys, the cubic becomes a straight
        // line: (0, 0) to (2, 4) gives 2. Equal times would divide by zero, so they get a flat
        // slope.
        var slope = toTime == fromTime ? 0f : (toValue - fromValue) / (toTime - fromTime);
        return new AnimationCurve(new Keyframe(fromTime, fromValue, slope, slope), new Keyframe(toTime, toValue, slope, slope));
    }

    /// <summary>
    /// Both keys keep the default tangents of 0, so the curve eases in and out: a quarter of the
    /// way from 0 to 1 it has reached only about 0.156.
    /// </summary>
    [ScriptMember]
    public static AnimationCurve Smooth(float fromTime, float fromValue, float toTime, float toValue) =>
        new(new Keyframe(fromTime, fromValue), new Keyframe(toTime, toValue));

    /// <summary>Adds a key and returns its index, or −1 if that time has one already.</summary>
    [ScriptMember]
    public int AddKey(Keyframe key)
    {
        var index = 0;
        while (index < keys.Length && keys[index].Time < key.Time)
            index++;
        // The loop stopped at the first key that isn't earlier, so a duplicate time can only be
        // here; the curve is then left unchanged.
        if (index < keys.Length && keys[index].Time == key.Time)
            return -1;
        keys = [.. keys[..index], key, .. keys[index..]];
        return index;
    }

    [ScriptMember]
    public float Evaluate(float time)
    {
        if (keys.Length == 0)
            return 0f;
        time = Wrapped(time);
        // NaN fails all comparisons, so it would pass both clamps and, with a single key, the
        // search would read beyond the array.
        if (time <= keys[0].Time || float.IsNaN(time))
            return keys[0].Value;
        if (time >= keys[^1].Time)
            return keys[^1].Value;
        // The time now lies strictly between the first and last key, so there are at least two
        // keys and the search ends by the last. The left key is earlier than the time, so the
        // width in Hermite is above 0.
        var right = 1;
        while (keys[right].Time < time)
            right++;
        return Hermite(keys[right - 1], keys[right], time);
    }

    private float Wrapped(float time)
    {
        var start = keys[0].Time;
        var length = keys[^1].Time - start;
        // A single key has no length to repeat. A time exactly on the last key isn't wrapped, so a
        // loop gives the last value there and not the first.
        if (length <= 0f || (time >= start && time <= start + length))
            return time;
        var offset = time - start;
        // Floor rounds down, so times before the start wrap too. With keys from 0 to 2, Loop turns
        // 5 into 1 and −0.5 into 1.5, while PingPong turns 3.5 into 0.5. Other modes keep the
        // time, which Evaluate then clamps.
        return (time < start ? PreWrapMode : PostWrapMode) switch
        {
            WrapMode.Loop => start + offset - MathF.Floor(offset / length) * length,
            WrapMode.PingPong => start + length - MathF.Abs(offset - MathF.Floor(offset / (2f * length)) * 2f * length - length),
            _ => time,
        };
    }

    private static float Hermite(in Keyframe a, in Keyframe b, float time)
    {
        // An infinite tangent marks a step: the left value holds, and the infinity stays out of
        // the sum below.
        if (float.IsInfinity(a.OutTangent) || float.IsInfinity(b.InTangent))
            return a.Value;
        var width = b.Time - a.Time;
        var t = (time - a.Time) / width;
        var t2 = t * t;
        var t3 = t2 * t;
        // Tangents are slopes per unit of time but t runs from 0 to 1, hence the factor width.
        return (2f * t3 - 3f * t2 + 1f) * a.Value + (t3 - 2f * t2 + t) * width * a.OutTangent
            + (3f * t2 - 2f * t3) * b.Value + (t3 - t2) * width * b.InTangent;
    }

    /// <summary>
    /// The sort is stable, so keys with equal times, which are kept here, stay in the order given.
    /// </summary>
    private static Keyframe[] Sorted(Keyframe[] keys) => [.. keys.OrderBy(key => key.Time)];
}
