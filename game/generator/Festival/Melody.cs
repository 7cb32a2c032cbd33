namespace Generator;

/// <summary>An evening tune for a plucked zither, in five tones.</summary>
public static class Melody
{
    private const float Beat = 60f / 80f;
    private const int Rest = int.MinValue;

    /// <summary>Beats between two low notes, and in a bar.</summary>
    private const int Step = 2, Bar = 4;

    private static readonly float[] Tones = [293.66f, 329.63f, 369.99f, 440f, 493.88f]; // D E F♯ A B

    /// <summary>Steps from the lowest tone, and beats.</summary>
    private static readonly (int Tone, float Beats)[]
        Question = [(4, 1.5f), (3, 0.5f), (2, 1), (1, 1), (0, 2), (1, 0.5f), (2, 0.5f), (3, 1), (4, 1.5f), (5, 0.5f), (4, 1), (3, 1), (2, 3), (Rest, 1)],
        Answer = [(4, 1.5f), (3, 0.5f), (2, 1), (1, 1), (0, 2), (-1, 0.5f), (0, 0.5f), (1, 1), (2, 1.5f), (1, 0.5f), (0, 1), (-1, 1), (0, 3), (Rest, 1)],
        Height = [(5, 1.5f), (6, 0.5f), (5, 1), (4, 1), (3, 2), (4, 0.5f), (5, 0.5f), (6, 1), (7, 1.5f), (6, 0.5f), (5, 1), (4, 1), (3, 3), (Rest, 1)];

    /// <summary>The low notes of four bars.</summary>
    private static readonly int[] Ground = [-5, -2, -5, -3, -6, -3, -7, -2];

    private static readonly (float Start, float Pitch, float Strength)[] Plucks = [.. Compose().OrderBy(pluck => pluck.Start)];

    public static float Seconds { get; } = (4 * 4 * Bar + Bar) * Beat;

    /// <summary>The sound on one side: high strings are a little to the right.</summary>
    public static Func<float, float> Play(int side)
    {
        const float longest = 5f;
        var first = 0;
        return time =>
        {
            while (first < Plucks.Length && Plucks[first].Start < time - longest) first++;
            var sum = 0f;
            for (var i = first; i < Plucks.Length && Plucks[i].Start <= time; i++)
            {
                var (start, pitch, strength) = Plucks[i];
                var place = Math.Clamp((pitch - 150f) / 700f, 0f, 1f);
                sum += String(time - start, pitch) * strength * (side == 0 ? 1.1f - 0.5f * place : 0.6f + 0.5f * place);
            }
            return sum * 0.22f * Math.Clamp((Seconds - time) / 2f, 0f, 1f);
        };
    }

    private static IEnumerable<(float Start, float Pitch, float Strength)> Compose()
    {
        var beat = 0f;
        foreach (var (tone, beats) in (IEnumerable<(int, float)>)[.. Question, .. Answer, .. Height, .. Answer])
        {
            if (tone != Rest)
            {
                // Long tones are touched from the string below.
                if (beats >= 2f) yield return (beat * Beat, PitchOf(tone - 1), 0.25f);
                yield return ((beats >= 2f ? 0.09f : 0f) + beat * Beat, PitchOf(tone), beat % Bar == 0f ? 1f : 0.8f);
            }
            beat += beats;
        }
        for (var low = 0; low * Step < beat; low++)
            yield return (low * Step * Beat, PitchOf(Ground[low % Ground.Length]), 0.55f);
    }

    private static float PitchOf(int tone)
    {
        var octave = (int)MathF.Floor((float)tone / Tones.Length);
        return Tones[tone - octave * Tones.Length] * MathF.Pow(2f, octave);
    }

    /// <summary>A plucked string: high partials die first, and all sink a little in pitch.</summary>
    private static float String(float time, float pitch)
    {
        const int partials = 9;
        var bend = 1f + 0.004f * MathF.Exp(-time * 9f);
        var sum = 0f;
        for (var k = 1; k <= partials; k++)
        {
            var loudness = MathF.Sin(k * 0.7f) / k * MathF.Exp(-time * (0.8f + 0.55f * k + pitch / 900f));
            sum += loudness * MathF.Sin(MathF.Tau * pitch * k * bend * time);
        }
        return sum * Math.Min(1f, time * 500f);
    }
}
