namespace Generator;

/// <summary>Where a foot is, in metres from its bind position; a positive pitch lowers the toes.</summary>
public readonly record struct Footstep(float Forward, float Lift = 0f, float Pitch = 0f);

/// <summary>A cycle of steps. While a foot is on the ground it moves back at exactly the gait's speed, so it doesn't slide.</summary>
/// <param name="Speed">Metres a second at which the figure has to move.</param>
/// <param name="Seconds">The length of one cycle.</param>
/// <param name="Stance">The fraction of a cycle that a foot is on the ground.</param>
/// <param name="Lift">How high a foot swings.</param>
public sealed record Gait(float Speed, float Seconds, float Stance, float Lift)
{
    private const float ToePitchPerMetre = 190f;

    /// <summary>The foot that is below the hips at phase 0, so that it stays planted when the clip is blended in from standing.</summary>
    public Footstep At(float phase)
    {
        phase += Stance / 2f;
        phase -= MathF.Floor(phase);
        var stride = Speed * Seconds * Stance;
        if (phase < Stance)
            return new Footstep(stride * (0.5f - phase / Stance));

        // The swing leaves and meets the ground at part of the stance's speed, which keeps the path round.
        var t = (phase - Stance) / (1f - Stance);
        var followThrough = 0.45f * Speed * Seconds * (1f - Stance) * t * (1f - t) * (1f - 2f * t);
        var lift = Lift * MathF.Sin(MathF.PI * MathF.Pow(t, 0.75f));
        return new Footstep(stride * (Paint.Ramp(0f, 1f, t) - 0.5f) - followThrough, lift, lift * ToePitchPerMetre * (1f - 1.2f * t));
    }
}
