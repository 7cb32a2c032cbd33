using static Generator.Envelope;

namespace Generator;

/// <summary>What the wanderer does: a leap, a strike, and its hit on a wooden post.</summary>
public static class Moves
{
    /// <summary>The push of the feet, and a robe that billows.</summary>
    public static Func<float, float> Jump(int side)
    {
        var (push, robe) = (new NoiseBand(1), new NoiseBand(2 + side));
        return time =>
            0.45f * Struck(time, 60f, 0.003f) * push.Next(420f, 1.4f)
            + 0.4f * Passing(time, 0.13f, 0.42f) * robe.Next(420f + 1500f * Passing(time, 0.16f, 0.42f), 0.9f);
    }

    /// <summary>A blade of air: it rises and falls as it passes, and rings like drawn steel.</summary>
    public static Func<float, float> Strike(int side)
    {
        var (air, edge) = (new NoiseBand(3 + side), new NoiseBand(5 + side));
        float[] partials = [1f, 1.47f, 2.09f, 2.56f];
        return time =>
        {
            var speed = Passing(time, 0.15f, 0.36f);
            var ring = 0f;
            foreach (var partial in partials) ring += MathF.Sin(MathF.Tau * (2350f + side * 3f) * partial * time) / partial;
            return speed * (0.6f * air.Next(500f + 1700f * speed, 0.55f) + 0.3f * speed * edge.Next(1500f + 4200f * speed, 0.4f))
                + 0.045f * ring * Struck(time - 0.12f, 9f, 0.03f);
        };
    }

    /// <summary>A dull post that cracks, and splinters after it.</summary>
    public static Func<float, float> Hit(int side)
    {
        (float Pitch, float Strength, float Decay)[] modes = [(82f, 0.5f, 16f), (176f, 0.5f, 24f), (391f, 0.36f, 38f), (668f, 0.24f, 55f), (1190f, 0.14f, 90f)];
        var (crack, body) = (new NoiseBand(7), new NoiseBand(8 + side));
        var splinters = Shower.Of(side, 90f, 0.02f, splinter =>
        {
            var (strength, band, pitch) = (splinter.NextSingle(), new NoiseBand(splinter.Next()), 1200f + 2800f * splinter.NextSingle());
            return age => strength * strength * Struck(age, 330f) * band.Next(pitch, 0.5f);
        });
        return time =>
        {
            var sum = 0.9f * Struck(time, 170f) * crack.Next(1900f, 1.5f) + 0.6f * Struck(time, 38f, 0.002f) * body.Next(300f, 1.2f)
                + 0.7f * Struck(time - 0.03f, 14f, 0.01f) * splinters(time);
            foreach (var (pitch, strength, decay) in modes) sum += strength * Struck(time, decay) * MathF.Sin(MathF.Tau * pitch * time);
            return MathF.Tanh(sum);
        };
    }
}
