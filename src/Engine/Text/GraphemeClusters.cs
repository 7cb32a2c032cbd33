using System.Globalization;

namespace Engine;

/// <summary>
/// Characters that readers see as one: letters with combining marks, Indian consonants that share a shape, and emoji made of several
/// code points.
/// </summary>
public static class GraphemeClusters
{
    private const char FirstCombining = '\u0300';
    private const char ZeroWidthJoiner = '\u200d';

    /// <summary>Signs that join the consonants around them into one shape in Indian and South-East Asian scripts.</summary>
    private const string ConsonantJoiners = "\u094d\u09cd\u0a4d\u0acd\u0b4d\u0c4d\u0ccd\u0d4d\u0dca\u1039\u17d2";

    /// <summary>The number of UTF-16 units of the cluster that begins at an index.</summary>
    public static int LengthAt(string text, int index, int end)
    {
        // Most text is Latin, Chinese or Korean, whose characters don't join, and is passed quickly.
        if (index + 1 >= end || text[index + 1] is < FirstCombining or >= '\u3400' and < '\ua000' or >= '\uac00' and < '\ud7a4')
            return 1;
        var rest = text.AsSpan(index, end - index);
        var length = 0;
        do
            length += StringInfo.GetNextTextElementLength(rest[length..]);
        while (length < rest.Length && char.IsLetter(rest[length]) && JoinsNext(rest[..length]));
        return length;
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

    private static bool JoinsNext(ReadOnlySpan<char> cluster) =>
        ConsonantJoiners.Contains(cluster is [.., var sign, ZeroWidthJoiner] ? sign : cluster[^1]);
}
