/*
 * Turns the valid tracks of a clip into curves and computes their values between keys. From builds
 * the curves of a clip together, because the constructor needs the set of key times seen so far to
 * let equal ones share an array. ReadValues converts rotations to quaternions once, so that
 * Evaluate only has to blend. Evaluate doesn't check its indices: the KeySpan must come from a
 * search of the curve's own Times.
 */
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>A track in the form that is sampled: one SIMD vector for each value, and a single key if it never changes.</summary>
internal readonly struct TransformCurve
{
    /// <summary>Between rotations this close (11 degrees), normalized lerp is within 0.003 degrees of slerp.</summary>
    private const float MinLerpCosine = 0.995f;

    private static readonly float[] ConstantTimes = [0f];

    private static readonly EqualityComparer<float[]> SameTimes =
        EqualityComparer<float[]>.Create(static (first, second) => first.AsSpan().SequenceEqual(second), HashTimes);

    private readonly Vector4[] values;
    private readonly KeyInterpolation interpolation;

    private TransformCurve(ClipTrack track, HashSet<float[]> knownTimes)
    {
        (Path, Property, interpolation) = (track.Path, track.Property, track.Interpolation);
        values = ReadValues(track);
        // The test sees converted values, so rotation keys q and −q, by now turned to one
        // hemisphere, count as constant. Cubic curves are left out because their entries include
        // tangents. Any time then finds key 0, whose value Step returns without blending.
        if (interpolation != KeyInterpolation.Cubic && !values.AsSpan().ContainsAnyExcept(values[0]))
        {
            (Times, values, interpolation) = (ConstantTimes, [values[0]], KeyInterpolation.Step);
            return;
        }

        Times = knownTimes.TryGetValue(track.Times, out var shared) ? shared : track.Times;
        knownTimes.Add(Times);
    }

    public string Path { get; }

    public TransformProperty Property { get; }

    public float[] Times { get; }

    /// <summary>Converts valid tracks. Curves with equal key times share one array and are adjacent.</summary>
    public static TransformCurve[] From(IEnumerable<ClipTrack> tracks)
    {
        var knownTimes = new HashSet<float[]>(SameTimes);
        var curves = tracks.Select(track => new TransformCurve(track, knownTimes));
        // GroupBy compares these arrays by reference, which works only because the constructor has
        // replaced equal key times by one instance.
        return [.. curves.GroupBy(static curve => curve.Times).SelectMany(static group => group)];
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public Vector4 Evaluate(in KeySpan keys)
    {
        if (interpolation == KeyInterpolation.Step)
            return values[keys.From];
        if (interpolation == KeyInterpolation.Cubic)
            return Hermite(keys);
        var (from, to) = (values[keys.From], values[keys.To]);
        var linear = from + (to - from) * keys.Fraction;
        if (Property != TransformProperty.Rotation)
            return linear;
        return Vector4.Dot(from, to) > MinLerpCosine ? linear / linear.Length() : Slerp(from, to, keys.Fraction);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static Vector4 Slerp(Vector4 from, Vector4 to, float fraction) =>
        Quaternion.Slerp(from.AsQuaternion(), to.AsQuaternion(), fraction).AsVector4();

    private Vector4 Hermite(in KeySpan keys)
    {
        // Key 2 has its in tangent at index 6, its value at 7 and its out tangent at 8. Tangents
        // are per second, hence the factor Duration below. Halfway, both values weigh 0.5 and the
        // tangents 0.125 and −0.125. Outside the keys Fraction and Duration are 0, which leaves
        // the value of From.
        var (from, outTangent) = (values[keys.From * 3 + 1], values[keys.From * 3 + 2]);
        var (inTangent, to) = (values[keys.To * 3], values[keys.To * 3 + 1]);
        var t = keys.Fraction;
        var (t2, t3) = (t * t, t * t * t);
        var value = (2f * t3 - 3f * t2 + 1f) * from + (t3 - 2f * t2 + t) * keys.Duration * outTangent
            + (3f * t2 - 2f * t3) * to + (t3 - t2) * keys.Duration * inTangent;
        return Property == TransformProperty.Rotation ? value.AsQuaternion().Normalized().AsVector4() : value;
    }

    private static Vector4[] ReadValues(ClipTrack track)
    {
        var result = new Vector4[track.ValueCount];
        // Three or four: 5 linear keys with 20 numbers give 4. A valid track has a key, so the
        // divisor isn't zero.
        var width = track.Values.Length / result.Length;
        for (var i = 0; i < result.Length; i++)
        {
            var numbers = track.Values.AsSpan(i * width, width);
            result[i] = width == 4 ? new Vector4(numbers) : new Vector4(new Vector3(numbers), 0f);
            // Cubic rotations stay as stored, since normalizing or flipping single entries would
            // part values from their tangents; Hermite normalizes its result instead.
            if (track.Property != TransformProperty.Rotation || track.Interpolation == KeyInterpolation.Cubic)
                continue;
            result[i] = (width == 4 ? result[i].AsQuaternion().Normalized() : Rotations.Euler(result[i].Xyz())).AsVector4();

            // Neighbouring keys in one hemisphere can be interpolated without a sign test.
            if (i > 0 && Vector4.Dot(result[i - 1], result[i]) < 0f)
                result[i] = -result[i];
        }

        return result;
    }

    private static int HashTimes(float[] times)
    {
        var hash = new HashCode();
        foreach (var time in times)
            hash.Add(time);
        return hash.ToHashCode();
    }
}
