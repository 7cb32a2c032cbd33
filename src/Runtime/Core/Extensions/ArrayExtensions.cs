namespace Brennik;

/// <summary>Casts, shuffles and deduplicates arrays.</summary>
public static class ArrayExtensions
{
    /// <inheritdoc cref="ListExtensions.Shuffle"/>
    public static void Shuffle<T>(this T[] array) => ListExtensions.Shuffle(array);

    /// <summary>A new array that keeps the first of equal elements.</summary>
    public static T[] RemoveDuplicate<T>(this T[] array) => [.. array.Distinct()];

    /// <summary>A new array of another type; what isn't of that type becomes null.</summary>
    public static U?[] Cast<T, U>(this T[] array) where U : class => Array.ConvertAll(array, static element => element as U);
}
