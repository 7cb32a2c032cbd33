/*
 * Builds the body of one root value in memory, while names and strings go into a table that holds
 * each distinct text once. Callers append values in the order in which they are to be read: a list
 * gives its count first, an object lies between BeginObject and EndObject. ToBytes comes last,
 * when all objects are closed; it puts the signature and the table before the body and fills in
 * the object lengths.
 */
using System.Buffers;
using System.Buffers.Binary;
using System.Runtime.InteropServices;
using System.Text;

namespace Engine;

/// <summary>Writes the binary form of saved data: a string table, then one root value.</summary>
internal sealed class DataWriter
{
    public static ReadOnlySpan<byte> Signature => "BRD1"u8;

    private readonly ArrayBufferWriter<byte> body = new();
    /// <summary>
    /// A string's place in this list is its index in the dictionary; both grow together.
    /// </summary>
    private readonly List<string> strings = [];
    private readonly Dictionary<string, int> stringIndices = new(StringComparer.Ordinal);

    // An object's length is known only at its end and is patched in last.
    private readonly List<(int Position, int Length)> lengths = [];

    /// <summary>How references to assets are written; by default by their names in the open bundles.</summary>
    public Func<EngineObject, string?> LinkOf { get; init; } = Bundle.NameOf;

    /// <summary>
    /// Counts from the root value, not from the start of the finished bytes, as the table's size
    /// isn't known yet.
    /// </summary>
    public int Position => body.WrittenCount;

    public void Null() => Tag(DataTag.Null);

    public void Bool(bool value) => Tag(value ? DataTag.True : DataTag.False);

    public void Integer(long value)
    {
        Tag(DataTag.Integer);
        // Zigzag keeps small negative numbers short: -1 becomes 1, 1 becomes 2, -3 becomes 5.
        VarInt((ulong)((value << 1) ^ (value >> 63)));
    }

    public void Single(float value)
    {
        Tag(DataTag.Single);
        BinaryPrimitives.WriteSingleLittleEndian(body.GetSpan(4), value);
        body.Advance(4);
    }

    public void Double(double value)
    {
        Tag(DataTag.Double);
        BinaryPrimitives.WriteDoubleLittleEndian(body.GetSpan(8), value);
        body.Advance(8);
    }

    public void String(string? value)
    {
        if (value is null)
        {
            Null();
            return;
        }
        Tag(DataTag.String);
        Name(value);
    }

    /// <summary>Starts a list; exactly this many values must follow.</summary>
    public void List(int count)
    {
        Tag(DataTag.List);
        VarInt((ulong)count);
    }

    public void Numbers<T>(ReadOnlySpan<T> values) where T : unmanaged =>
        Numbers(NumberTypes.Of(typeof(T))!.Value, MemoryMarshal.AsBytes(values));

    /// <summary>
    /// The bytes must make up whole numbers of this type, because the count is derived by division
    /// and a reader advances by count times size.
    /// </summary>
    public void Numbers(NumberType type, ReadOnlySpan<byte> bytes)
    {
        Tag(DataTag.Numbers);
        Tag((DataTag)type);
        VarInt((ulong)(bytes.Length / type.Size()));
        body.Write(bytes);
    }

    /// <summary>Starts an object; a name and a value follow for each of its members. Ends with <see cref="EndObject"/>.</summary>
    public int BeginObject()
    {
        Tag(DataTag.Object);
        // Reserves the length field at its full size, so that patching it moves no offset already
        // given out.
        body.GetSpan(4).Clear();
        body.Advance(4);
        return Position;
    }

    /// <summary>
    /// Takes the result of BeginObject. The length excludes its own four bytes, as the reader adds
    /// it to the offset behind them.
    /// </summary>
    public void EndObject(int start) => lengths.Add((start - 4, Position - start));

    /// <summary>
    /// Writes a bare index without a tag; String puts the tag before it.
    /// </summary>
    public void Name(string name)
    {
        if (!stringIndices.TryGetValue(name, out var index))
        {
            stringIndices[name] = index = strings.Count;
            strings.Add(name);
        }
        VarInt((ulong)index);
    }

    public byte[] ToBytes()
    {
        var content = new DataWriter();
        content.body.Write(Signature);
        content.VarInt((ulong)strings.Count);
        foreach (var text in strings)
        {
            // The length is in bytes, not chars: "é" counts 2.
            content.VarInt((ulong)Encoding.UTF8.GetByteCount(text));
            Encoding.UTF8.GetBytes(text, content.body);
        }
        var start = content.Position;
        content.body.Write(body.WrittenSpan);
        var bytes = content.body.WrittenSpan.ToArray();
        // The recorded positions are relative to the body, so they shift by what was put before
        // it.
        foreach (var (position, length) in lengths)
            BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(start + position), length);
        return bytes;
    }

    private void Tag(DataTag tag)
    {
        body.GetSpan(1)[0] = (byte)tag;
        body.Advance(1);
    }

    private void VarInt(ulong value)
    {
        // Seven bits go into each byte, lowest first, and the high bit says that more follow: 300
        // becomes AC 02. 64 bits need at most ten bytes.
        var span = body.GetSpan(10);
        var length = 0;
        for (; value >= 0x80; value >>= 7)
            span[length++] = (byte)(value | 0x80);
        span[length++] = (byte)value;
        body.Advance(length);
    }
}
