/*
 * Packs gettext .po files and checks the catalogs they turn into and the messages about faulty
 * ones. Each test writes pack.json and a .po file and calls Pack. It then reads the packed asset,
 * mostly through NGettext so that another implementation judges the format, or looks at the
 * warnings or the exception.
 */
using NGettext;
using NGettext.Loaders;
using NGettext.Plural;

namespace Packer.Tests;

public sealed class CatalogTests : PackerTest
{
    [Fact]
    public void A_po_file_becomes_a_catalog_that_gettext_reads()
    {
        Write("pack.json", """{ "bundles": { "texts": "texts" } }""");
        Write("texts/pl.po", """
            # A comment
            msgid ""
            msgstr ""
            "Content-Type: text/plain; charset=UTF-8\n"
            "Plural-Forms: nplurals=3; plural=(n==1 ? 0 : n%10>=2 && n%10<=4 && (n%100<10 || n%100>=20) ? 1 : 2);\n"

            msgid "Lantern"
            msgstr "Latarnia"
            #: somewhere
            msgctxt "menu"
            msgid "Lantern"
            msgstr "Latarnia \"w menu\"\n"
            "i dalej"

            msgid "{0} file"
            msgid_plural "{0} files"
            msgstr[0] "{0} plik"
            msgstr[1] "{0} pliki"
            msgstr[2] "{0} plików"

            #, fuzzy
            msgid "Gate"
            msgstr "Guess"

            msgid "Court"
            msgstr ""
            #, fuzzy
            #~ msgid "Old"
            #~ msgstr "Stary"

            msgid "Bridge"
            msgstr "Most"
            """);
        var file = new MemoryStream(OpenPackaged(Pack(), "texts").Load<TextAsset>("pl")!.Bytes);
        // This generator builds the plural rule from the catalog's own Plural-Forms header, so the
        // header has to survive packing.
        var catalog = new Catalog(new MoLoader(file, new AstPluralRuleGenerator()));
        Assert.Equal("Latarnia", catalog.GetString("Lantern"));
        // The context keeps this entry apart from the plain "Lantern", and its two quoted lines
        // are joined into one text.
        Assert.Equal("Latarnia \"w menu\"\ni dalej", catalog.GetParticularString("menu", "Lantern"));
        // The rule gives form 0 for 1, form 1 for 3, as 3 lies between 2 and 4, and form 2 for 5.
        Assert.Equal(["1 plik", "3 pliki", "5 plików"], new[] { 1, 3, 5 }.Select(n => catalog.GetPluralString("{0} file", "{0} files", n, n)));
        // Fuzzy, empty and obsolete entries are left out, so gettext returns the id itself.
        // "Bridge" shows that the fuzzy mark of the obsolete entry before it doesn't carry over.
        Assert.Equal(["Gate", "Court", "Old", "Most"], new[] { "Gate", "Court", "Old", "Bridge" }.Select(text => catalog.GetString(text)));

        Write("texts/pl.po", "msgid \"a\"\nmsgstr broken");
        Assert.Contains("texts/pl.po(2): ", Assert.Throws<PackException>(() => Pack()).Message);
    }

    [Fact]
    public void Half_translated_plurals_and_a_wrong_rule_for_them_cost_only_the_plurals()
    {
        Write("pack.json", """{ "bundles": { "texts": "texts" } }""");
        Write("texts/pl.po", """
            msgid ""
            msgstr ""
            "Plural-Forms: nplurals=2; plural=n>;\n"

            msgid "{0} blade"
            msgid_plural "{0} blades"
            msgstr[0] "{0} ostrze"
            msgstr[1] ""

            msgid "{0} bow"
            msgid_plural "{0} bows"
            msgstr[0] "{0} łuk"

            msgid "Lantern"
            msgstr "Latarnia"
            """);
        var result = Pack();
        // The part after the first colon is the line: 10 has one form where two are declared, 3
        // holds the broken rule and 5 has an empty second form.
        Assert.Equal(["10", "3", "5"], result.Warnings.Select(static warning => warning.Split(':')[1]));
        var text = OpenPackaged(result, "texts").Load<TextAsset>("pl")!.Text;
        Assert.Contains("Latarnia", text);
        // The filled form goes too: an entry with a form missing is dropped as a whole.
        Assert.DoesNotContain("ostrze", text);
    }

    /// <summary>
    /// A translation may reorder, reformat or omit values, and originals that aren't plain numbered
    /// formats aren't judged. It is wrong if it can't be formatted, as with "{0 monet", or asks for
    /// a value that the original lacks, as "{1}" does beside "{0} coins".
    /// </summary>
    [Theory]
    [InlineData("{0} of {1}", "{1}: {0:N0}", false)]
    [InlineData("{0} of {1}", "{0}", false)]
    [InlineData("{name} {0}", "{0} {nazwa}", false)]
    [InlineData("a {b", "b} a", false)]
    [InlineData("{0} coins", "{O} monet", true)]
    [InlineData("{0} coins", "{0 monet", true)]
    [InlineData("{0} coins", "{1} monet", true)]
    public void A_translation_that_could_not_show_its_values_is_named(string original, string translation, bool isWrong)
    {
        Write("pack.json", """{ "bundles": { "texts": "texts" } }""");
        Write("texts/pl.po", $"msgid \"{original}\"\nmsgstr \"{translation}\"\n\nmsgid \"One\"\nmsgid_plural \"{{0}}\"\nmsgstr[0] \"{{0}}\"");
        Assert.Equal(isWrong ? 1 : 0, Pack().Warnings.Count(warning => warning.Contains($"pl.po:1: \"{translation}\" can't show its values")));
    }

    [Fact]
    public void The_charset_of_the_header_and_all_escapes_are_honoured()
    {
        // The empty last line ends the text with a line break, so the entry starts on its own line
        // when the two are joined.
        const string header = """
            msgid ""
            msgstr "Content-Type: text/plain; charset=ISO-8859-1\n"

            """;
        const string entry = """
            msgid "Door"
            msgstr "Tür \a\b\f\v \374\x41\\n"
            """;
        Write("pack.json", """{ "bundles": { "texts": "texts" } }""");
        Write("texts/de.po", System.Text.Encoding.Latin1.GetBytes(header + entry));
        var catalog = new Catalog(new MemoryStream(OpenPackaged(Pack(), "texts").Load<TextAsset>("de")!.Bytes));
        // Octal 374 is 252, which is ü in Latin-1, and hex 41 is A. The doubled backslash yields
        // one backslash and a plain n, not a line break.
        Assert.Equal("Tür \a\b\f\v üA\\n", catalog.GetString("Door"));

        Write("texts/de.po", System.Text.Encoding.Latin1.GetBytes(entry));
        Assert.Contains("de.po(2): this is not valid utf-8", Assert.Throws<PackException>(() => Pack()).Message);
    }
}
