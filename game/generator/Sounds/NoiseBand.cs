namespace Generator;

/// <summary>Noise around a pitch that may change while it sounds: white noise through a state-variable filter.</summary>
public sealed class NoiseBand(int seed)
{
    private const float Loudness = 0.3f;

    private readonly Random random = new(seed);
    private float first, second;

    /// <summary>The next sample. Its loudness doesn't depend on the pitch and the width.</summary>
    /// <param name="pitch">The middle of the band, in hertz.</param>
    /// <param name="width">The width of the band as a fraction of the pitch.</param>
    public float Next(float pitch, float width)
    {
        var noise = random.NextSingle() * 2f - 1f;
        var gain = MathF.Tan(MathF.PI * pitch / Sound.Rate);
        var band = (first + gain * (noise - second)) / (1f + gain * (gain + width));
        var low = second + gain * band;
        first = 2f * band - first;
        second = 2f * low - second;
        // White noise between -1 and 1 has the power 1/3, and the filter lets this fraction of it through.
        var power = MathF.PI * pitch * width / Sound.Rate / 3f;
        return band * width * Loudness / MathF.Sqrt(power);
    }
}
