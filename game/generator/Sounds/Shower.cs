namespace Generator;

/// <summary>Many short sounds at random moments and places, such as drops, bubbles and sparks.</summary>
public static class Shower
{
    /// <param name="side">Both sides hear the same sounds, each as loud as their places say.</param>
    /// <param name="perSecond">How many begin in a second.</param>
    /// <param name="length">Seconds after which each of them is silent.</param>
    /// <param name="newGrain">Makes one of them, from the time since it began.</param>
    public static Func<float, float> Of(int side, float perSecond, float length, Func<Random, Func<float, float>> newGrain)
    {
        var random = new Random(1);
        var playing = new Queue<(float Start, float Loudness, Func<float, float> Grain)>();
        var next = 0f;
        return time =>
        {
            for (; next <= time; next -= MathF.Log(1f - random.NextSingle()) / perSecond)
            {
                var place = random.NextSingle();
                playing.Enqueue((next, MathF.Sqrt(side == 0 ? 1f - place : place), newGrain(random)));
            }
            while (playing.TryPeek(out var oldest) && time - oldest.Start > length) playing.Dequeue();
            var sum = 0f;
            foreach (var (start, loudness, grain) in playing) sum += loudness * grain(time - start);
            return sum;
        };
    }
}
