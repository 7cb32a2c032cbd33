namespace Engine;

/// <summary>
/// The engine's random number generator. After the same seed it gives the same numbers, but scripts may ask for them in another order:
/// <c>pairs</c> has string keys in one that differs from process to process.
/// </summary>
[ScriptType("Engine.RandomNumbers")]
public static class RandomNumbers
{
    private static Random source = new();

    [ScriptMember]
    public static void Seed(int seed) => source = new Random(seed);

    /// <summary>From 0 to 1, both included.</summary>
    [ScriptMember] public static float Value => (float)source.NextDouble();

    public static float Range(float min, float max) => min + (max - min) * Value;

    /// <summary>A random integer; the lower bound is inclusive, the upper one exclusive.</summary>
    public static int Range(int min, int max) => max <= min ? min : source.Next(min, max);
}
