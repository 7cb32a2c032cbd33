namespace Runtime.Tests.Ui;

public sealed class VideoBundleTests : AssetTest
{
    protected override void MakePackagedFiles()
    {
        WriteGame("props/0.mp4", SampleVideos.Mp4);
        base.MakePackagedFiles();
    }

    [Fact]
    public void A_clip_is_loaded_from_a_packaged_bundle_any_number_of_times()
    {
        var movie = new GameObject().AddComponent<VideoMovie>();
        var file = Directory.GetFiles(Application.StreamingAssetsFolder, "props*", SearchOption.AllDirectories).Min()!;
        var path = movie.GetFilePath2(Path.GetRelativePath(Application.StreamingAssetsFolder, file));
        var found = new List<bool>();
        foreach (var tried in (string[])[path, path, path + "-missing"])
            movie.LoadVideoClicp(tried, clip => found.Add(clip != null));
        Assert.Equal([true, true, false], found);
    }
}
