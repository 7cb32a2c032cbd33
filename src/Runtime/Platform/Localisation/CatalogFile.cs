using System.Buffers.Binary;
using System.Globalization;
using System.Text;
using NGettext;
using NGettext.Plural;

namespace Brennik;

/// <summary>
/// Reads compiled gettext catalogs (MO files). NGettext's own loader trusts every length, rejects repeated header lines and
/// knows few charsets, so only its plural rules and look-ups are used.
/// </summary>
internal sealed class CatalogFile
{
    private const uint Magic = 0x950412de;
    private const int HeaderLength = 28;
    private const int TableEntrySize = 8;

    /// <summary>The rule's parser recurses for each operator. The longest rules in use have about 450 characters.</summary>
    private const int MaxPluralRuleLength = 1000;

    private readonly byte[] file;
    private readonly bool isBigEndian;
    private long stringBytes;

    private CatalogFile(byte[] file)
    {
        this.file = file;
        if (file.Length < HeaderLength)
            throw new InvalidDataException("The catalog is too short.");
        isBigEndian = BinaryPrimitives.ReadUInt32BigEndian(file) == Magic;
        if (Number(0) != Magic)
            throw new InvalidDataException("The file is not a catalog.");
    }

    /// <exception cref="InvalidDataException">The file is truncated, corrupt or not a catalog.</exception>
    public static Catalog Read(byte[] bytes) => new CatalogFile(bytes).Read();

    private Catalog Read()
    {
        var (count, originals, translations) = (Number(8), Number(12), Number(16));
        // The header is the translation of the empty string, which sorts first.
        var header = count > 0 && String(originals, 0).IsEmpty ? Encoding.Latin1.GetString(String(translations, 0)) : "";
        var encoding = GettextHeader.FindEncoding(header);
        var catalog = new Catalog(CultureInfo.InvariantCulture);
        for (var i = 0; i < count; i++)
        {
            // One that isn't finished counts as missing, so that its original is shown.
            var forms = encoding.GetString(String(translations, i)).Split('\0');
            if (!forms.Contains(""))
                catalog.Translations[encoding.GetString(String(originals, i)).Split('\0', 2)[0]] = forms;
        }
        if (GettextHeader.Find(header, "Plural-Forms") is { } pluralForms)
            catalog.PluralRule = ParsePluralRule(pluralForms);
        return catalog;
    }

    private static IPluralRule ParsePluralRule(string pluralForms)
    {
        if (pluralForms.Length > MaxPluralRuleLength)
            throw new InvalidDataException("The catalog's plural rule is too long.");
        try
        {
            var rule = new AstPluralRuleGenerator(pluralForms).CreateRule(CultureInfo.InvariantCulture);
            return new PluralRule(Math.Max(rule.NumPlurals, 1), n => SelectForm(rule, n));
        }
        catch (Exception e)
        {
            // The parser's exceptions are of many kinds. Like gettext itself, keep the translations and fall back to the rule of English.
            Log.Warning($"The catalog's plural rule '{pluralForms}' is ignored: {e.Message}");
            return new PluralRule(2, static n => n == 1 ? 0 : 1);
        }
    }

    /// <summary>A rule that fails, as by a division by zero, or names a form that doesn't exist selects the first form.</summary>
    private static int SelectForm(IPluralRule rule, long n)
    {
        try
        {
            var form = rule.Evaluate(n);
            return form >= 0 && form < rule.NumPlurals ? form : 0;
        }
        catch (Exception)
        {
            return 0;
        }
    }

    private ReadOnlySpan<byte> String(long table, long index)
    {
        var entry = table + index * TableEntrySize;
        var length = Number(entry);
        // Strings may overlap, so their total size isn't bounded by that of the file.
        stringBytes += length;
        if (!UnpackLimit.Allows(stringBytes * sizeof(char)))
            throw new InvalidDataException("The catalog is too large.");
        return Slice(Number(entry + sizeof(uint)), length);
    }

    private long Number(long offset) => isBigEndian
        ? BinaryPrimitives.ReadUInt32BigEndian(Slice(offset, sizeof(uint)))
        : BinaryPrimitives.ReadUInt32LittleEndian(Slice(offset, sizeof(uint)));

    private ReadOnlySpan<byte> Slice(long offset, long length) =>
        offset + length <= file.Length ? file.AsSpan((int)offset, (int)length) : throw new InvalidDataException("The catalog is truncated.");
}
