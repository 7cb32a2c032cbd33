using System.Buffers.Binary;
using System.Globalization;
using NGettext;
using NGettext.Loaders;
using NGettext.Plural;

namespace Brennik;

/// <summary>Reads compiled gettext catalogs.</summary>
internal static class CatalogFile
{
    private const uint Magic = 0x950412de;
    private const int HeaderLength = 28;

    /// <exception cref="InvalidDataException">The file is cut short or is no catalog.</exception>
    public static Catalog Read(byte[] bytes)
    {
        Check(bytes);
        return new Catalog(new MoLoader(new MemoryStream(bytes), new AstPluralRuleGenerator()), CultureInfo.InvariantCulture);
    }

    /// <summary>The gettext reader trusts every offset and length, so they are bounds-checked first.</summary>
    private static void Check(ReadOnlySpan<byte> file)
    {
        if (file.Length < HeaderLength)
            throw new InvalidDataException("The catalog is too short.");
        var isBigEndian = BinaryPrimitives.ReadUInt32BigEndian(file) == Magic;
        if (!isBigEndian && BinaryPrimitives.ReadUInt32LittleEndian(file) != Magic)
            throw new InvalidDataException("The file is not a catalog.");
        var count = Number(file, 8);
        foreach (var table in (ReadOnlySpan<long>)[Number(file, 12), Number(file, 16)])
        {
            if (table + count * 8 > file.Length)
                throw new InvalidDataException("The catalog is cut short.");
            for (var entry = table; entry < table + count * 8; entry += 8)
            {
                if (Number(file, entry) + Number(file, entry + 4) > file.Length)
                    throw new InvalidDataException("The catalog is cut short.");
            }
        }

        long Number(ReadOnlySpan<byte> bytes, long offset) => isBigEndian
            ? BinaryPrimitives.ReadUInt32BigEndian(bytes[(int)offset..])
            : BinaryPrimitives.ReadUInt32LittleEndian(bytes[(int)offset..]);
    }
}
