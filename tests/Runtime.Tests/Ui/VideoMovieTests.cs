namespace Runtime.Tests.Ui;

public sealed class VideoMovieTests : UiRuntimeTest
{
    [Fact]
    public void A_source_set_before_the_start_shows_once_it_plays_and_errors_are_reported()
    {
        var image = Ui.Add<RawImage>(0, 0, 32, 32);
        var player = Attach<VideoPlayer>(image);
        var movie = Attach<VideoMovie>(image);
        movie.rawImage = image;
        var heard = new List<string>();
        movie.SetPlayerPlayCallBack(_ => heard.Add("prepared"));
        movie.SetVideoPlayingCallBack(_ => heard.Add("frame"));
        movie.SetPlayEndOrPlayLoopCallBack(_ => heard.Add("end"));
        movie.SetPlayerErrorCallBack((_, _) => heard.Add("error"));
        movie.SetPlayerErrorCallBack(null);
        movie.SetVideoClip(new VideoClip("film", SampleVideos.Mp4), play: false);
        RunUntil(() => heard.Count > 0);
        Assert.Equal((false, 1), (image.Enabled, movie.GetTime()));

        movie.SetTime(0.8f);
        Assert.Equal(20, player.FrameIndex);
        RunUntil(() => heard.Contains("end"));
        Assert.True(image.Enabled && image.Texture == player.Texture);
        movie.SetVideoClip(movie.GetFilePath("missing.mp4"), play: true);
        RunUntil(() => heard.Contains("error"));
        Assert.Equal(["prepared", "frame", "end", "error"], heard.Distinct());
        TakeErrors();
    }
}
