using System.Runtime.CompilerServices;

namespace Scripting;

/// <summary>Assigns ids to the struct types that are stored inline in userdata.</summary>
internal static unsafe class StructTypes
{
    private static readonly List<RuntimeTypeHandle> Types = [];

    public static int Add(Type type)
    {
        Types.Add(type.TypeHandle);
        return Types.Count - 1;
    }

    public static object Box(int number, void* address) => RuntimeHelpers.Box(ref *(byte*)address, Types[number])!;
}
