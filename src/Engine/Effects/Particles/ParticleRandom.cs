namespace Engine;

/// <summary>A small counter-based random generator, so that a system's seed reproduces its particles.</summary>
internal struct ParticleRandom(uint seed)
{
    private const uint GoldenRatio = 0x9e3779b9;

    private uint counter = Hash(seed);

    public uint NextSeed() => Hash(counter += GoldenRatio);

    /// <summary>A number from 0 up to, but not including, 1.</summary>
    public float Next() => (NextSeed() >> 8) * (1f / (1 << 24));

    /// <summary>One of the four independent weights, each from 0 to 1, that a particle's seed holds.</summary>
    public static float Weight(uint seed, int index) => (byte)(seed >> (8 * index)) * (1f / byte.MaxValue);

    // The finaliser of MurmurHash3.
    private static uint Hash(uint value)
    {
        value = (value ^ (value >> 16)) * 0x85ebca6b;
        value = (value ^ (value >> 13)) * 0xc2b2ae35;
        return value ^ (value >> 16);
    }
}
