using System.Runtime.CompilerServices;

namespace Scripting;

/// <summary>Numbers the types of value records that scripts have as such.</summary>
internal static unsafe class RecordTypes
{
    private static readonly List<RuntimeTypeHandle> Types = [];

    public static int Add(Type type)
    {
        Types.Add(type.TypeHandle);
        return Types.Count - 1;
    }

    public static object Box(int number, void* record) => RuntimeHelpers.Box(ref *(byte*)record, Types[number])!;
}
