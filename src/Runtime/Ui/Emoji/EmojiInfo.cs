namespace EmojiTextSpace;

/// <summary>An entry of the emoji table: a key and its cells in the emoji atlas.</summary>
[Saved]
public struct EmojiInfo
{
    private const int NormalFlag = 1;
    private const int BigFlag = 2;
    private const int LongFlag = 4;
    private const int IgnoreScaleFlag = 8;

    /// <summary>More than a line of text holds; a wrong number in the table mustn't cost memory.</summary>
    private const int MaxCells = 256;

    /// <summary>The lower left corner of the first cell, in UV space.</summary>
    public float x, y;

    /// <summary>The size of one cell, in UV space.</summary>
    public float size_x, size_y;

    /// <summary>The number of consecutive cells of a long emoji.</summary>
    public int emojiCount;

    /// <summary>Flags: 1 normal, 2 big, 4 long, 8 never scaled.</summary>
    public int advanced;

    /// <summary>The name that is written between the brackets.</summary>
    public string? key;

    public static EmojiInfo Empty => default;

    public readonly bool IsNormalEmoji => (advanced & NormalFlag) != 0;

    public readonly bool IsBigEmoji => (advanced & BigFlag) != 0;

    public readonly bool IsLongEmoji => (advanced & LongFlag) != 0;

    public readonly bool IsIgnoreScale => (advanced & IgnoreScaleFlag) != 0;

    /// <summary>The number of placeholder characters that the emoji takes in the text.</summary>
    internal readonly int CellCount => IsLongEmoji ? Math.Clamp(emojiCount, 1, MaxCells) : 1;
}
