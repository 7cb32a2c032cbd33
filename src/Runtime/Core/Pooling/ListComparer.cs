namespace Brennik;

/// <summary>Compares lists by their elements, so that they can be keys of a dictionary.</summary>
public sealed class ListComparer<T> : IEqualityComparer<List<T>>
{
    public static ListComparer<T> Default { get; } = new();

    public bool Equals(List<T>? x, List<T>? y) =>
        ReferenceEquals(x, y) || (x is not null && y is not null && x.SequenceEqual(y));

    /// <summary>The same for lists that differ only in their order.</summary>
    public int GetHashCode(List<T> list)
    {
        var hash = 0;
        foreach (var element in list)
            hash ^= element is null ? 0 : element.GetHashCode();
        return hash;
    }
}
