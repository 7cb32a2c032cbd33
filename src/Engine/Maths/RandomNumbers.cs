namespace Engine;

/// <summary>The engine's random numbers; with a seed, a run repeats itself.</summary>
public static class RandomNumbers
{
    private static Random source = new();

    public static void Seed(int seed) => source = new Random(seed);

    /// <summary>From 0 to 1, both included.</summary>
    public static float Value => (float)source.NextDouble();

    public static float Range(float min, float max) => min + (max - min) * Value;

    /// <summary>The lower bound may come, the upper one never does.</summary>
    public static int Range(int min, int max) => max <= min ? min : source.Next(min, max);
}
