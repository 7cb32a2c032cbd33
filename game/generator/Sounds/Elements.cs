/*
 * Builds sounds as functions from time to a sample, mixed from filtered noise and, but for
 * thunder, showers of short events. Each method draws its settings once, and the function it
 * returns keeps them. The noise bands inside are not told the time, so the function is meant to be
 * called once per sample and in order. The side picks the seeds, so that two channels differ.
 */
using static Generator.Envelope;

namespace Generator;

/// <summary>Rain, thunder, fire and water. All but the thunder go on as long as one wants, to be looped.</summary>
public static class Elements
{
    /// <summary>A far hush, and drops that patter on the stones nearby.</summary>
    public static Func<float, float> Rain(int side)
    {
        var (far, near, low) = (new NoiseBand(side + 1), new NoiseBand(side + 3), new NoiseBand(side + 5));
        var drops = Shower.Of(side, 420f, 0.016f, drop =>
        {
            // Drawn once per drop, while the function below runs for each sample of it. The fourth
            // power keeps most drops quiet: a draw of 0.5 gives a strength of 0.06.
            var (strength, pitch, splash) = (MathF.Pow(drop.NextSingle(), 4f), 1400f + 4600f * drop.NextSingle(), new NoiseBand(drop.Next()));
            return age => strength * Struck(age, 420f) * (0.5f * MathF.Sin(MathF.Tau * pitch * age) + 1.1f * splash.Next(pitch, 0.7f));
        });
        return time => 0.2f * far.Next(2300f, 1.8f) + 0.16f * near.Next(6800f, 1f) + 0.09f * low.Next(480f, 1.2f) + 0.55f * drops(time);
    }

    /// <summary>A crack from afar that rolls on between the hills.</summary>
    public static Func<float, float> Thunder(int side)
    {
        // The seed leaves out the side, so both channels hear the same rolls; the side only delays
        // them by 0.012 and changes their noise.
        var random = new Random(4);
        // The array at the end is needed: a lazy sequence would draw new rolls and new noise bands
        // for each sample.
        var rolls = Enumerable.Range(0, 11).Select(i =>
        {
            var start = i == 0 ? 0f : 0.25f + 4.2f * MathF.Pow(random.NextSingle(), 1.4f);
            // Later rolls are softer and deeper, as if from further off: at a start of 4 the
            // loudness factor is about 0.19, and the pitch centres on 78 instead of 260.
            return (Start: start + side * 0.012f, Loudness: MathF.Exp(-0.42f * start) * (0.5f + 0.5f * random.NextSingle()), Pitch: 260f * MathF.Exp(-0.3f * start) * (0.6f + 0.8f * random.NextSingle()),
                Decay: 1.3f + 1.6f * random.NextSingle(), Band: new NoiseBand(10 * i + side));
        }).ToArray();
        var (crack, rumble) = (new NoiseBand(200 + side), new NoiseBand(300 + side));
        return time =>
        {
            var sum = 0.5f * Struck(time, 7f, 0.02f) * crack.Next(1100f * MathF.Exp(-2f * time) + 250f, 1.5f) + 0.9f * Passing(time, 0.8f, 7f) * rumble.Next(62f, 0.9f);
            foreach (var (start, loudness, pitch, decay, band) in rolls) sum += 1.5f * loudness * Struck(time - start, decay, 0.07f) * band.Next(pitch, 1.3f);
            // The tanh keeps peaks below 0.7 however many rolls overlap, and the clamp fades the
            // sound from time 4.5 to silence at 7.
            return 0.7f * MathF.Tanh(1.2f * sum) * Math.Clamp((7f - time) / 2.5f, 0f, 1f);
        };
    }

    /// <summary>Flames that flutter, and wood that snaps in them.</summary>
    public static Func<float, float> Fire(int side)
    {
        // The flutter's seed is the same for both sides, so the fire swells in both channels at
        // once.
        var (flames, hiss, flutter) = (new NoiseBand(side + 1), new NoiseBand(side + 3), new NoiseBand(7));
        var snaps = Shower.Of(side, 16f, 0.03f, snap =>
        {
            var (strength, pitch, band) = (MathF.Pow(snap.NextSingle(), 5f), 900f + 3600f * snap.NextSingle(), new NoiseBand(snap.Next()));
            return age => strength * Struck(age, 190f, 0.0003f) * band.Next(pitch, 0.9f);
        });
        var crackle = Shower.Of(side, 70f, 0.008f, spark =>
        {
            var (strength, pitch, band) = (MathF.Pow(spark.NextSingle(), 3f), 2500f + 5000f * spark.NextSingle(), new NoiseBand(spark.Next()));
            return age => strength * Struck(age, 700f, 0.0002f) * band.Next(pitch, 0.8f);
        });
        return time =>
        {
            var draught = 1f + 1.4f * flutter.Next(6f, 0.8f);
            // Snaps go through a tanh, so that several at once cannot exceed 0.8; the draught
            // moves only the flames and the hiss.
            return 0.2f * draught * flames.Next(190f, 1.2f) + 0.05f * draught * hiss.Next(2600f, 1.4f) + 0.8f * MathF.Tanh(2.4f * snaps(time)) + 0.5f * crackle(time);
        };
    }

    /// <summary>Bubbles, each of which rings higher as it rises, over a soft rush.</summary>
    public static Func<float, float> Water(int side)
    {
        var (rush, trickle) = (new NoiseBand(side + 1), new NoiseBand(side + 3));
        var bubbles = Shower.Of(side, 75f, 0.16f, bubble =>
        {
            // The power of 6 spreads pitches evenly by ear, from 330 to 1980.
            var (strength, pitch, rise) = (MathF.Pow(bubble.NextSingle(), 3f), 330f * MathF.Pow(6f, bubble.NextSingle()), 2f + 7f * bubble.NextSingle());
            // The half in the phase makes the heard pitch grow by the factor 1 + rise * age: a
            // rise of 5 has it half as high again after 0.1. Higher bubbles get a larger decay, 30
            // at pitch 330 and 87 at 1980.
            return age => strength * Struck(age, 18f + 0.035f * pitch, 0.004f) * MathF.Sin(MathF.Tau * pitch * age * (1f + 0.5f * rise * age));
        });
        return time => 0.06f * rush.Next(620f, 1.3f) + 0.035f * trickle.Next(2600f, 1.2f) + 0.26f * bubbles(time);
    }
}
