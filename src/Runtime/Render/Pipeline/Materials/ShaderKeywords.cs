using System.Numerics;

namespace Brennik;

/// <summary>A set of up to 32 shader keywords, each known by a number. What a number stands for is registered at the start.</summary>
public struct ShaderKeywords : IEquatable<ShaderKeywords>
{
    public const int MaxKeywordCount = 32;

    private static readonly string?[] KeywordNames = new string?[MaxKeywordCount];

    private int keywords;

    public readonly bool IsEmpty => keywords == 0;

    public static string? GetKeywordName(int keyword) => KeywordNames[Checked(keyword)];

    public static void SetKeywordName(int keyword, string? name) => KeywordNames[Checked(keyword)] = name;

    public void SetKeyword(int keyword) => keywords |= Bit(keyword);

    public void UnsetKeyword(int keyword) => keywords &= ~Bit(keyword);

    public void ToggleKeyword(int keyword) => keywords ^= Bit(keyword);

    public readonly bool HasKeyword(int keyword) => (keywords & Bit(keyword)) != 0;

    /// <summary>Adds the keywords of another set.</summary>
    public void Merge(ShaderKeywords other) => keywords |= other.keywords;

    public readonly bool Equals(ShaderKeywords other) => keywords == other.keywords;

    public override readonly bool Equals(object? obj) => obj is ShaderKeywords other && Equals(other);

    public override readonly int GetHashCode() => keywords;

    public static bool operator ==(ShaderKeywords a, ShaderKeywords b) => a.Equals(b);

    public static bool operator !=(ShaderKeywords a, ShaderKeywords b) => !a.Equals(b);

    /// <summary>Goes through the numbers of the keywords in the set.</summary>
    public readonly Enumerator GetEnumerator() => new((uint)keywords);

    private static int Bit(int keyword) => 1 << Checked(keyword);

    private static int Checked(int keyword)
    {
        Log.Assert(keyword is >= 0 and < MaxKeywordCount);
        return keyword & (MaxKeywordCount - 1);
    }

    public struct Enumerator(uint rest)
    {
        private uint rest = rest;

        public int Current { get; private set; } = -1;

        public bool MoveNext()
        {
            if (rest == 0)
                return false;
            Current = BitOperations.TrailingZeroCount(rest);
            rest &= rest - 1;
            return true;
        }
    }
}
