using System.Runtime.CompilerServices;

namespace Scripting;

/// <summary>
/// The header of the userdata of a C# value. For an object it holds the slot index. An unmanaged struct is stored inline
/// right after the header, so it allocates no managed memory.
/// </summary>
internal unsafe struct ObjectHandle
{
    // Magic numbers distinguish our userdata from other libraries'; no file handle or pointer starts with these bytes.
    private const int ObjectMagic = 0x5c21ab1e;
    private const int StructMagic = 0x5c21ab1f;

    private int magic;
    private int number;

    /// <summary>The slot of the held object.</summary>
    public readonly int Slot => number;

    /// <summary>The handle of a held object; null for other userdata.</summary>
    public static ObjectHandle* From(void* userdata)
    {
        var handle = (ObjectHandle*)userdata;
        return handle != null && handle->magic == ObjectMagic ? handle : null;
    }

    public static void Write(void* userdata, int slot) => *(ObjectHandle*)userdata = new ObjectHandle { magic = ObjectMagic, number = slot };

    /// <summary>Detaches the userdata from its object.</summary>
    public void Clear() => magic = 0;

    /// <summary>How much memory a struct takes with its handle.</summary>
    public static int SizeWithStruct<T>() => sizeof(ObjectHandle) + Unsafe.SizeOf<T>();

    public static void WriteStruct<T>(void* userdata, T value)
    {
        *(ObjectHandle*)userdata = new ObjectHandle { magic = StructMagic, number = StructType<T>.Number };
        Unsafe.WriteUnaligned((ObjectHandle*)userdata + 1, value);
    }

    /// <summary>The address of the inline struct of this type; null if the userdata is something else.</summary>
    public static void* StructAddress<T>(void* userdata)
    {
        var handle = (ObjectHandle*)userdata;
        return handle != null && handle->magic == StructMagic && handle->number == StructType<T>.Number ? handle + 1 : null;
    }

    /// <summary>A boxed copy of the inline struct, whatever its type; null if the userdata is something else.</summary>
    public static object? BoxStruct(void* userdata)
    {
        var handle = (ObjectHandle*)userdata;
        return handle != null && handle->magic == StructMagic ? StructTypes.Box(handle->number, handle + 1) : null;
    }
}
