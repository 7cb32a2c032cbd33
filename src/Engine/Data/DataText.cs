/*
 * Turns JSON text into the binary form and remembers where values came from, so that later
 * problems can be reported by source line. Parse checks the encoding, then Value handles one token
 * at a time and calls itself for nested values, appending to one shared DataWriter. The JSON
 * reader is passed by reference: each helper is entered on the first token of its value and leaves
 * the reader on the last one. LineAt relies on the offsets recorded on the way.
 */
using System.Buffers;
using System.Numerics;
using System.Text;
using System.Text.Json;
using System.Text.Unicode;

namespace Engine;

/// <summary>
/// The text form of saved data: JSON with comments and trailing commas, as people write it. It is turned into the binary form
/// before anything is made of it. Long lists of numbers can be written as "float32:" (or another number type) and Base64.
/// </summary>
internal sealed partial class DataText
{
    /// <summary>
    /// No depth is set, so the JSON reader's default limit of 64 levels applies and also bounds the
    /// recursion of Value.
    /// </summary>
    private static readonly JsonReaderOptions Options = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    private readonly DataWriter writer = new();
    /// <summary>
    /// One entry per call of Value, in ascending binary order. Binary offsets count from the root
    /// value. The items of a packed number list have no entry of their own.
    /// </summary>
    private readonly List<(int Binary, long Text)> positions = [];
    private readonly byte[] source;

    private DataText(byte[] source) => this.source = source;

    /// <summary>The binary form.</summary>
    public byte[] Data { get; private set; } = [];

    /// <exception cref="InvalidDataException">The text is no valid JSON; the message begins with the number of the line.</exception>
    public static DataText Parse(byte[] source)
    {
        // UTF-16 never needs more chars than UTF-8 has bytes, so the buffer suffices. The count of
        // valid bytes leads to the line of the first bad sequence.
        if (Utf8.ToUtf16(source, new char[source.Length], out var validBytes, out _, replaceInvalidSequences: false) != OperationStatus.Done)
            throw new InvalidDataException($"{source.AsSpan(0, validBytes).Count((byte)'\n') + 1}: the file isn't UTF-8");
        var text = new DataText(source);
        var reader = new Utf8JsonReader(source.AsSpan().StartsWith("\uFEFF"u8) ? source.AsSpan(3) : source, Options);
        try
        {
            reader.Read();
            text.Value(ref reader);
            // Nothing but comments and white space may follow the root value; this read throws on
            // anything else.
            reader.Read();
        }
        catch (JsonException e)
        {
            // The exception counts lines from zero and appends its own position to the message,
            // which is cut off here.
            throw new InvalidDataException($"{e.LineNumber + 1}: {e.Message.Split(" LineNumber")[0]}");
        }
        catch (InvalidOperationException)
        {
            throw new InvalidDataException($"{source.AsSpan(0, (int)reader.TokenStartIndex).Count((byte)'\n') + 1}: a text has half of a surrogate pair");
        }
        text.Data = text.writer.ToBytes();
        return text;
    }

    /// <summary>The source line of the value at this binary offset, which is relative to the root value.</summary>
    public int LineAt(int position)
    {
        // No entry has this text offset, so the search never hits and returns the complement of
        // the next entry's index. With entries at 0, 7 and 12, position 9 gives 2, and one less is
        // the entry at 7, the value that position 9 lies in or behind.
        var index = positions.BinarySearch((position, long.MaxValue));
        var end = (int)positions[Math.Max(~index - 1, 0)].Text;
        return source.AsSpan(0, end).Count((byte)'\n') + 1;
    }

    /// <summary>The first line that contains this string in quotes.</summary>
    public int LineOf(string text)
    {
        var at = source.AsSpan().IndexOf(Encoding.UTF8.GetBytes($"\"{text}\""));
        return source.AsSpan(0, Math.Max(at, 0)).Count((byte)'\n') + 1;
    }

    private void Value(ref Utf8JsonReader reader)
    {
        // Must come before the value is written, so that the offset is that of its tag.
        positions.Add((writer.Position, reader.TokenStartIndex));
        switch (reader.TokenType)
        {
            case JsonTokenType.Null:
                writer.Null();
                break;
            case JsonTokenType.True or JsonTokenType.False:
                writer.Bool(reader.GetBoolean());
                break;
            case JsonTokenType.Number:
                Number(ref reader);
                break;
            case JsonTokenType.String:
                Text(reader.GetString()!);
                break;
            case JsonTokenType.StartArray:
                List(ref reader);
                break;
            case JsonTokenType.StartObject:
                var start = writer.BeginObject();
                while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
                {
                    writer.Name(reader.GetString()!);
                    reader.Read();
                    Value(ref reader);
                }
                writer.EndObject(start);
                break;
        }
    }

