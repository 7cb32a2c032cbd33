using System.Buffers.Binary;
using SharpCompress.Compressors.LZMA;

namespace Brennik;

/// <summary>The text form of a logic grid: Base64 of five LZMA property bytes and a raw LZMA stream with an end marker, a byte for each cell.</summary>
public static class GroundGridFormat
{
    private const int PropertiesLength = 5;

    /// <summary>How many bytes may follow the last cell.</summary>
    private const int MaxSurplus = 64 * 1024;

    public static string Encode(ReadOnlySpan<byte> cells)
    {
        var stream = new MemoryStream();
        byte[] properties;
        using (var encoder = LzmaStream.Create(new LzmaEncoderProperties(eos: true), isLzma2: false, stream))
        {
            properties = encoder.Properties;
            encoder.Write(cells);
        }
        return Convert.ToBase64String([.. properties, .. stream.ToArray()]);
    }

    /// <summary>Returns exactly one byte for each cell.</summary>
    /// <exception cref="InvalidDataException">The text is not Base64, is cut short or corrupt, or holds too few or far too many cells.</exception>
    public static byte[] Decode(string text, int cellCount)
    {
        var input = FromBase64(text);
        if (input.Length < PropertiesLength)
            throw new InvalidDataException("input .lzma is too short");

        var output = new byte[cellCount + MaxSurplus + 1];
        var length = Decompress(input, output);
        if (length < cellCount)
            throw new InvalidDataException($"The ground grid is too short: it has {length} of {cellCount} cells.");
        if (length == output.Length)
            throw new InvalidDataException($"The ground grid is too long for a map of {cellCount} cells.");
        return output[..cellCount];
    }

    private static byte[] FromBase64(string text)
    {
        try
        {
            return Convert.FromBase64String(text);
        }
        catch (FormatException e)
        {
            throw new InvalidDataException("The ground grid is not Base64.", e);
        }
    }

    private static int Decompress(byte[] input, byte[] output)
    {
        // The decoder allocates the dictionary that the header asks for, but no match can reach back further than the output is long.
        var properties = input[..PropertiesLength];
        var dictionarySize = properties.AsSpan(1);
        BinaryPrimitives.WriteUInt32LittleEndian(dictionarySize, Math.Min(BinaryPrimitives.ReadUInt32LittleEndian(dictionarySize), (uint)output.Length));
        try
        {
            using var decoder = LzmaStream.Create(properties, new StrictInput(input, PropertiesLength), -1, -1);
            return decoder.ReadAtLeast(output, output.Length, throwOnEndOfStream: false);
        }
        catch (Exception e) when (e is not OutOfMemoryException)
        {
            throw new InvalidDataException("The ground grid is cut short or corrupt.", e);
        }
    }

    /// <summary>Throws at its end, where the decoder would go on with made-up bytes. A whole stream ends with its marker before that.</summary>
    private sealed class StrictInput(byte[] bytes, int start) : MemoryStream(bytes, start, bytes.Length - start)
    {
        public override int ReadByte() => Position < Length ? base.ReadByte() : throw new EndOfStreamException();

        public override int Read(byte[] buffer, int offset, int count) => Position < Length ? base.Read(buffer, offset, count) : throw new EndOfStreamException();
    }
}
