using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>Converts samples to the rate of the mix. It needs some on both sides, or it takes the edges for jumps out of silence, which tick in a loop.</summary>
internal static unsafe class Resampler
{
    /// <summary>Divides all usual rates, so that the samples on both sides are whole frames before and after the conversion.</summary>
    private const int ContextsPerSecond = 25;

    /// <summary>The frames at each end of a sound that tell whether it is a loop.</summary>
    private const int EdgeFrames = 16;

    /// <summary>The frames of this rate that belong on each side; 0 for an unusual rate.</summary>
    public static int ContextOf(int rate) => rate % ContextsPerSecond == 0 ? rate / ContextsPerSecond : 0;

    /// <summary>Converts a whole sound. A loop gets a whole number of frames, for which it may end up shorter or longer by half of one.</summary>
    public static short[] Convert(ReadOnlySpan<float> samples, int channels, int rate)
    {
        var frames = samples.Length / channels;
        var context = Math.Min(rate / ContextsPerSecond, frames) * channels;
        if (frames < EdgeFrames || !IsLoop(samples, samples, channels))
            return Convert(samples, channels, rate, 1f);
        float[] padded = [.. samples[^context..], .. samples, .. samples[..context]];
        var converted = (int)(((long)frames * AudioClip.SampleRate + rate / 2) / rate);
        return Convert(padded, channels, rate, context / channels, converted);
    }

    /// <param name="samples">What is to be converted, with the context on both sides.</param>
    /// <param name="channels">The number of channels.</param>
    /// <param name="rate">Their rate.</param>
    /// <param name="context">The frames on each side that aren't wanted.</param>
    /// <param name="frames">How many frames the others become.</param>
    /// <param name="extraFrames">How many frames of what follows are returned too.</param>
    public static short[] Convert(ReadOnlySpan<float> samples, int channels, int rate, int context, int frames, int extraFrames = 0)
    {
        var wanted = samples.Length / channels - 2 * context;
        var speed = (double)wanted * AudioClip.SampleRate / ((double)rate * frames);
        var skipped = (int)((long)context * AudioClip.SampleRate / rate) * channels;
        return Convert(samples, channels, rate, (float)speed).AsSpan(skipped, (frames + extraFrames) * channels).ToArray();
    }

    /// <summary>Whether the end leads on to the beginning without a jump. If not, neither may sound in the other.</summary>
    public static bool IsLoop(ReadOnlySpan<float> beginning, ReadOnlySpan<float> end, int channels)
    {
        const float quietest = 2f / short.MaxValue;
        var jump = 0f;
        for (var channel = 0; channel < channels; channel++)
            jump = MathF.Max(jump, MathF.Abs(beginning[channel] - end[end.Length - channels + channel]));
        return jump <= quietest + 2f * MathF.Min(LargestStep(beginning[..(EdgeFrames * channels)], channels), LargestStep(end[^(EdgeFrames * channels)..], channels));
    }

    private static float LargestStep(ReadOnlySpan<float> samples, int channels)
    {
        var largest = 0f;
        for (var i = channels; i < samples.Length; i++)
            largest = MathF.Max(largest, MathF.Abs(samples[i] - samples[i - channels]));
        return largest;
    }

    /// <param name="samples">The samples.</param>
    /// <param name="channels">The number of channels.</param>
    /// <param name="rate">Their rate.</param>
    /// <param name="speed">How much faster they pass; just about 1.</param>
    private static short[] Convert(ReadOnlySpan<float> samples, int channels, int rate, float speed)
    {
        var from = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = channels, freq = rate };
        var to = new SDL_AudioSpec { format = SDL_AUDIO_S16, channels = channels, freq = AudioClip.SampleRate };
        var stream = SDL_CreateAudioStream(&from, &to);
        try
        {
            fixed (float* source = samples)
            {
                if (!SDL_SetAudioStreamFrequencyRatio(stream, speed)
                    || !SDL_PutAudioStreamData(stream, (nint)source, samples.Length * sizeof(float))
                    || !SDL_FlushAudioStream(stream))
                    throw new InvalidDataException(SDL_GetError());
            }
            var converted = new short[SDL_GetAudioStreamAvailable(stream) / sizeof(short)];
            fixed (short* target = converted)
                SDL_GetAudioStreamData(stream, (nint)target, converted.Length * sizeof(short));
            return converted;
        }
        finally
        {
            SDL_DestroyAudioStream(stream);
        }
    }
}
