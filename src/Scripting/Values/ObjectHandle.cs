using System.Runtime.CompilerServices;

namespace Scripting;

/// <summary>
/// What the userdata of a C# value begins with. An object has a place among the held ones. A value record that refers to no
/// objects lies right behind this, so it leaves nothing for the garbage collector.
/// </summary>
internal unsafe struct ObjectHandle
{
    // Other libraries' userdata come by as well; no file handle or pointer begins like these.
    private const int ObjectMark = 0x5c21ab1e;
    private const int RecordMark = 0x5c21ab1f;

    private int mark;
    private int number;

    /// <summary>The place of the held object.</summary>
    public readonly int Place => number;

    /// <summary>The handle of a held object; none for other userdata.</summary>
    public static ObjectHandle* From(void* userdata)
    {
        var handle = (ObjectHandle*)userdata;
        return handle != null && handle->mark == ObjectMark ? handle : null;
    }

    public static void Write(void* userdata, int place) => *(ObjectHandle*)userdata = new ObjectHandle { mark = ObjectMark, number = place };

    /// <summary>Makes the userdata name nothing any more.</summary>
    public void Clear() => mark = 0;

    /// <summary>How much memory a record takes with its handle.</summary>
    public static int SizeWithRecord<T>() => sizeof(ObjectHandle) + Unsafe.SizeOf<T>();

    public static void WriteRecord<T>(void* userdata, T value)
    {
        *(ObjectHandle*)userdata = new ObjectHandle { mark = RecordMark, number = RecordType<T>.Number };
        Unsafe.WriteUnaligned((ObjectHandle*)userdata + 1, value);
    }

    /// <summary>Where the record of this type lies; nowhere if the userdata is something else.</summary>
    public static void* Record<T>(void* userdata)
    {
        var handle = (ObjectHandle*)userdata;
        return handle != null && handle->mark == RecordMark && handle->number == RecordType<T>.Number ? handle + 1 : null;
    }

    /// <summary>A copy of the record, whatever its type; none if the userdata is something else.</summary>
    public static object? BoxRecord(void* userdata)
    {
        var handle = (ObjectHandle*)userdata;
        return handle != null && handle->mark == RecordMark ? RecordTypes.Box(handle->number, handle + 1) : null;
    }
}
