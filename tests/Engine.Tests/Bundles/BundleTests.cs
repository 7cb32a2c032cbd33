using System.Text;

namespace Engine.Tests;

public sealed class BundleTests : EngineTest
{
    private readonly string folder = Directory.CreateTempSubdirectory("bundles").FullName;

    public override void Dispose()
    {
        Bundle.CloseAll(destroyObjects: true);
        Directory.Delete(folder, recursive: true);
        base.Dispose();
    }

    private string Write(string file, params string[] texts)
    {
        var writer = new BundleWriter(file);
        foreach (var text in texts)
            writer.Add(text, "text", Path.GetFileNameWithoutExtension(text), Encoding.UTF8.GetBytes($"content of {text}"));
        var path = Path.Combine(folder, file);
        File.WriteAllBytes(path, writer.ToBytes());
        return path;
    }

    [Theory]
    [InlineData("assets/ui/arrow.png.txt", "assets/ui/arrow.png.txt")]
    [InlineData("ARROW.PNG.TXT", "assets/ui/arrow.png.txt")]
    [InlineData("icons/arrow", "assets/ui/icons/arrow.txt")]
    [InlineData("Arrow", "assets/ui/icons/arrow.txt")]
    [InlineData("row.txt", null)]
    [InlineData("", null)]
    public void A_name_matches_the_end_behind_a_slash(string asked, string? found)
    {
        var bundle = Bundle.Open(Write("a", "assets/ui/arrow.png.txt", "assets/ui/icons/arrow.txt", "assets/z/arrow.txt"))!;
        Assert.Equal(found is null ? null : $"content of {found}", bundle.Load<TextAsset>(asked)?.Text);
    }

    [Fact]
    public void Loading_beside_the_main_thread_gives_the_same_object()
    {
        var opening = Bundle.OpenAsync(Write("a", "assets/one.txt"));
        while (!opening.IsDone)
            Frame.Run();
        var load = opening.Bundle!.LoadAsync("one", typeof(TextAsset));
        while (!load.IsDone)
            Frame.Run();
        Assert.Equal("content of assets/one.txt", ((TextAsset)load.Asset!).Text);
        Assert.Same(load.Asset, opening.Bundle.Load<TextAsset>("one.txt"));
    }
}
