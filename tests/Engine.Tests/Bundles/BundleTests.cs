namespace Engine.Tests;

public sealed class BundleTests : BundleTest
{
    [Theory]
    [InlineData("assets/ui/arrow.png.txt", "one")]
    [InlineData("ARROW.PNG.TXT", "one")]
    [InlineData("icons/arrow", "two")]
    [InlineData("Arrow", "two")]
    [InlineData("quiver", "above")]
    [InlineData("bow", "top")]
    [InlineData("old/bow", "middle")]
    [InlineData("row.txt", null)]
    [InlineData("", null)]
    public void A_name_matches_a_path_suffix(string asked, string? found)
    {
        var bundle = Open(
            "a", ("assets/ui/arrow.png.txt", "one"), ("assets/ui/icons/arrow.txt", "two"), ("assets/ui/icons/quiver.txt", "below"), ("assets/ui/quiver.txt", "above"),
            ("assets/z/arrow.txt", "three"), ("assets/w/old/elf/bow.txt", "deep"), ("assets/w/old/elves/bow.txt", "deep too"), ("assets/w/old/bow.txt", "middle"),
            ("assets/v/bow.txt", "other"), ("assets/bow.txt", "top"));
        Assert.Equal(found, bundle.Load<TextAsset>(asked).OrNull()?.Text);
    }

    [Fact]
    public void Runs_that_are_to_repeat_have_loaded_after_a_frame()
    {
        LoadBudget.IsUnlimited = true;
        var opening = Bundle.OpenAsync(Write("a", [.. Enumerable.Range(0, 2000).Select(static number => ($"assets/{number}.txt", new string('x', number)))]));
        Frame.Run();
        var load = opening.Bundle!.LoadAllAsync("1999", typeof(TextAsset));
        Assert.False(load.IsDone);
        Frame.Run();
        LoadBudget.IsUnlimited = false;
        Assert.True(load.IsDone);
    }

    [Fact]
    public void An_async_load_gives_the_same_object()
    {
        var opening = Bundle.OpenAsync(Write("a", ("assets/one.txt", "content")));
        var next = new GameObject();
        while (!opening.IsDone)
            Frame.Run();
        // Ids don't depend on when a worker is done.
        Assert.Equal(next.InstanceId - 1, opening.Bundle!.InstanceId);
        var load = opening.Bundle.LoadAsync("one", typeof(TextAsset));
        while (!load.IsDone)
            Frame.Run();
        Assert.Equal("content", ((TextAsset)load.Asset!).Text);
        Assert.Same(load.Asset, opening.Bundle.Load<TextAsset>("one.txt"));
    }

    /// <summary>Players download each texture again if its bytes change.</summary>
    [Fact]
    public void Packed_textures_keep_the_order_of_their_settings() => Assert.Equal(
        "Filter Wrap Anisotropy MipMaps Linear Readable Cube Slices Sprite Border Pivot PixelsPerUnit",
        string.Join(' ', SavedType.Of(typeof(TextureSettings)).Members.Select(static member => member.Name)));
}
