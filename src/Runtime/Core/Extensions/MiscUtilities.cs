namespace Brennik;

/// <summary>Partial shuffling and sorting of lists, and bracket matching in strings.</summary>
public static class MiscUtilities
{
    public static void Swap<T>(IList<T> list, int source, int target) => (list[source], list[target]) = (list[target], list[source]);

    public static void Shuffle<T>(IList<T> list) => PartialShuffle(list, 0, list.Count - 1);

    /// <summary>Brings the elements from one index to the other, both included, into a random order.</summary>
    public static void PartialShuffle<T>(IList<T> list, int startIndex, int endIndex)
    {
        for (var i = endIndex; i > startIndex; i--)
            Swap(list, RandomNumbers.Range(startIndex, i + 1), i);
    }

    /// <summary>Sorts the elements from one index to the other, both included.</summary>
    public static void PartialSort<T>(List<T> list, int startIndex, int endIndex) where T : IComparable<T>
    {
        if (startIndex < endIndex)
            list.Sort(startIndex, endIndex - startIndex + 1, null);
    }

    /// <returns>The index of the first equal element, or −1.</returns>
    public static int FindIndex<T>(IList<T> list, T element) where T : IEquatable<T> => list.IndexOf(element);

    /// <summary>The text from the first opening bracket behind a header up to the bracket that closes it; empty, with an error, if there is none.</summary>
    public static string GetContentInBracket(string content, string header, char begin, char end)
    {
        var at = content.IndexOf(header, StringComparison.Ordinal);
        if (at < 0)
            return Fail("Unable to find header in content!");
        var start = content.IndexOf(begin, at);
        if (start < 0)
            return Fail("Unable to find begin char after header!");
        var depth = 1;
        for (var i = start + 1; i < content.Length; i++)
        {
            if (content[i] == end)
                depth--;
            else if (content[i] == begin)
                depth++;
            if (depth == 0)
                return content[start..(i + 1)];
        }
        return Fail($"Broken pair found for {begin} and {end}!");
    }

    private static string Fail(string message)
    {
        Log.Error($"[MiscUtilities.GetContentInBracket] {message}");
        return "";
    }
}
