using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>Converts samples to the rate of the mix. It needs some on both sides, or it takes the edges for jumps out of silence, which tick in a loop.</summary>
internal static class Resampler
{
    /// <summary>Divides all usual rates, so that the samples on both sides are whole frames before and after the conversion.</summary>
    private const int ContextsPerSecond = 25;

    /// <summary>The frames of this rate that belong on each side; 0 for an unusual rate.</summary>
    public static int ContextOf(int rate) => rate % ContextsPerSecond == 0 ? rate / ContextsPerSecond : 0;

    /// <summary>Converts a whole sound.</summary>
    public static short[] Convert(ReadOnlySpan<float> samples, int channels, int rate)
    {
        var context = ContextOf(rate) * channels;
        if (context == 0 || samples.Length < context || !IsLoop(samples[..context], samples[^context..], channels))
            return Convert(samples, channels, rate, 0, int.MaxValue);
        float[] padded = [.. samples[^context..], .. samples, .. samples[..context]];
        var frames = (long)(samples.Length / channels) * AudioClip.SampleRate / rate;
        return Convert(padded, channels, rate, context / channels, (int)frames);
    }

    /// <param name="samples">What is to be converted, with the context on both sides.</param>
    /// <param name="channels">The number of channels.</param>
    /// <param name="rate">Their rate.</param>
    /// <param name="context">The frames that are cut off at the beginning after the conversion.</param>
    /// <param name="maxFrames">The most frames to return.</param>
    public static short[] Convert(ReadOnlySpan<float> samples, int channels, int rate, int context, int maxFrames)
    {
        var from = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = channels, freq = rate };
        var to = new SDL_AudioSpec { format = SDL_AUDIO_S16, channels = channels, freq = AudioClip.SampleRate };
        var converted = SoundFile.Convert<short>(from, MemoryMarshal.AsBytes(samples), to);
        var skipped = (int)((long)context * AudioClip.SampleRate / rate) * channels;
        var length = (int)Math.Min(converted.Length - skipped, (long)maxFrames * channels);
        return length == converted.Length ? converted : converted.AsSpan(skipped, length).ToArray();
    }

    /// <summary>Whether the end leads on to the beginning without a jump. If not, neither may sound in the other.</summary>
    public static bool IsLoop(ReadOnlySpan<float> beginning, ReadOnlySpan<float> end, int channels)
    {
        const int edge = 16; // frames
        const float quietest = 2f / short.MaxValue;
        var jump = 0f;
        for (var channel = 0; channel < channels; channel++)
            jump = MathF.Max(jump, MathF.Abs(beginning[channel] - end[end.Length - channels + channel]));
        return jump <= quietest + 2f * MathF.Min(LargestStep(beginning[..(edge * channels)], channels), LargestStep(end[^(edge * channels)..], channels));
    }

    private static float LargestStep(ReadOnlySpan<float> samples, int channels)
    {
        var largest = 0f;
        for (var i = channels; i < samples.Length; i++)
            largest = MathF.Max(largest, MathF.Abs(samples[i] - samples[i - channels]));
        return largest;
    }
}
