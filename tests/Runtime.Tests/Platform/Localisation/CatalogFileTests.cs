using System.Text;

namespace Runtime.Tests.Platform.Localisation;

public sealed class CatalogFileTests : EngineTest
{
    [Theory]
    [InlineData("Content-Type: text/plain; charset=UTF-8\nX-Tool: a\nX-Tool: b\n", "\u00c5\u00bc", "ż")]
    [InlineData("Content-Type: text/plain; charset=ISO-8859-2\n", "\u00bf", "ż")]
    [InlineData("Content-Type: text/plain; charset=CP1251\n", "\u00e6", "ж")]
    [InlineData("Content-Type: text/plain; charset=EUC-JP\n", "\u00c5\u00f4", "灯")]
    [InlineData("Plural-Forms: nplurals=INTEGER; plural=EXPRESSION;\n", "a", "a")]
    [InlineData("Plural-Forms: nplurals=2; plural=n>;\n", "a", "a")]
    [InlineData("Plural-Forms: nplurals=2; plural=n ? ;\n", "a", "a")]
    public void Headers_as_real_catalogs_have_them_are_understood(string header, string bytes, string expected) =>
        Assert.Equal(expected, CatalogFile.Read(Compile(header, bytes)).GetPluralString("word", "words", 1));

    [Theory]
    [InlineData("n/0")]
    [InlineData("n%(n-1)")]
    [InlineData("n-5")]
    [InlineData("n+5")]
    public void A_plural_rule_that_yields_no_form_selects_the_first(string rule) =>
        Assert.Equal("a", CatalogFile.Read(Compile($"Plural-Forms: nplurals=2; plural={rule};\n", "a\0b")).GetPluralString("word", "words", 1));

    [Theory]
    [InlineData("Klinge\0")]
    [InlineData("\0Klingen")]
    [InlineData("Klinge")]
    [InlineData("")]
    public void A_half_translated_plural_shows_the_original(string forms) =>
        Assert.Equal("blades", CatalogFile.Read(Compile("Plural-Forms: nplurals=3; plural=n>3;\n", forms)).GetPluralString("word", "blades", 5));

    [Fact]
    public void A_deeply_nested_plural_rule_is_refused()
    {
        var rule = $"Plural-Forms: nplurals=2; plural={new string('(', 200_000)}n{new string(')', 200_000)};\n";
        Assert.Throws<InvalidDataException>(() => CatalogFile.Read(Compile(rule, "a")));
    }

    /// <summary>A catalog of the header and a translation of "word", both given as one character for each byte.</summary>
    private static byte[] Compile(string header, string translation)
    {
        const int stringsOffset = 60;
        string[] strings = ["", "word", header, translation];
        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        foreach (var number in (uint[])[0x950412de, 0, 2, 28, 44, 0, stringsOffset])
            writer.Write(number);
        var offset = stringsOffset;
        foreach (var text in strings)
        {
            writer.Write(text.Length);
            writer.Write(offset);
            offset += text.Length + 1;
        }
        writer.Write(Encoding.Latin1.GetBytes(string.Join('\0', strings) + '\0'));
        return file.ToArray();
    }
}
