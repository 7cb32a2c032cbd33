namespace Engine;

/// <summary>The type tags of saved values; the numbers are part of the binary format.</summary>
internal enum DataTag : byte
{
    Null = 0,
    False = 1,
    True = 2,

    /// <summary>A zigzag-encoded varint.</summary>
    Integer = 3,

    /// <summary>A 32-bit float that stands for its shortest decimal text, so that a 64-bit field loses nothing either.</summary>
    Single = 4,
    Double = 5,

    /// <summary>An index into the string table.</summary>
    String = 6,

    /// <summary>A count, then the values.</summary>
    List = 7,

    /// <summary>A length in bytes, then names (as strings) and values in turn.</summary>
    Object = 8,

    /// <summary>The type of the numbers, a count, then all of them as they lie in memory.</summary>
    Numbers = 9,
}

/// <summary>How the numbers of a packed array are stored; the numbers are part of the binary form.</summary>
internal enum NumberType : byte { UInt8 = 0, Int8 = 1, Int16 = 2, Int32 = 3, Int64 = 4, Float32 = 5, Float64 = 6, UInt16 = 7, UInt32 = 8 }
