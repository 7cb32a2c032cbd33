using System.IO.Compression;

namespace Runtime.Tests.Host;

public sealed class ExtractionTests : RuntimeTest
{
    private readonly List<string> finished = [];

    protected override void MakePackagedFiles()
    {
        Directory.CreateDirectory(Application.StreamingAssetsFolder);
        foreach (var number in (string[])["1", "2", "3"])
            Pack(number + ".zip", $"AssetBundle/ui/{number}");
        WriteList("1.zip AssetBundle/ui/1\n1.zip AssetBundle/ui/none\nno entry at all\n2.zip AssetBundle/ui/2\r\n3.zip AssetBundle/ui/3\n");
    }

    [Fact]
    public void Bundles_are_unpacked_two_archives_a_frame_and_only_once()
    {
        var layer = new GameObject("UILayer", typeof(RectTransform));
        using var extraction = new UnzipAssetBundle();
        extraction.Start(() => finished.Add("first"));
        TakeErrors(); // this package has no background and no font
        Assert.Equal("首次解压资源，请稍等【0%】（不消耗流量）", Progress());
        Frame.Run();
        Assert.Equal("首次解压资源，请稍等【67%】（不消耗流量）", Progress());
        Assert.Empty(finished);
        Frame.Run();
        Assert.Equal(["first"], finished);
        Frame.Run();
        Assert.Equal(0, layer.Transform.ChildCount);
        Assert.Equal("3", File.ReadAllText(User + "/BundleCache/ui/3"));

        extraction.Start(() => finished.Add("second"));
        Assert.Equal(["first", "second"], finished);

        Application.End();
        Application.Start(new ApplicationInfo { Version = "1.1", StreamingAssetsFolder = Application.StreamingAssetsFolder, PersistentDataFolder = User });
        _ = Scheduler.Instance;
        extraction.Start(() => finished.Add("update"));
        Assert.Equal(2, finished.Count);
        RunUntil(() => finished.Count == 3);
        TakeErrors();

        string Progress() => layer.Transform.Find("UnzaipAssetView/ProgressTxt")!.GetComponent<Text>()!.Content;
    }

    [Fact]
    public void A_bad_archive_ends_it_and_is_tried_again_next_time()
    {
        Pack("2.zip", "../../outside");
        using var extraction = new UnzipAssetBundle();
        extraction.Start(() => finished.Add("bad"));
        Frame.Run();
        Frame.Run();
        Assert.Contains("[UnZipAllFile] unzip fail 2.zip", TakeErrors());
        Assert.False(File.Exists(Path.GetFullPath(User + "/BundleCache/../../outside")));
        Pack("2.zip", "AssetBundle/ui/2");
        extraction.Start(() => finished.Add("good"));
        RunUntil(() => finished.Count > 0);
        Assert.Equal(["good"], finished);
    }

    private static void WriteList(string text) => File.WriteAllText(Application.StreamingAssetsFolder + "/zip_list.txt", text);

    private static void Pack(string archive, string entry)
    {
        using var zip = new ZipArchive(File.Create($"{Application.StreamingAssetsFolder}/{archive}"), ZipArchiveMode.Create);
        using var writer = new StreamWriter(zip.CreateEntry(entry).Open());
        writer.Write(entry[^1]);
    }
}
