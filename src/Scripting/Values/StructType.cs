using System.Runtime.CompilerServices;

namespace Scripting;

/// <summary>The id of a struct type that is stored inline in userdata.</summary>
internal static class StructType<T>
{
    public static readonly int Number = StructTypes.Add(typeof(T));

    /// <summary>Whether values of this type are stored inline in userdata. The JIT compiler folds this to a constant.</summary>
    public static bool IsInline
    {
        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        get => typeof(T).IsValueType && default(T) is not null && !RuntimeHelpers.IsReferenceOrContainsReferences<T>();
    }
}
