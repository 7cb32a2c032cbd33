using Packer;

namespace Runtime.Tests.Assets;

public sealed class DownloadBufferTests : RuntimeTest
{
    private readonly ContentServer server;
    private readonly byte[] content = new byte[200_000];
    private readonly string target;
    private readonly List<(bool IsSuccess, int Data)> called = [];

    public DownloadBufferTests()
    {
        new Random(3).NextBytes(content);
        Directory.CreateDirectory(Output);
        File.WriteAllBytes(Output + "/file", content);
        server = new ContentServer(Output);
        target = User + "/new/file";
    }

    public override void Dispose()
    {
        server.Dispose();
        DownloadBufferMgr.DestoryAllBuffer();
        base.Dispose();
    }

    /// <summary>Nothing, a character that no name has, folders, a name that is too long, and a file as the folder.</summary>
    private string?[] ImpossiblePaths => [null, "", "a\0b", User, User + "/", User + "/" + new string('a', 300), Output + "/file/below"];

    private HttpRequest Download(int size, int priority = 1, string name = "file")
    {
        var handler = new DownloadHandlerBundle(target, size, (isSuccess, data) => called.Add((isSuccess, data)), 7, 10_000);
        handler.SetPriority(priority);
        var request = new HttpRequest($"{server.Url}/{name}", handler: handler).Send();
        RunUntil(() =>
        {
            DownloadBufferMgr.Update();
            return request.IsDone;
        });
        handler.OnDestroy();
        RunUntil(() =>
        {
            DownloadBufferMgr.Update();
            return called.Count > 0;
        });
        return request;
    }

    [Theory]
    [InlineData(1_000_000, 1)]
    [InlineData(64_000, 1)]
    [InlineData(4_096, 3)]
    [InlineData(64_000, 0)]
    [InlineData(0, 1)]
    public void A_file_arrives_intact_through_a_buffer_of_any_size(int bufferSize, int priority)
    {
        DownloadBufferMgr.CreateBuffer(bufferSize);
        Download(content.Length, priority);
        Assert.Equal([(true, 7)], called);
        Assert.Equal(content, File.ReadAllBytes(target));
    }

    [Fact]
    public void A_failed_download_leaves_the_old_file_and_the_buffer_serves_the_next()
    {
        DownloadBufferMgr.CreateBuffer(50_000);
        Directory.CreateDirectory(Path.GetDirectoryName(target)!);
        File.WriteAllText(target, "old");
        server.Break("file", new Fault { CutAfter = 100_000, Times = 1 });
        var lines = new List<string>();
        void Collect(string message, string stackTrace, LogKind kind) => lines.Add(message);
        Log.Written += Collect;
        Download(content.Length);
        Log.Written -= Collect;
        Assert.Single(lines, line => line.StartsWith($"[DownloadBuffer] Try Delete {target} {content.Length} ", StringComparison.Ordinal));
        Assert.Equal([(false, 7)], called);
        Assert.Equal("old", File.ReadAllText(target));
        Assert.Empty(Directory.GetFiles(User + "/Incoming"));

        called.Clear();
        Download(content.Length);
        Assert.Equal([(true, 7)], called);
        Assert.Equal(content, File.ReadAllBytes(target));
        Assert.Equal([$"[DownloadBuffer] BigBug, exists {target}", $"[DownloadBuffer] BigBug, exists {target}"], TakeErrors());
    }

    [Fact]
    public void A_download_that_is_longer_than_expected_is_given_up()
    {
        Assert.Equal("The download handler refused the data.", Download(1000).Error);
        Assert.Equal([(false, 7)], called);
    }

    [Fact]
    public void A_download_of_unknown_size_fails_also_if_nothing_came()
    {
        Download(0, name: "nothing");
        Assert.Equal([(false, 7)], called);
        Assert.False(File.Exists(target));
        Assert.Single(TakeErrors());
    }

