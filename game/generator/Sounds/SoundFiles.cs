/*
 * Renders formulas of time into Ogg files. Write hands Sound a length and a function that makes
 * one side's sample function; the constructor runs it for both sides, Looped blends the end into
 * the start where a sound repeats, and Save encodes. Evening carries filter state between samples,
 * so it must be called in time order.
 */
namespace Generator;

/// <summary>All sounds of the game but the festival's: the evening in the court, a click and a bell, the wanderer's moves, and the elements.</summary>
public static class SoundFiles
{
    private const int Takes = 4;

    public static void Write(string folder)
    {
        new Sound(27f, Evening).Looped(3f).Save(Path.Combine(folder, "evening.ogg"));
        new Sound(0.16f, _ => Click).Save(Path.Combine(folder, "click.ogg"));
        // The right side gets the bell 0.4 ms late, about 13 samples, which shifts it a little to
        // the left.
        new Sound(4.5f, side => time => Bell(time - side * 0.0004f)).Save(Path.Combine(folder, "bell.ogg"));
        for (var take = 1; take <= Takes; take++)
        {
            // These lambdas capture the loop variable itself, which works because the constructor
            // finishes both sides before take moves on.
            new Sound(0.2f, _ => Footfalls.OnStone(take)).Save(Path.Combine(folder, $"step-stone-{take}.ogg"));
            new Sound(0.25f, _ => Footfalls.InGrass(take)).Save(Path.Combine(folder, $"step-grass-{take}.ogg"));
            new Sound(0.2f, _ => Footfalls.OfHooves(take)).Save(Path.Combine(folder, $"hooves-{take}.ogg"));
        }
        new Sound(0.45f, Moves.Jump).Save(Path.Combine(folder, "jump.ogg"));
        new Sound(0.7f, Moves.Strike).Save(Path.Combine(folder, "strike.ogg"));
        new Sound(0.5f, Moves.Hit).Save(Path.Combine(folder, "hit.ogg"));
        new Sound(6f, Elements.Rain).Looped(1f).Save(Path.Combine(folder, "rain.ogg"));
        new Sound(7f, Elements.Thunder).Save(Path.Combine(folder, "thunder.ogg"));
        new Sound(8f, Elements.Fire).Looped(1f).Save(Path.Combine(folder, "fire.ogg"));
        new Sound(7f, Elements.Water).Looped(1f).Save(Path.Combine(folder, "water.ogg"));
    }

    /// <summary>Wind in the trees that comes and goes, and crickets on both sides.</summary>
    private static Func<float, float> Evening(int side)
    {
        var random = new Random(side + 1);
        var (slow, low, high) = (0f, 0f, 0f);
        return time =>
        {
            var noise = random.NextSingle() * 2f - 1f;
            var gust = 0.5f + 0.32f * MathF.Sin(time * 0.47f + side * 0.5f) + 0.18f * MathF.Sin(time * 1.13f + 1f + side);
            slow += (noise - slow) * 0.012f;
            low += (noise - low) * (0.05f + 0.06f * gust);
            // Despite its name, high trails low slowly, so low - high leaves a band between the
            // two filters.
            high += (low - high) * 0.02f;
            var wind = slow * 0.5f + (low - high) * 0.16f * gust * gust;

            var crickets = Cricket(time, 4350f, 2.1f, 0.3f, 3) * (side == 0 ? 1f : 0.35f)
                + Cricket(time, 4780f, 1.37f, 0.9f, 4) * (side == 0 ? 0.3f : 1f)
                + Cricket(time, 3920f, 0.83f, 0.1f, 6) * 0.4f;
            return wind + crickets * 0.035f;
        };
    }

    /// <summary>Chirps of a few pulses each.</summary>
    private static float Cricket(float time, float pitch, float chirps, float phase, int pulses)
    {
        const float pulseLength = 0.028f;
        // Seconds since the chirp began: at 2.1 chirps a second one lasts 0.476 s, of which 3
        // pulses fill 0.084 s and the rest is silent.
        var inChirp = (time * chirps + phase) % 1f / chirps;
        var pulse = inChirp / pulseLength;
        if (pulse >= pulses) return 0f;
        var shape = MathF.Sin(pulse % 1f * MathF.PI);
        // Wrapping time each second keeps the sine's argument small enough for a float; the pitch
        // must be whole hertz, or the tone would jump there.
        return shape * shape * MathF.Sin(MathF.Tau * pitch * (time % 1f)) * (0.5f + 0.5f * pulse / pulses);
    }

    private static float Click(float time) =>
        0.5f * MathF.Exp(-time * 75f) * MathF.Sin(MathF.Tau * 920f * time)
        + 0.3f * MathF.Exp(-time * 130f) * MathF.Sin(MathF.Tau * 2310f * time)
        + 0.15f * MathF.Exp(-time * 45f) * MathF.Sin(MathF.Tau * 410f * time);

    private static float Bell(float time)
    {
        if (time < 0f) return 0f;
        ReadOnlySpan<(float Pitch, float Strength, float Decay)> partials = [(523f, 0.25f, 0.9f), (1245f, 0.22f, 1.4f), (2190f, 0.12f, 2.6f), (3360f, 0.06f, 4.5f), (526f, 0.12f, 0.9f)];
        var sum = 0f;
        foreach (var (pitch, strength, decay) in partials) sum += strength * MathF.Exp(-time * decay) * MathF.Sin(MathF.Tau * pitch * time);
        // Rises over 2.5 ms against a click and fades over the last half second; 4.5 must match
        // the length that Write gives the bell.
        return sum * Math.Min(1f, time * 400f) * Math.Min(1f, (4.5f - time) * 2f);
    }
}
