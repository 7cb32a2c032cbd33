/*
 * Checks that Preferences keeps values in a JSON file across runs, even if that file is broken,
 * changed by another client or can't be written. The store is static, so a test plays the next run
 * by calling Open again on the same path. Dispose closes the store before it deletes the temporary
 * folder that holds the file.
 */
namespace Engine.Tests;

public sealed class PreferencesTests : EngineTest
{
    private readonly string folder = Directory.CreateTempSubdirectory("brennik-preferences-").FullName;

    private string StoredFile => Path.Join(folder, "preferences.json");

    [Fact]
    public void A_value_that_is_set_in_each_frame_allocates_nothing()
    {
        // The first call creates the entry, so the measured one only sets a value that exists.
        Preferences.SetFloat("volume", 0.5);
        Assert.Equal(0, Allocated(static () => Preferences.SetFloat("volume", 0.5)));
    }

    [Fact]
    public void Values_of_all_kinds_are_there_in_the_next_run()
    {
        Preferences.Open(StoredFile);
        Preferences.SetInt("count", int.MinValue);
        Preferences.SetInt("best time", double.PositiveInfinity);
        Preferences.SetInt("fortune", 1e20);
        Preferences.SetInt("mean", double.NaN);
        Preferences.SetFloat("whole", 2f);
        Preferences.SetFloat("endless", float.NegativeInfinity);
        Preferences.SetString("name", "灯笼 \"\n");
        // A lone surrogate has no valid UTF-8 form; it must not make Save fail for the other
        // values.
        Preferences.SetString("half a character", "\ud800");
        Preferences.SetBytes("bytes", [0xe5, 0x8b]);
        Preferences.SetBytes("text", "灯笼"u8.ToArray());
        Preferences.SetInt("kind", 1);
        // A key has one value, whatever its kind: the text replaces the number, so GetInt("kind",
        // 7) below falls back to 7.
        Preferences.SetString("kind", "now a text");
        Preferences.SetInt("gone", 1);
        Preferences.DeleteKey("gone");
        Preferences.Save();

        Preferences.Open(StoredFile);
        Assert.Equal(int.MinValue, Preferences.GetInt("count"));
        // SetInt takes doubles, so infinity and 1e20 come back whole. NaN is read as 0 and not as
        // the given default of 1, which an absent key would yield.
        Assert.Equal((double.PositiveInfinity, 1e20, 0.0), (Preferences.GetInt("best time"), Preferences.GetInt("fortune"), Preferences.GetInt("mean", 1)));
        Assert.Equal(2f, Preferences.GetFloat("whole"));
        Assert.Equal(float.NegativeInfinity, Preferences.GetFloat("endless"));
        Assert.Equal("灯笼 \"\n", Preferences.GetString("name"));
        Assert.Equal([0xe5, 0x8b], Preferences.GetBytes("bytes"));
        // Texts and bytes can be read as each other by way of UTF-8.
        Assert.Equal("灯笼", Preferences.GetString("text"));
        Assert.Equal("now a text"u8, Preferences.GetBytes("kind"));
        Assert.Equal(7, Preferences.GetInt("kind", 7));
        Assert.Equal(0, Preferences.GetInt("gone"));
        Assert.Equal("", Preferences.GetString("gone"));

        Preferences.DeleteAll();
        // There is no Save in between: the deletion must hold without one.
        Preferences.Open(StoredFile);
        Assert.Equal((0.0, 0.0, "", ""), (Preferences.GetInt("count"), Preferences.GetFloat("whole"), Preferences.GetString("name"), Preferences.GetString("bytes")));
    }

    /// <summary>
    /// The cases are an empty file, a null document, one that is cut off, a null section and a
    /// number where a text belongs.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("null")]
    [InlineData("{ \"Ints\": { \"count\": 1")]
    [InlineData("{ \"Ints\": null }")]
    [InlineData("{ \"Texts\": { \"count\": 1 } }")]
    public void A_broken_file_is_set_aside_and_the_game_goes_on(string content)
    {
        File.WriteAllText(StoredFile, content);
        Preferences.Open(StoredFile);
        Preferences.SetInt("count", 3);
        Preferences.Save();
        var kept = Assert.Single(Directory.GetFiles(folder, "*.broken-*"));
        Assert.Equal(content, File.ReadAllText(kept));
        Preferences.Open(StoredFile);
        Assert.Equal(3, Preferences.GetInt("count"));
    }

    [Fact]
    public void What_another_client_saves_meanwhile_stays()
    {
        File.WriteAllText(StoredFile, """{ "Ints": { "zoom": 1, "sound": 1, "old": 1 } }""");
        Preferences.Open(StoredFile);
        // The value lies beyond the range of a 32-bit integer, so it also shows that none is used
        // on the way.
        Preferences.SetInt("zoom", 5_000_000_000);
        Preferences.DeleteKey("old");
        File.WriteAllText(StoredFile, """{ "Ints": { "zoom": 2, "sound": 2, "old": 2 }, "Texts": { "name": "Li" } }""");
        Preferences.Open(StoredFile);
        // Changes are merged by key: the own zoom and the own deletion of old win over the file,
        // while sound and name, untouched here, come from the other client.
        Assert.Equal((5e9, 2.0, 0.0, "Li"), (Preferences.GetInt("zoom"), Preferences.GetInt("sound"), Preferences.GetInt("old"), Preferences.GetString("name")));

        File.Delete(StoredFile);
        // With the file gone, the values in memory have to be written again, including the name
        // that only the other client had set.
        Preferences.SetInt("zoom", 5);
        Preferences.Open(StoredFile);
        Assert.Equal((5.0, "Li"), (Preferences.GetInt("zoom"), Preferences.GetString("name")));
    }

    [Fact]
    public void What_could_not_be_written_is_written_once_that_works_again()
    {
        // A plain file stands where a folder is needed, so nothing can be written below it until
        // it is deleted.
        var obstacle = Path.Join(folder, "full disk");
        File.WriteAllText(obstacle, "");
        Preferences.Open(obstacle + "/preferences.json");
        Preferences.SetInt("volume", 7);
        Preferences.Save();
        Preferences.Save();
        // Save failed twice but reports the failure once.
        Assert.StartsWith("The preferences can't be written", Assert.Single(TakeErrors()));

        File.Delete(obstacle);
        Preferences.Close();
        Preferences.Open(obstacle + "/preferences.json");
        Assert.Equal(7, Preferences.GetInt("volume"));
    }

    public override void Dispose()
    {
        Preferences.Close();
        Directory.Delete(folder, recursive: true);
        base.Dispose();
    }
}