    [Fact]
    public void A_download_to_an_impossible_path_fails_and_the_others_go_on()
    {
        DownloadBufferMgr.CreateBuffer(content.Length);
        DownloadBufferMgr.CreateBuffer(content.Length);
        foreach (var path in ImpossiblePaths)
        {
            DownloadHandlerBundle failing = new(path, content.Length, Note, 1), other = new(target, content.Length, Note, 2);
            failing.ReceiveData(content, content.Length);
            other.ReceiveData(content, content.Length);
            failing.OnDestroy();
            other.OnDestroy();
            RunUntil(() =>
            {
                DownloadBufferMgr.Update();
                return called.Count > 1;
            });
            Frame.Run();
            Assert.Equal([(false, 1), (true, 2)], called.Order());
            Assert.Single(TakeErrors());
            Assert.Empty(Directory.GetFiles(User + "/Incoming"));
            File.Delete(target);
            called.Clear();
        }

        void Note(bool isSuccess, int data) => called.Add((isSuccess, data));
    }

    [Fact]
    public void A_restart_silently_gives_up_a_download()
    {
        _ = new DownloadHandlerBundle(target, content.Length, (_, _) => Assert.Fail("called"), 7, 10_000);
        Assert.Single(Directory.GetFiles(User + "/Incoming"));
        ResetGame();
        Assert.Empty(Directory.GetFiles(User + "/Incoming"));
    }

    [Fact]
    public void A_stopped_write_keeps_the_old_file_and_never_calls_back()
    {
        var request = HttpRequest.Get(server.Url + "/file").Send();
        RunUntil(() => request.IsDone);
        Assert.Equal(content.Length, request.GetByteDownloads());
        RuntimeAssetHelper.InsureDirectory(target);
        File.WriteAllText(target, "old");

        var write = RuntimeAssetHelper.TryWriteWebRequestDataByStream(target, request, static _ => Assert.Fail("called"), 70_000);
        Frame.Run();
        write.Stop();
        RunSeconds(0.2f);
        Assert.Equal("old", File.ReadAllText(target));
        Assert.Empty(Directory.GetFiles(User + "/Incoming"));
    }

    [Fact]
    public void The_overlay_shows_the_last_seconds_totals_and_unfolds_to_the_buffers()
    {
        TestDisplay.Resize(800, 600);
        DownloadBufferMgr.IsDebug = true;
        Gui.Pass += DownloadBufferMgr.OnGUI;
        try
        {
            DownloadBufferMgr.CreateBuffer(1 << 20);
            DownloadBufferMgr.CreateBuffer(2 << 20);
            Download(content.Length);
            DownloadBufferMgr.DestoryBuffer(2 << 20);
            RunUntil(static () =>
            {
                DownloadBufferMgr.Update();
                return GuiUser.Texts.Contains("完成次数:1 失败次数:0 写入:0.2MB");
            });

            GuiUser.Click("展开");
            Assert.Equal(["缓冲器0 容量:1.0MB 已使用:0%", "空闲"], GuiUser.Texts[^2..]);
            GuiUser.Click("展开");
        }
        finally
        {
            Gui.Pass -= DownloadBufferMgr.OnGUI;
            DownloadBufferMgr.IsDebug = false;
        }
    }

    [Fact]
    public void Bodies_are_written_incrementally_and_a_file_that_cannot_be_made_is_reported()
    {
        var request = HttpRequest.Get(server.Url + "/file").Send();
        RunUntil(() => request.IsDone);
        bool? isWritten = null;
        var frames = Time.FrameCount;
        RuntimeAssetHelper.TryWriteWebRequestDataByStream(target, request, result => isWritten = result, 70_000);
        RunUntil(() => isWritten is not null);
        Assert.Equal(3, Time.FrameCount - frames);
        Assert.Equal(content, File.ReadAllBytes(target));

        foreach (var path in ImpossiblePaths)
        {
            isWritten = null;
            RuntimeAssetHelper.TryWriteWebRequestDataByStream(path, request, result => isWritten = result);
            RunUntil(() => isWritten is not null);
            Assert.False(isWritten);
            Assert.Single(TakeErrors());
            Assert.False(RuntimeAssetHelper.TryWriteWebRequestData(path, request));
        }
    }
}
