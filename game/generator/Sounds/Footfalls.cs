using static Generator.Envelope;

namespace Generator;

/// <summary>Soft boots on stone and in grass, and hooves. Each take is a little different, as no two steps are alike.</summary>
public static class Footfalls
{
    /// <summary>The heel, and more quietly the sole after it, which grinds some grit.</summary>
    public static Func<float, float> OnStone(int take)
    {
        var random = new Random(take);
        var (pitch, roll, grind) = (Between(random, 0.88f, 1.14f), Between(random, 0.05f, 0.075f), Between(random, 0.1f, 0.2f));
        var (knock, tap, grit) = (new NoiseBand(take), new NoiseBand(take + 100), new NoiseBand(take + 200));
        return time =>
            0.5f * Thud(time, 95f * pitch, 80f)
            + 1.15f * Struck(time, 130f) * knock.Next(1150f * pitch, 1.3f)
            + 0.55f * Struck(time - roll, 110f, 0.002f) * tap.Next(1900f * pitch, 1.1f)
            + grind * Passing(time, roll + 0.02f, 0.17f) * grit.Next(4800f, 0.8f);
    }

    /// <summary>Blades that bend and brush along the boot, over a soft thud.</summary>
    public static Func<float, float> InGrass(int take)
    {
        var random = new Random(take);
        var (pitch, peak) = (Between(random, 0.88f, 1.14f), Between(random, 0.035f, 0.06f));
        var (earth, leaves) = (new NoiseBand(take), new NoiseBand(take + 100));
        var blades = Shower.Of(0, 420f, 0.012f, blade =>
        {
            var (strength, band, height) = (MathF.Pow(blade.NextSingle(), 2f), new NoiseBand(blade.Next()), Between(blade, 2400f, 7000f));
            return age => strength * Struck(age, 500f) * band.Next(height * pitch, 0.6f);
        });
        return time =>
            0.35f * Thud(time, 70f * pitch, 60f) + 0.3f * Struck(time, 60f, 0.006f) * earth.Next(420f * pitch, 1.2f)
            + Passing(time, peak, 0.24f) * (0.22f * leaves.Next(3100f * pitch, 1.2f) + 0.8f * blades(time));
    }

    /// <summary>A trotting deer sets down two hooves nearly at once.</summary>
    public static Func<float, float> OfHooves(int take)
    {
        var random = new Random(take);
        var (front, hind, gap) = (Between(random, 0.93f, 1.1f), Between(random, 0.8f, 0.95f), Between(random, 0.022f, 0.04f));
        var (first, second) = (new NoiseBand(take), new NoiseBand(take + 100));
        return time => Hoof(time, front, first) + 0.75f * Hoof(time - gap, hind, second);
    }

    private static float Hoof(float time, float pitch, NoiseBand grit) =>
        0.42f * Struck(time, 95f) * MathF.Sin(MathF.Tau * 690f * pitch * time)
        + 0.3f * Struck(time, 140f) * MathF.Sin(MathF.Tau * 1130f * pitch * time)
        + 0.45f * Thud(time, 105f * pitch, 60f)
        + 0.5f * Struck(time, 260f) * grit.Next(2600f * pitch, 1f);

    /// <summary>What is felt as much as heard: a low tone that drops at once and is gone before it hums.</summary>
    private static float Thud(float time, float pitch, float decay) =>
        Struck(time, decay, 0.002f) * MathF.Sin(MathF.Tau * pitch * (time + 0.01f * (1f - MathF.Exp(-time * 100f))));

    private static float Between(Random random, float low, float high) => float.Lerp(low, high, random.NextSingle());
}
