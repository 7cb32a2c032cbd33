using System.Buffers.Binary;

namespace Engine;

// One pass over the data before anything is read from it. Afterwards every tag, length, count and string index is known to be
// in range and the nesting is bounded, so that readers of asset kinds may allocate by a count and recurse without checks.
internal sealed partial class DataReader
{
    /// <summary>How deeply lists and objects may nest. A level of a hierarchy takes two.</summary>
    public const int MaxDepth = 256;

    /// <summary>What a value counts against the unpack limit: one stored byte can become an object or a matrix.</summary>
    private const int BytesPerValue = 64;

    private long valueCount;

    private static InvalidDataException Corrupt() => new("its data is truncated or corrupt");

    /// <summary>Reads a count of items that take at least this many bytes each of those that are left.</summary>
    private int CheckedCount(int bytesPerItem = 1)
    {
        var count = VarInt();
        return count <= (ulong)((data.Length - Position) / bytesPerItem) ? (int)count : throw Corrupt();
    }

    private void CountValues(int count) => UnpackLimit.Check((valueCount += count) * BytesPerValue);

    private void ValidateValue(int depth)
    {
        if (depth > MaxDepth)
            throw new InvalidDataException($"its data is nested more than {MaxDepth} levels deep");
        switch ((DataTag)Take(1)[0])
        {
            case DataTag.Null or DataTag.False or DataTag.True:
                break;
            case DataTag.Integer:
                VarInt();
                break;
            case DataTag.Single:
                Take(sizeof(float));
                break;
            case DataTag.Double:
                Take(sizeof(double));
                break;
            case DataTag.String:
                ValidateStringIndex();
                break;
            case DataTag.List:
                ValidateList(depth);
                break;
            case DataTag.Object:
                ValidateObject(depth);
                break;
            case DataTag.Numbers:
                var type = (NumberType)Take(1)[0];
                var size = (int)type < NumberTypes.Names.Length ? type.Size() : throw Corrupt();
                Take(CheckedCount(size) * size);
                break;
            default:
                throw Corrupt();
        }
    }

    private void ValidateList(int depth)
    {
        var count = CheckedCount();
        CountValues(count);
        for (var i = 0; i < count; i++)
            ValidateValue(depth + 1);
    }

    private void ValidateObject(int depth)
    {
        var length = BinaryPrimitives.ReadInt32LittleEndian(Take(sizeof(int)));
        if (length < 0 || length > data.Length - Position)
            throw Corrupt();
        var end = Position + length;
        while (Position < end)
        {
            CountValues(1);
            ValidateStringIndex();
            ValidateValue(depth + 1);
        }
        if (Position != end)
            throw Corrupt();
    }

    private void ValidateStringIndex()
    {
        if (VarInt() >= (ulong)strings.Length)
            throw Corrupt();
    }

    private ReadOnlySpan<byte> Take(int length)
    {
        if (length > data.Length - Position)
            throw Corrupt();
        Position += length;
        return data.AsSpan(Position - length, length);
    }
}
