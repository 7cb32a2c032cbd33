namespace Packer.Tests;

public sealed class InterruptedTests : PackerTest
{
    public InterruptedTests()
    {
        Write("pack.json", """{ "bundles": { "a": "a", "b": "b" } }""");
        Write("a/a.txt", "a");
        Write("b/b.prefab", "{}");
        Write("lua/a.lua", "return 1");
    }

    [Fact]
    public void What_was_finished_before_an_error_is_not_made_again()
    {
        Write("b/b.prefab", "{");
        Assert.Throws<PackException>(() => Pack());
        Write("lua/a.lua", "return (");
        Assert.Contains("a.lua:1", Assert.Throws<PackException>(() => Pack()).Message);
        Write("lua/a.lua", "return 1");
        Write("b/b.prefab", "{}");
        Assert.Equal(2, Pack().Changed);
        Assert.Equal(["download", "lock", "packaged", "state.txt"], Directory.GetFileSystemEntries(Output).Select(Path.GetFileName).Order(StringComparer.Ordinal));
        Assert.Equal(0, Pack().Changed);
    }

    [Fact]
    public void What_could_not_be_moved_is_not_taken_for_an_old_file_of_its_size()
    {
        Write("pack.json", """{ "bundles": { "a": "a", "b": "b" }, "download": ["a"] }""");
        Pack();
        Write("a/a.txt", "b");
        Directory.Move(Path.Join(Output, "download"), Output + "-old");
        File.WriteAllText(Path.Join(Output, "download"), "");
        Assert.ThrowsAny<IOException>(() => Pack());
        File.Delete(Path.Join(Output, "download"));
        Directory.Move(Output + "-old", Path.Join(Output, "download"));
        var hash = Pack().Bundles.Single(static bundle => bundle.Name == "a").Hash;
        Assert.Equal(hash, Hash128.Of(File.ReadAllBytes(Path.Join(Output, "download/a"))));
    }

    [Fact]
    public void A_file_can_take_the_name_of_a_folder_that_is_gone_and_the_other_way_round()
    {
        Pack();
        Write("pack.json", """{ "bundles": { "a": "a/a", "b": "b" } }""");
        Pack();
        Assert.Contains("a/a", Files("download"));
        Write("pack.json", """{ "bundles": { "a": "a", "b": "b" } }""");
        Pack();
        Assert.Contains("a", Files("download"));
    }

    [Fact]
    public void A_second_run_waits_for_the_first()
    {
        Pack();
        var first = GamePacker.Lock(Output);
        var hasEnded = false;
        Task.Run(async () =>
        {
            await Task.Delay(300, TestContext.Current.CancellationToken);
            hasEnded = true;
            first.Dispose();
        }, TestContext.Current.CancellationToken);
        Pack();
        Assert.True(hasEnded);
    }

    [Fact]
    public void A_bundle_that_the_game_could_not_open_is_refused_by_its_name()
    {
        using var bundle = new BundleFile("a", new GameFiles(Game, PackSettings.Load(Game)), new StagingFolder(Output));
        var file = new SourceFile("a/a.txt", Path.Join(Game, "a/a.txt"), "a");
        var part = PackedObject.Of(new ImportedObject("text", "part", [1], [], IsPacked: true));
        bundle.Add(file, [.. Enumerable.Range(0, BundleWriter.MaxObjects + 1).Select(i => part with { Name = $"{i}" })]);
        bundle.Finish();
        Assert.Null(bundle.Result);
        Assert.StartsWith("The game couldn't open the bundle 'a': it has 65,535 objects", Assert.Single(bundle.Errors));
    }
}
