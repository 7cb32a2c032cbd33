/*
 * Plays short sample films through a VideoPlayer and checks its frames, sound, events, seeking and
 * errors. The constructor connects one player to a 32 × 32 texture and logs its events as strings
 * in one list, which the tests clear and compare. Decoding takes real time, so tests wait with
 * RunUntil for a state instead of counting on a fixed number of frames. Files that a test needs go
 * through Write into a temporary folder that Dispose deletes.
 */
using System.Diagnostics;

namespace Engine.Tests;

public sealed class VideoPlayerTests : GraphicsTest
{
    private readonly string folder = Directory.CreateTempSubdirectory("video").FullName;
    private readonly VideoPlayer player;
    private readonly RenderTexture screen;
    /// <summary>
    /// Holds a frame as its index and other events by name, in the order they were raised; the
    /// tests rely on that order.
    /// </summary>
    private readonly List<string> events = [];

    public VideoPlayerTests()
    {
        player = new GameObject("film").AddComponent<VideoPlayer>();
        player.TargetTexture = screen = new RenderTexture(new RenderTextureDescriptor(32, 32));
        player.SendFrameReadyEvents = true;
        // Expecting "prepared" thus also proves that the texture exists by the time the event is
        // raised.
        player.Prepared += _ => events.Add(player.Texture == null ? "no texture" : "prepared");
        player.FrameReady += (_, index) => events.Add($"{index}");
        player.EndReached += _ => events.Add("end");
        player.ErrorReceived += (_, _) => events.Add("error");
    }

    public override void Dispose()
    {
        Directory.Delete(folder, recursive: true);
        base.Dispose();
    }

    [Theory]
    [InlineData("clip")]
    [InlineData("path")]
    [InlineData("http")]
    public void A_video_plays_every_frame_upright_with_its_sound_and_ends(string source)
    {
        var mp4 = SampleVideos.Mp4;
        using var server = new LoopbackServer(async (_, stream) =>
            await stream.WriteAsync((byte[])[.. LoopbackServer.Head(200, $"Content-Length: {mp4.Length}"), .. mp4]));
        // Preparing without a source must raise nothing: the full list of events compared below
        // starts with "prepared", not with an error.
        player.Prepare();
        Frame.Run();
        // The file name and the query hold quotes, spaces and words that look like options, so
        // they work only if they are passed on as plain text.
        if (source == "clip")
            player.Clip = new VideoClip("film", mp4);
        else
            player.Url = source == "path" ? Write("-i \" -f null $(x) %d.webm", SampleVideos.Webm) : server.Address + "/a film.mp4?x=\" -y\"";
        // Game time stands still from here on, yet the waits below end only if the film advances,
        // so playback must not depend on scaled time.
        Time.Scale = 0f;
        player.Play();
        RunUntil(() => player.FrameIndex >= 10);
        Assert.Equal((25L, 25f), (player.FrameCount, player.FrameRate));
        AssertShows(player.FrameIndex);
        RunUntil(() => player.AudioSource != null && player.AudioSource.IsPlaying);
        // Dividing the frame by 25 per second gives the picture's time, such as 0.4 s for frame
        // 10; the sound may be 0.3 s away from it.
        Assert.Equal(player.FrameIndex / 25f, player.AudioSource!.PlaybackPosition, 0.3f);
        var samples = new float[1024];
        Audio.Mixer.Mix(samples);
        Assert.InRange(samples.Max(), 0.05f, 0.2f);

        RunUntil(() => !player.IsPlaying);
        // No frame may be skipped or repeated, even though the test never waits for single frames.
        Assert.Equal(["prepared", .. Enumerable.Range(0, 25).Select(index => $"{index}"), "end"], events);
        Assert.False(player.AudioSource.IsPlaying);
        events.Clear();
        player.Play();
        RunUntil(() => events.Count > 0);
        // A replay starts at frame 0 and isn't prepared anew, or "prepared" would come first.
        Assert.Equal("0", events[0]);
    }

    [Fact]
    public void Pausing_holds_the_frame_seeking_is_exact_and_a_loop_starts_over()
    {
        player.Clip = new VideoClip("film", SampleVideos.Mp4);
        player.Loop = true;
        player.Play();
        RunUntil(() => player.FrameIndex >= 3);
        player.Pause();
        player.FrameIndex = 17;
        // Cleared after the seek, so what arrives next is the answer to it.
        events.Clear();
        RunUntil(() => events.Count > 0);
        // These extra frames give a paused player the chance to advance by mistake; only 17 may
        // have been raised after them.
        for (var i = 0; i < 20; i++)
            Frame.Run();
        Assert.Equal(["17"], events);
        AssertShows(17);
        Assert.False(player.AudioSource!.IsPlaying);

        // Handlers run in the order they were added, so the constructor's has logged "1" before
        // this one stops the player.
        player.FrameReady += (_, index) =>
        {
            if (index == 1)
                player.Stop();
        };
        player.Play();
        RunUntil(() => !player.IsPlaying);
        // Playback resumes at 17, raises "end" after frame 24 although it loops, and goes on at 0
        // without preparing again.
        Assert.Equal(["17", "18", "19", "20", "21", "22", "23", "24", "end", "0", "1"], events);
        Assert.Equal((false, 0L), (player.IsPrepared, player.FrameIndex));

        player.Play();
        RunUntil(() => player.AudioSource.IsPlaying);
        player.Enabled = false;
        Assert.False(player.IsPlaying || player.AudioSource.IsPlaying);
    }

