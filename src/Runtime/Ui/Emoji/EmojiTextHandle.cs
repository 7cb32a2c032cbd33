namespace EmojiTextSpace;

/// <summary>The parse result of one text. Positions index the parsed text before line feeds are inserted for long emoji.</summary>
internal sealed class EmojiTextHandle
{
    /// <summary>The attributes at each position.</summary>
    public List<CharInfo> Characters { get; } = [];

    /// <summary>The emoji of the text, in order.</summary>
    public List<EmojiInfo> Emoji { get; } = [];

    /// <summary>The position of each quad's character.</summary>
    public List<int> QuadPositions { get; } = [];

    /// <summary>The positions before which a line feed was inserted, ascending.</summary>
    public List<int> InsertedBreaks { get; } = [];

    public int FirstLinePaddingLeft { get; set; }

    /// <summary>Set only while the mesh is being built.</summary>
    public TextGenerator? Generator { get; set; }

    public bool TryGetPosition(int quad, out int position)
    {
        var exists = quad >= 0 && quad < QuadPositions.Count;
        position = exists ? QuadPositions[quad] : 0;
        return exists;
    }

    public CharInfo InfoOf(int quad) => TryGetPosition(quad, out var position) ? Characters[position] : default;

    public void Clear()
    {
        Characters.Clear();
        Emoji.Clear();
        QuadPositions.Clear();
        InsertedBreaks.Clear();
        FirstLinePaddingLeft = 0;
        Generator = null;
    }
}
