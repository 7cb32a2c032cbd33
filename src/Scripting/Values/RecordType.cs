using System.Runtime.CompilerServices;

namespace Scripting;

internal static class RecordType<T>
{
    public static readonly int Number = RecordTypes.Add(typeof(T));

    /// <summary>Whether scripts have values of this type as records. It is known when code for the type is compiled.</summary>
    public static bool IsRecord
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get => typeof(T).IsValueType && default(T) is not null && !RuntimeHelpers.IsReferenceOrContainsReferences<T>();
    }
}
