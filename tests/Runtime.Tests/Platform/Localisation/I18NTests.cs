namespace Runtime.Tests.Platform.Localisation;

public sealed class I18NTests : AssetTest
{
    private int changes;

    public I18NTests() => BeginGame();

    protected override void MakePackagedFiles()
    {
        WriteGame("pack.json", """{ "bundles": { "speech": "speech" } }""");
        WriteGame("speech/de.po", Catalog("Laterne", "Apfel", "Äpfel"));
        WriteGame("speech/fr.po", Catalog("Lanterne", "pomme", "pommes", "n > 1"));
        WriteGame("speech/broken.txt", "this file is no catalog of translations");
        WriteGame("speech/table.asset", """
            {
              "class": "Brennik.I18NCatalog",
              "entries": [
                { "Language": "German", "Asset": { "bundleName": "speech", "assetName": "de" } },
                { "Language": "French", "Asset": { "bundleName": "speech", "assetName": "fr" } },
                { "Language": "Dutch", "Asset": { "bundleName": "speech", "assetName": "broken" } },
                { "Language": "Danish", "Asset": { "bundleName": "speech", "assetName": "missing" } },
                { "Language": "English" },
              ],
            }
            """);
        WriteGame("speech/label.prefab", """
            { "name": "Label", "Text": {}, "Brennik.TextI18N": { "text": "{0} apple", "pluralText": "{0} apples" } }
            """);
        WriteGame("speech/basket.prefab", Basket("Integer"));
        WriteGame("speech/price.prefab", Basket("String"));
        WriteGame("speech/shelf.prefab", """
            {
              "name": "Shelf",
              "Brennik.UIVariableTable": { "variables": [{ "name": "row", "type": "Integer" }, { "name": "count", "type": "String" }] },
              "children": [{
                "name": "Label",
                "Text": {},
                "Brennik.UIVariableBindText": { "format": "Row {0}: {1} apple", "paramBinds": ["row", "count"] },
                "Brennik.TextI18N": { "text": "Row {0}: {1} apple", "pluralText": "Row {0}: {1} apples" },
              }],
            }
            """);
        Pack();
    }

    [Fact]
    public void The_device_language_gets_its_catalog_once_it_is_chosen_and_originals_need_none()
    {
        var device = Application.SystemLanguage;
        Application.SystemLanguage = SystemLanguage.German;
        Assert.Equal(SystemLanguage.German, I18N.Language);
        Application.SystemLanguage = device;
        Assert.Equal("Lantern", I18N.GetString("Lantern"));
        Assert.Equal("apple", I18N.GetPluralString("apple", "apples", 5));
        Choose(SystemLanguage.German);
        Assert.Equal("Laterne", I18N.GetString("Lantern"));
        Assert.Equal("5 Äpfel", I18N.GetPluralString("{0} apple", "{0} apples", 5, 5));
        Assert.Equal("Hof", I18N.GetParticularString("place", "Court"));
        Assert.Equal("Laterne", I18N.GetParticularString("", "Lantern"));
        I18N.Language = SystemLanguage.German;
        Assert.Equal(1, changes);
        Choose(SystemLanguage.English);
        Assert.Equal("Lantern", I18N.GetString("Lantern"));
    }

    [Theory]
    [InlineData("{0:D2}:{1:D2}", "07:05")]
    [InlineData("{0:x4}", "0007")]
    [InlineData("{0:F1} {1}", "7.0 5.25")]
    [InlineData("{0} d {1:0.0}", "7 d 5.3")]
    public void Numbers_of_scripts_take_every_numeric_format(string format, string expected) =>
        Assert.Equal(expected, I18N.GetString(format, 7.0, 5.25));

    [Fact]
    public void Only_the_last_of_quick_choices_counts()
    {
        I18N.Language = SystemLanguage.French;
        Choose(SystemLanguage.German);
        for (var i = 0; i < 20; i++)
            Frame.Run();
        Assert.Equal(1, changes);
        Assert.Equal("Laterne", I18N.GetString("Lantern"));
    }

    [Theory]
    [InlineData(SystemLanguage.Dutch, "Load catalog table speech: broken failed. The file is not a catalog.")]
    [InlineData(SystemLanguage.Danish, "Load catalog table speech: missing failed.")]
    [InlineData(SystemLanguage.Thai, "Can not find the language Thai in catalog table.")]
    public void A_failed_catalog_load_is_logged_and_keeps_the_translations(SystemLanguage language, string error)
    {
        Choose(SystemLanguage.German);
        Choose(language);
        Assert.Equal(error, TakeErrors()[^1]);
        Assert.Equal("Laterne", I18N.GetString("Lantern"));
    }