    private void Number(ref Utf8JsonReader reader)
    {
        // Integers are tried first; 1.0 isn't accepted as one and goes on to the floats. Values
        // above long.MaxValue keep their 64 bits: 18446744073709551615 is stored as -1.
        if (reader.TryGetInt64(out var integer))
            writer.Integer(integer);
        else if (reader.TryGetUInt64(out var large))
            writer.Integer((long)large);
        else if (NumberTypes.FitsSingle(reader.GetDouble()))
            writer.Single((float)reader.GetDouble());
        else
            writer.Double(reader.GetDouble());
    }

    private void Text(string text)
    {
        var colon = text.IndexOf(':');
        var type = colon < 0 ? -1 : Array.IndexOf(NumberTypes.Names, text[..colon]);
        var bytes = new byte[text.Length];
        // The index in Names serves as the NumberType, so both must have the same order.
        // "float32:AACAPw==" decodes to 4 bytes and becomes one number; "float32:AAAA" gives 3
        // bytes, no whole number, and stays a string.
        if (type >= 0 && Convert.TryFromBase64Chars(text.AsSpan(colon + 1), bytes, out var length) && length % ((NumberType)type).Size() == 0)
            writer.Numbers((NumberType)type, bytes.AsSpan(0, length));
        else
            writer.String(text);
    }

    private void List(ref Utf8JsonReader reader)
    {
        // The reader is a struct, so a copy of it can look ahead.
        var ahead = reader;
        var count = 0;
        var onlyNumbers = true;
        // The count has to be written before the items, and packing is possible only if all are
        // numbers. Skip jumps over nested lists and objects, so just direct items count.
        while (ahead.Read() && ahead.TokenType != JsonTokenType.EndArray)
        {
            onlyNumbers &= ahead.TokenType == JsonTokenType.Number;
            count++;
            ahead.Skip();
        }
        // An empty list has no number type to choose and is written as a plain list of 0 values.
        if (onlyNumbers && count > 0)
        {
            Numbers(ref reader, count);
            return;
        }
        writer.List(count);
        while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
            Value(ref reader);
    }

    private void Numbers(ref Utf8JsonReader reader, int count)
    {
        var numbers = new double[count];
        var integers = new long[count];
        var (areIntegers, fitSingle) = (true, true);
        // Both start at zero, so min is negative only if an item is. [0, 255] fits bytes, [-1, 5]
        // and [300] take shorts, [40000] takes ints.
        var (min, max) = (0L, 0L);
        for (var i = 0; i < count; i++)
        {
            reader.Read();
            numbers[i] = reader.GetDouble();
            // After the first item that isn't an integer the rest of this array stays zero; it is
            // then unused, as the doubles are packed instead.
            areIntegers = areIntegers && reader.TryGetInt64(out integers[i]);
            fitSingle = fitSingle && NumberTypes.FitsSingle(numbers[i]);
            min = Math.Min(min, integers[i]);
            max = Math.Max(max, integers[i]);
        }
        // Moves onto the closing bracket, where the caller expects the reader.
        reader.Read();
        if (!areIntegers && fitSingle)
            Pack<double, float>(numbers);
        else if (!areIntegers)
            Pack<double, double>(numbers);
        else if (min >= 0 && max <= byte.MaxValue)
            Pack<long, byte>(integers);
        else if (min >= short.MinValue && max <= short.MaxValue)
            Pack<long, short>(integers);
        else if (min >= int.MinValue && max <= int.MaxValue)
            Pack<long, int>(integers);
        else
            Pack<long, long>(integers);
    }

    private void Pack<TFrom, TTo>(TFrom[] numbers)
        where TFrom : INumberBase<TFrom>
        where TTo : unmanaged, INumberBase<TTo>
    {
        var packed = new TTo[numbers.Length];
        for (var i = 0; i < packed.Length; i++)
            packed[i] = TTo.CreateTruncating(numbers[i]);
        writer.Numbers<TTo>(packed);
    }
}
