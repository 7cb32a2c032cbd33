using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

namespace Engine;

/// <summary>Reads the binary form of saved data. Each read consumes one whole value, even if its type does not match.</summary>
internal sealed partial class DataReader
{
    private readonly byte[] data;
    private readonly string[] strings;

    /// <exception cref="InvalidDataException">The bytes are not saved data, or are truncated or corrupt.</exception>
    public DataReader(byte[] data)
    {
        this.data = data;
        if (!data.AsSpan().StartsWith(DataWriter.Signature))
            throw new InvalidDataException("it isn't saved data of this version");
        Position = DataWriter.Signature.Length;
        var count = CheckedCount();
        CountValues(count);
        strings = new string[count];
        for (var i = 0; i < strings.Length; i++)
            strings[i] = Encoding.UTF8.GetString(Take(CheckedCount()));
        Start = Position;
        ValidateValue(depth: 0);
        Position = Start;
    }

    /// <summary>The offset of the root value.</summary>
    public int Start { get; }

    public int Position { get; set; }

    public DataTag Tag => (DataTag)data[Position];

    public bool IsNumber => Tag is DataTag.Integer or DataTag.Single or DataTag.Double;

    /// <summary>Skips the next value if it is null.</summary>
    public bool SkipNull()
    {
        if (Tag != DataTag.Null)
            return false;
        Skip();
        return true;
    }

    /// <summary>Enters an object and returns its end offset; until then names and values alternate.</summary>
    public int EnterObject()
    {
        if (Tag != DataTag.Object)
            throw new InvalidDataException("an object in braces is expected");
        var length = BinaryPrimitives.ReadInt32LittleEndian(data.AsSpan(Position + 1));
        Position += 5;
        return Position + length;
    }

    public string Name() => strings[Count()];

    /// <summary>Peeks at the string property of this name in the next object; null if it has none.</summary>
    public string? FindString(string name) => FindString(name, out _);

    /// <inheritdoc cref="FindString(string)"/>
    /// <param name="name">The name.</param>
    /// <param name="position">The offset of the property's value, or of the object if it has none.</param>
    public string? FindString(string name, out int position)
    {
        var start = Position;
        var isThere = Enter(name);
        position = isThere ? Position : start;
        var found = isThere ? String() : null;
        Position = start;
        return found;
    }

    /// <summary>Goes to the value of this name in the next object, or behind the object if it has none.</summary>
    public bool Enter(string name)
    {
        for (var end = EnterObject(); Position < end; Skip())
        {
            if (Name() == name)
                return true;
        }
        return false;
    }

    /// <summary>Enters a list and returns how many values follow.</summary>
    public int EnterList()
    {
        if (Tag != DataTag.List)
            throw new InvalidDataException("a list is expected");
        Position++;
        return Count();
    }

    /// <summary>Reads a boolean; null if the value has another type.</summary>
    public bool? Bool()
    {
        var tag = Tag;
        Skip();
        return tag switch
        {
            DataTag.True => true,
            DataTag.False => false,
            _ => null,
        };
    }

    public string? String()
    {
        if (Tag != DataTag.String)
        {
            Skip();
            return null;
        }
        Position++;
        return strings[Count()];
    }

    /// <summary>Reads a number as a double; null if the value has another type.</summary>
    public double? Double()
    {
        var tag = Tag;
        var at = Position + 1;
        if (tag == DataTag.Integer)
            return Integer();
        Skip();
        return tag switch
        {
            DataTag.Single => NumberTypes.ToShortestDouble(BinaryPrimitives.ReadSingleLittleEndian(data.AsSpan(at))),
            DataTag.Double => BinaryPrimitives.ReadDoubleLittleEndian(data.AsSpan(at)),
            _ => null,
        };
    }

    public float? Single()
    {
        if (Tag != DataTag.Single)
            return (float?)Double();
        Position += 5;
        return BinaryPrimitives.ReadSingleLittleEndian(data.AsSpan(Position - 4));
    }

