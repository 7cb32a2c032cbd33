namespace Engine;

/// <summary>
/// The engine's random number generator. Seeding it makes a run deterministic, as far as scripts don't depend on the order in which
/// <c>pairs</c> has string keys: the Lua library picks another one in each process.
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