    [Fact]
    public void Scrubbing_shows_frames_on_its_way_and_never_runs_more_than_two_decoders()
    {
        player.Clip = new VideoClip("film", SampleVideos.Mp4);
        player.Prepare();
        RunUntil(() => player.IsPrepared);
        events.Clear();
        var decoders = 0;
        // The targets run 0, 7, 14, 21, 4 and so on, a new one each frame. The loop ends only
        // after three frames were shown, so a seek must yield something even if the next one
        // follows at once.
        for (var target = 0; events.Count < 3; target = (target + 7) % 24)
        {
            player.FrameIndex = target;
            // The property gives the new target straight away, before that frame can have been
            // decoded.
            Assert.Equal(target, player.FrameIndex);
            Frame.Run();
            Thread.Sleep(10);
            decoders = Math.Max(decoders, Children("ffmpeg"));
        }
        // The lower bound makes sure that the count saw a decoder at all.
        Assert.InRange(decoders, 1, 2);
        player.FrameIndex = 5;
        RunUntil(() => events[^1] == "5");
        AssertShows(5);
    }

    [Theory]
    [InlineData("no source", "no clip")]
    [InlineData("-version", "Could not find file")]
    [InlineData("/dev/ptmx", "the file is empty")]
    [InlineData("garbage", "Invalid")]
    [InlineData("playlist", "Invalid")]
    [InlineData("truncated", "")]
    [InlineData("outside the package", "does not resolve to a path inside")]
    [InlineData("no ffmpeg", "ffmpeg is not installed")]
    public void A_video_that_cannot_be_played_raises_one_error(string fault, string message)
    {
        // Written for every fault, since the playlist names this film and the case without ffmpeg
        // needs a file that is otherwise playable.
        Write("film.mp4", SampleVideos.Mp4);
        // "-version" and "/dev/ptmx" take the last arm and are the URL themselves: one looks like
        // an option, the other is a device and not a regular file.
        player.Url = fault switch
        {
            "no source" => "",
            "garbage" => Write("garbage.mp4", new byte[5000]),
            "playlist" => Write("list.mp4", [.. "ffconcat version 1.0\nfile film.mp4\n"u8]),
            "truncated" => Write("cut.mp4", SampleVideos.Mp4[..(SampleVideos.Mp4.Length / 2)]),
            "outside the package" => $"jar:file://{Application.DataFolder}!/assets/../../film.mp4",
            "no ffmpeg" => Path.Join(folder, "film.mp4"),
            _ => fault,
        };
        var path = Environment.GetEnvironmentVariable("PATH");
        try
        {
            // The test folder holds no ffmpeg, so the search for it fails. PATH belongs to the
            // whole process, hence the finally block.
            if (fault == "no ffmpeg")
                Environment.SetEnvironmentVariable("PATH", folder);
            player.Play();
            RunUntil(() => !player.IsPlaying);
        }
        finally
        {
            Environment.SetEnvironmentVariable("PATH", path);
        }
        // One more frame, so that a late second event would still be counted.
        Frame.Run();
        // Other events are left out, because a truncated film may show some frames before it
        // fails.
        Assert.Equal(["error"], events.Where(name => name is "error" or "end"));
        // The empty message of the truncated case matches any text, so there only the number of
        // errors counts.
        Assert.Contains(message, Assert.Single(TakeErrors()));
    }

    [Theory]
    [InlineData("jar:file://{0}!/assets/films/a.mp4")]
    [InlineData("{0}!assets/films/a.mp4")]
    public void Package_paths_lead_into_the_streaming_assets(string form) => Assert.Equal(
        Application.StreamingAssetsFolder + "/films/a.mp4", PackagePath.Resolve(string.Format(form, Application.DataFolder)));

    /// <summary>How many child processes of this name run.</summary>
    private static int Children(string name)
    {
        var count = 0;
        foreach (var process in Process.GetProcessesByName(name))
        {
            try
            {
                // On Linux the fourth field of stat is the parent's id; comparing it leaves out
                // processes that something else started. Splitting at spaces works as long as the
                // process name, the second field, has none.
                count += File.ReadAllText($"/proc/{process.Id}/stat").Split(' ')[3] == $"{Environment.ProcessId}" ? 1 : 0;
            }
            catch (IOException)
            {
                // It has just ended.
            }
        }
        return count;
    }

    /// <summary>
    /// The film is green at one end and has a red of ten times the frame number at the other, such
    /// as 170 for frame 17. A flipped picture fails both checks, and a tolerance of 4 is too small
    /// to accept a neighbouring frame.
    /// </summary>
    private void AssertShows(long frame)
    {
        Near(new Color32(0, 255, 0, 255), At(screen, 0.5f, 0.9f), 4);
        Near(new Color32((byte)(frame * 10), 0, 0, 255), At(screen, 0.5f, 0.1f), 4);
    }

    private string Write(string name, byte[] content)
    {
        File.WriteAllBytes(Path.Join(folder, name), content);
        return Path.Join(folder, name);
    }

    // The decoder is another process, so these frames have to leave it some real time.
}