    /// <summary>Reads an integer; null if the value is not one.</summary>
    public long? Integer()
    {
        if (Tag != DataTag.Integer)
        {
            var other = Double();
            return other is { } number && number == Math.Truncate(number) && Math.Abs(number) < long.MaxValue ? (long)number : null;
        }
        Position++;
        var coded = VarInt();
        return (long)(coded >> 1) ^ -(long)(coded & 1);
    }

    /// <summary>Peeks at the length of a packed array; 0 for an empty list, null for any other value.</summary>
    public int? NumberCount()
    {
        var start = Position;
        var tag = Tag;
        Position += tag == DataTag.Numbers ? 2 : 1;
        int? count = tag is DataTag.Numbers or DataTag.List ? Count() : null;
        Position = start;
        return tag == DataTag.List && count != 0 ? null : count;
    }

    /// <summary>Reads a packed array into an array of the length that <see cref="NumberCount"/> gave.</summary>
    public void Numbers<T>(Span<T> target) where T : unmanaged, INumberBase<T>
    {
        if (Tag != DataTag.Numbers)
        {
            Skip();
            return;
        }
        var source = RawNumbers(out var type);
        if (type == NumberTypes.Of(typeof(T)) || (typeof(T) == typeof(ulong) && type == NumberType.Int64))
        {
            source.CopyTo(MemoryMarshal.AsBytes(target));
            return;
        }
        switch (type)
        {
            case NumberType.UInt8: Convert<byte, T>(source, target); break;
            case NumberType.Int8: Convert<sbyte, T>(source, target); break;
            case NumberType.Int16: Convert<short, T>(source, target); break;
            case NumberType.UInt16: Convert<ushort, T>(source, target); break;
            case NumberType.Int32: Convert<int, T>(source, target); break;
            case NumberType.UInt32: Convert<uint, T>(source, target); break;
            case NumberType.Int64: Convert<long, T>(source, target); break;
            case NumberType.Float32: Convert<float, T>(source, target); break;
            case NumberType.Float64: Convert<double, T>(source, target); break;
        }
    }

    /// <summary>Reads the raw bytes of a packed array.</summary>
    public ReadOnlySpan<byte> RawNumbers(out NumberType type)
    {
        Position++;
        type = (NumberType)data[Position++];
        var length = Count() * type.Size();
        Position += length;
        return data.AsSpan(Position - length, length);
    }

    /// <summary>Skips one value.</summary>
    public void Skip()
    {
        switch ((DataTag)data[Position++])
        {
            case DataTag.Integer or DataTag.String:
                VarInt();
                break;
            case DataTag.Single:
                Position += 4;
                break;
            case DataTag.Double:
                Position += 8;
                break;
            case DataTag.List:
                for (var count = Count(); count > 0; count--)
                    Skip();
                break;
            case DataTag.Object:
                Position += 4 + BinaryPrimitives.ReadInt32LittleEndian(data.AsSpan(Position));
                break;
            case DataTag.Numbers:
                var length = ((NumberType)data[Position++]).Size() * Count();
                Position += length;
                break;
        }
    }

    private static void Convert<TFrom, TTo>(ReadOnlySpan<byte> source, Span<TTo> target)
        where TFrom : unmanaged, INumberBase<TFrom>
        where TTo : unmanaged, INumberBase<TTo>
    {
        var numbers = MemoryMarshal.Cast<byte, TFrom>(source);
        for (var i = 0; i < target.Length; i++)
        {
            target[i] = typeof(TFrom) == typeof(float) && typeof(TTo) == typeof(double)
                ? TTo.CreateTruncating(NumberTypes.ToShortestDouble(float.CreateTruncating(numbers[i])))
                : TTo.CreateTruncating(numbers[i]);
        }
    }

    private int Count() => checked((int)VarInt());

    private ulong VarInt()
    {
        var value = 0ul;
        for (var shift = 0; ; shift += 7)
        {
            var part = Position < data.Length && shift < 64 ? data[Position++] : throw Corrupt();
            value |= (ulong)(part & 0x7f) << shift;
            if (part < 0x80)
                return value;
        }
    }
}
