namespace Generator;

/// <summary>How the loudness of a sound changes, over the seconds since it began. Before that it is 0.</summary>
public static class Envelope
{
    /// <summary>Something that was struck.</summary>
    /// <param name="time">Seconds since the blow.</param>
    /// <param name="decay">The higher, the sooner it is silent.</param>
    /// <param name="attack">Seconds until it is loud; without any it would click.</param>
    public static float Struck(float time, float decay, float attack = 0.0006f) =>
        time <= 0f ? 0f : MathF.Min(time / attack, 1f) * MathF.Exp(-time * decay);

    /// <summary>Something that passes by: silent at both ends, and loudest at the peak.</summary>
    public static float Passing(float time, float peak, float length)
    {
        if (time <= 0f || time >= length) return 0f;
        var half = time < peak ? time / peak : (length - time) / (length - peak);
        return half * half * (3f - 2f * half);
    }
}
