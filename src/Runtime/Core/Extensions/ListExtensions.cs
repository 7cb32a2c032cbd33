namespace Brennik;

/// <summary>Shuffles and deduplicates lists.</summary>
public static class ListExtensions
{
    /// <summary>Swaps each element with one drawn from the whole list.</summary>
    public static void Shuffle<T>(this IList<T> list)
    {
        for (var i = 0; i < list.Count; i++)
            MiscUtilities.Swap(list, i, RandomNumbers.Range(0, list.Count));
    }

    /// <summary>Keeps the first of equal elements.</summary>
    public static void RemoveDuplicate<T>(this List<T> list)
    {
        var seen = new HashSet<T>();
        list.RemoveAll(element => !seen.Add(element));
    }
}
