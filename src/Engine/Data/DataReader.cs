using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

namespace Engine;

/// <summary>Walks through the binary form of saved data. Each reading call takes one whole value, whatever it finds.</summary>
internal sealed class DataReader
{
    private readonly byte[] data;
    private readonly string[] texts;

    /// <exception cref="InvalidDataException">The bytes are no saved data.</exception>
    public DataReader(byte[] data)
    {
        this.data = data;
        if (!data.AsSpan().StartsWith(DataWriter.Signature))
            throw new InvalidDataException("it isn't saved data of this version");
        Position = DataWriter.Signature.Length;
        texts = new string[Count()];
        for (var i = 0; i < texts.Length; i++)
        {
            var length = Count();
            texts[i] = Encoding.UTF8.GetString(data, Position, length);
            Position += length;
        }
        Start = Position;
    }

    /// <summary>All texts and names in the data, each once.</summary>
    public IReadOnlyList<string> Texts => texts;

    /// <summary>Where the value begins.</summary>
    public int Start { get; }

    public int Position { get; set; }

    public DataTag Tag => (DataTag)data[Position];

    public bool IsNumber => Tag is DataTag.Integer or DataTag.Single or DataTag.Double;

    /// <summary>Enters a record and answers where it ends. Until then a name and a value follow each other.</summary>
    public int EnterRecord()
    {
        var length = BinaryPrimitives.ReadInt32LittleEndian(data.AsSpan(Position + 1));
        Position += 5;
        return Position + length;
    }

    public string Name() => texts[Count()];

    /// <summary>The text under this name in the record that follows, or none. Doesn't move on.</summary>
    public string? FindText(string name)
    {
        var start = Position;
        string? found = null;
        for (var end = EnterRecord(); Position < end;)
        {
            if (Name() == name)
                found = Text();
            else
                Skip();
        }
        Position = start;
        return found;
    }

    /// <summary>Enters a list and answers how many values follow.</summary>
    public int EnterList()
    {
        Position++;
        return Count();
    }

    /// <summary>The truth value, or none if it isn't one.</summary>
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

    public string? Text()
    {
        if (Tag != DataTag.Text)
        {
            Skip();
            return null;
        }
        Position++;
        return texts[Count()];
    }

    /// <summary>A number as a 64-bit float, or none if it isn't one.</summary>
    public double? Double()
    {
        var tag = Tag;
        var at = Position + 1;
        if (tag == DataTag.Integer)
            return Integer();
        Skip();
        return tag switch
        {
            DataTag.Single => NumberTypes.Meant(BinaryPrimitives.ReadSingleLittleEndian(data.AsSpan(at))),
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

    /// <summary>A whole number, or none if it isn't one.</summary>
    public long? Integer()
    {
        if (Tag != DataTag.Integer)
        {
            var other = Double();
            return other is { } number && number == Math.Truncate(number) && Math.Abs(number) < long.MaxValue ? (long)number : null;
        }
        Position++;
        var coded = Variable();
        return (long)(coded >> 1) ^ -(long)(coded & 1);
    }

    /// <summary>How many numbers a packed list holds; 0 for an empty list, none for anything else. Doesn't move on.</summary>
    public int? NumberCount()
    {
        var start = Position;
        var tag = Tag;
        Position += tag == DataTag.Numbers ? 2 : 1;
        int? count = tag is DataTag.Numbers or DataTag.List ? Count() : null;
        Position = start;
        return tag == DataTag.List && count != 0 ? null : count;
    }

    /// <summary>Reads a packed list into an array of the length that <see cref="NumberCount"/> gave.</summary>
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

    /// <summary>A packed list as it is stored.</summary>
    public ReadOnlySpan<byte> RawNumbers(out NumberType type)
    {
        Position++;
        type = (NumberType)data[Position++];
        var length = Count() * type.Size();
        Position += length;
        return data.AsSpan(Position - length, length);
    }

    /// <summary>Passes over one value.</summary>
    public void Skip()
    {
        switch ((DataTag)data[Position++])
        {
            case DataTag.Integer or DataTag.Text:
                Variable();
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
            case DataTag.Record:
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
                ? TTo.CreateTruncating(NumberTypes.Meant(float.CreateTruncating(numbers[i])))
                : TTo.CreateTruncating(numbers[i]);
        }
    }

    private int Count() => checked((int)Variable());

    private ulong Variable()
    {
        var value = 0ul;
        for (var shift = 0; ; shift += 7)
        {
            var part = data[Position++];
            value |= (ulong)(part & 0x7f) << shift;
            if (part < 0x80)
                return value;
        }
    }
}