    [Fact]
    public void A_language_whose_file_could_not_be_loaded_can_be_chosen_again()
    {
        I18N.ListenLanguageChanged(static () => Scheduler.Delay(static () => I18N.Language = SystemLanguage.Danish, Lifetime.Game));
        Choose(SystemLanguage.Danish);
        var failures = 0;
        bool HasFailedTwice() => (failures += TakeErrors().Count(static error => error == "Load catalog table speech: missing failed.")) >= 2;
        RunUntil(HasFailedTwice);
        RunSeconds(1f);
        Assert.True(HasFailedTwice());
        Assert.Equal((2, 1), (failures, changes));
    }

    [Fact]
    public void A_catalog_cut_anywhere_is_refused_and_the_old_one_stays()
    {
        Choose(SystemLanguage.German);
        var whole = ((TextAsset)AssetManager.LoadObjectLocal("speech", "fr", typeof(TextAsset))!).Bytes;
        for (var length = 0; length < whole.Length - 1; length++)
            Assert.ThrowsAny<Exception>(() => I18N.LoadMO(whole[..length]));
        Assert.Equal("Laterne", I18N.GetString("Lantern"));
        I18N.LoadMO(whole);
        Assert.Equal("Lanterne", I18N.GetString("Lantern"));
    }

    [Fact]
    public void The_next_game_goes_on_in_the_chosen_language()
    {
        Choose(SystemLanguage.German);
        WriteGame("speech/de.po", Catalog("Leuchte", "Apfel", "Äpfel"));
        Pack();
        Start();
        Assert.Equal((SystemLanguage.German, "Laterne"), (I18N.Language, I18N.GetString("Lantern")));
        BeginGame();
        Choose(SystemLanguage.German);
        Assert.Equal("Leuchte", I18N.GetString("Lantern"));

        // The restart cuts off the load.
        I18N.Language = SystemLanguage.French;
        ResetGame();
        Start();
        Assert.Equal(SystemLanguage.French, I18N.Language);
        var before = changes;
        BeginGame();
        RunUntil(() => changes > before);
        Assert.Equal("Lanterne", I18N.GetString("Lantern"));
        // Games wait for what they choose.
        Choose(SystemLanguage.French);
    }

    [Fact]
    public void Texts_follow_the_language_also_after_they_were_disabled()
    {
        var template = (GameObject)AssetManager.LoadObjectLocal("speech", "label", typeof(GameObject))!;
        var label = EngineObject.Instantiate(template);
        var text = label.GetComponent<Text>()!;
        Assert.Equal("{0} apple", text.Content);
        Choose(SystemLanguage.German);
        Assert.Equal("{0} Äpfel", text.Content);
        label.SetActive(false);
        Choose(SystemLanguage.French);
        Assert.Equal("{0} Äpfel", text.Content);
        label.SetActive(true);
        Assert.Equal("{0} pomme", text.Content);
    }

    [Fact]
    public void A_text_with_a_number_has_the_form_for_it()
    {
        var basket = EngineObject.Instantiate((GameObject)AssetManager.LoadObjectLocal("speech", "basket", typeof(GameObject))!);
        var (count, text) = (basket.GetComponent<UIVariableTable>()!.FindVariable("count")!, basket.GetComponentInChildren<Text>()!);
        Choose(SystemLanguage.German);
        foreach (var (number, expected) in new[] { (1, "1 Apfel"), (2, "2 Äpfel"), (1, "1 Apfel"), (0, "0 Äpfel") })
        {
            count.SetInteger(number);
            Assert.Equal(expected, text.Content);
        }
        count.SetInteger(1);
        Choose(SystemLanguage.French);
        Assert.Equal("1 pomme", text.Content);
        basket.GetComponentInChildren<UIVariableBindText>()!.Format = "Apples: {0}";
        count.SetInteger(2);
        Assert.Equal("Apples: 2", text.Content);
    }

    [Theory]
    [InlineData("1", "1 Apfel", "1 pomme")]
    [InlineData("1.5", "1.5 Äpfel", "1.5 pomme")]
    [InlineData("1.000", "1.000 Äpfel", "1.000 pomme")]
    [InlineData("1,200", "1,200 Äpfel", "1,200 pommes")]
    [InlineData("3/20", "3/20 Äpfel", "3/20 pommes")]
    public void A_number_may_be_a_text(string count, string german, string french)
    {
        var price = EngineObject.Instantiate((GameObject)AssetManager.LoadObjectLocal("speech", "price", typeof(GameObject))!);
        price.GetComponent<UIVariableTable>()!.FindVariable("count")!.SetString(count);
        Choose(SystemLanguage.German);
        Assert.Equal(german, price.GetComponentInChildren<Text>()!.Content);
        Choose(SystemLanguage.French);
        Assert.Equal(french, price.GetComponentInChildren<Text>()!.Content);
    }

