using System.Globalization;

namespace Engine;

/// <summary>Characters that readers see as one: letters with combining marks, and emoji made of several code points.</summary>
internal static class GraphemeClusters
{
    private const char FirstCombining = '\u0300';
    private const char VariationSelector = '\ufe0f';
    private const int FirstSkinTone = 0x1f3fb;
    private const int LastSkinTone = 0x1f3ff;

    /// <summary>The built-in emoji font has a private character for each line of the list of sequences.</summary>
    private const int FirstSequence = 0x10f000;

    private const int MaxSequenceLength = 32;

    private static Dictionary<string, int> Sequences => field ??= ReadSequences();

    /// <summary>The number of UTF-16 units of the cluster that begins at an index.</summary>
    public static int LengthAt(string text, int index, int end)
    {
        // Most text is Latin, Chinese or Korean, whose characters don't join, and is passed quickly.
        return index + 1 >= end || text[index + 1] is < FirstCombining or >= '\u3400' and < '\ua000' or >= '\uac00' and < '\ud7a4'
            ? 1
            : StringInfo.GetNextTextElementLength(text.AsSpan(index, end - index));
    }

    /// <summary>The start of the cluster that ends at an index or has it inside.</summary>
    public static int StartBefore(string text, int index)
    {
        // Clusters are found from their start, which is the nearest line or space; no cluster reaches across those.
        var start = index > 0 ? text.AsSpan(0, index - 1).LastIndexOfAny(' ', '\n') + 1 : 0;
        while (start < index)
        {
            var next = start + LengthAt(text, start, text.Length);
            if (next >= index)
                return start;
            start = next;
        }
        return start;
    }

    /// <summary>The index, or the end of the cluster that has it inside.</summary>
    public static int EndAt(string text, int index)
    {
        var start = StartBefore(text, index);
        return start < index ? Math.Max(index, start + LengthAt(text, start, text.Length)) : index;
    }

    /// <summary>The single character that shows a whole emoji sequence; false for letters with marks, whose parts are drawn one by one.</summary>
    public static bool TryGetEmoji(ReadOnlySpan<char> cluster, out int character)
    {
        character = 0;
        var known = Sequences.GetAlternateLookup<ReadOnlySpan<char>>();
        if (cluster.Length > MaxSequenceLength || known.TryGetValue(cluster, out character))
            return character != 0;
        // The fonts have no skin tones, and only some keyboards put variation selectors into longer sequences.
        Span<char> plain = stackalloc char[MaxSequenceLength];
        var length = 0;
        foreach (var rune in cluster.EnumerateRunes())
        {
            if (rune.Value is not (VariationSelector or >= FirstSkinTone and <= LastSkinTone or >= 0xe0000) || length == 0)
                length += rune.EncodeToUtf16(plain[length..]);
        }
        if (known.TryGetValue(plain[..length], out character))
            return true;
        if (length != 2 || length == cluster.Length || !char.IsHighSurrogate(plain[0]))
            return false;
        character = char.ConvertToUtf32(plain[0], plain[1]);
        return true;
    }

    private static Dictionary<string, int> ReadSequences()
    {
        using var reader = new StreamReader(typeof(GraphemeClusters).Assembly.GetManifestResourceStream("EmojiSequences.txt")!);
        var sequences = new Dictionary<string, int>();
        while (reader.ReadLine() is { } sequence)
            sequences.Add(sequence, FirstSequence + sequences.Count);
        return sequences;
    }
}
