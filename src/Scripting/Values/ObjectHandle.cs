namespace Scripting;

/// <summary>What the userdata of a C# object consists of.</summary>
internal unsafe struct ObjectHandle
{
    // Other libraries' userdata come by as well; no file handle or pointer begins like this.
    private const int Valid = 0x5c21ab1e;

    private int mark;

    public int Place;

    public static ObjectHandle* From(void* userdata)
    {
        var handle = (ObjectHandle*)userdata;
        return handle != null && handle->mark == Valid ? handle : null;
    }

    public static void Write(void* userdata, int place) => *(ObjectHandle*)userdata = new ObjectHandle { mark = Valid, Place = place };

    /// <summary>Makes the userdata name nothing any more.</summary>
    public void Clear() => mark = 0;
}