    [Fact]
    public void A_text_with_several_numbers_has_the_plural()
    {
        var shelf = EngineObject.Instantiate((GameObject)AssetManager.LoadObjectLocal("speech", "shelf", typeof(GameObject))!);
        var (table, text) = (shelf.GetComponent<UIVariableTable>()!, shelf.GetComponentInChildren<Text>()!);
        Choose(SystemLanguage.German);
        table.FindVariable("row")!.SetInteger(1);
        Assert.Equal("Reihe 1:  Apfel", text.Content);
        table.FindVariable("count")!.SetString("5");
        Assert.Equal("Reihe 1: 5 Äpfel", text.Content);
        table.FindVariable("count")!.SetString("Knight99's");
        Assert.Equal("Reihe 1: Knight99's Apfel", text.Content);
        // 0 is singular in French, but several numbers aren't.
        Choose(SystemLanguage.French);
        Assert.Equal("Reihe 1: Knight99's pomme", text.Content);
        table.FindVariable("count")!.SetString("1,200");
        Assert.Equal("Reihe 1: 1,200 pommes", text.Content);
    }

    [Fact]
    public void A_text_gets_the_font_of_its_language()
    {
        var text = ShowTitle();
        Assert.Equal((null, "Laterne"), (text.Font, text.Content));
        RunUntil(() => text.Font != null);
        Assert.NotSame(Font.BuiltIn, text.Font);
        Assert.Equal("Laterne", text.Content);
        Choose(SystemLanguage.French);
        Assert.Equal((Font.BuiltIn, "Lanterne"), (text.Font, text.Content));
        Assert.Equal(["The text Title(Clone) can not find font for language: French"], TakeErrors());
    }

    [Fact]
    public void A_font_and_catalogs_that_are_no_longer_needed_are_given_back()
    {
        ShowTitle();
        Choose(SystemLanguage.French);
        TakeErrors();
        // The table and the title.
        AssetManager.UnloadAsseBundle("speech");
        AssetManager.UnloadAsseBundle("speech");
        FontPool.Instance.DefaultReleaseAfterFree = 0.1f;
        RunUntil(() => OpenBundles().Length == 0);
    }

    /// <summary>Shows a text in German, whose font is still on its way.</summary>
    private Text ShowTitle()
    {
        using var font = new MemoryStream();
        typeof(Font).Assembly.GetManifestResourceStream("NotoSans-subset.ttf")!.CopyTo(font);
        WriteGame("speech/gothic.ttf", font.ToArray());
        WriteGame("speech/fonts.asset", """
            { "class": "Brennik.I18NFont", "entries": [{ "Language": "German", "Asset": { "bundleName": "speech", "assetName": "gothic" } }] }
            """);
        WriteGame("speech/title.prefab", """{ "name": "Title", "Text": {}, "Brennik.TextI18N": { "text": "Lantern", "font": "fonts.asset" } }""");
        Pack();
        Start();
        BeginGame();
        Choose(SystemLanguage.German);
        return EngineObject.Instantiate((GameObject)AssetManager.LoadObjectLocal("speech", "title", typeof(GameObject))!).GetComponent<Text>()!;
    }

    private void BeginGame()
    {
        I18N.ListenLanguageChanged(() => changes++);
        I18N.Catalog = (I18NCatalog)AssetManager.LoadObjectLocal("speech", "table", typeof(I18NCatalog))!;
    }

    private void Choose(SystemLanguage language)
    {
        var before = changes;
        I18N.Language = language;
        RunUntil(() => changes > before);
    }

    private static string Basket(string countType) => $$"""
        {
          "name": "Basket",
          "Brennik.UIVariableTable": { "variables": [{ "name": "count", "type": "{{countType}}" }] },
          "children": [{
            "name": "Label",
            "Text": {},
            "Brennik.UIVariableBindText": { "format": "{0} apple", "paramBinds": ["count"] },
            "Brennik.TextI18N": { "text": "{0} apple", "pluralText": "{0} apples" },
          }],
        }
        """;

    private static string Catalog(string lantern, string apple, string apples, string isPlural = "n != 1") => $$"""
        msgid ""
        msgstr "Plural-Forms: nplurals=2; plural=({{isPlural}});\n"

        msgid "Lantern"
        msgstr "{{lantern}}"

        msgctxt "place"
        msgid "Court"
        msgstr "Hof"

        msgid "{0} apple"
        msgid_plural "{0} apples"
        msgstr[0] "{0} {{apple}}"
        msgstr[1] "{0} {{apples}}"

        msgid "Row {0}: {1} apple"
        msgid_plural "Row {0}: {1} apples"
        msgstr[0] "Reihe {0}: {1} {{apple}}"
        msgstr[1] "Reihe {0}: {1} {{apples}}"
        """;
}
