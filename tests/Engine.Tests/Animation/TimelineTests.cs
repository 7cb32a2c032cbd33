using System.Numerics;

namespace Engine.Tests;

public sealed class TimelineTests : AnimationTest
{
    private readonly TimelineDirector director;
    private readonly TimelineAsset timeline;

    public TimelineTests()
    {
        Load("""
            "Animator": {},
            "TimelineDirector": { "timeline": "intro.asset", "bindings": [{ "track": "Hero", "target": "." }, { "track": "Prop", "target": "./Hips/Arm" }] }
            """,
            ("intro.asset", """
                { "class": "TimelineAsset", "tracks": [
                  { "class": "AnimationTrack", "name": "Hero", "clips": [
                    { "clip": "walk.asset", "fadeOut": 0.4 }, { "clip": "jump.asset", "start": 0.6, "fadeIn": 0.4 }] },
                  { "class": "GroupTrack", "name": "Props", "children": [{ "class": "ActivationTrack", "name": "Prop", "clips": [{ "start": 0.25, "duration": 0.2 }] }] }] }
                """));
        director = Actor.GetComponent<TimelineDirector>()!;
        timeline = director.Timeline!;
    }

    private GameObject Prop => Actor.Transform.Find("Hips/Arm")!.GameObject;

    [Fact]
    public void Tracks_drive_their_objects_until_the_director_stops_at_the_end()
    {
        var stops = 0;
        director.Stopped += _ => stops++;
        Assert.Equal(1.6, director.Duration, 1e-6);
        director.Play();
        Run();
        Assert.False(Prop.ActiveSelf);
        Run(3);
        Assert.True(Prop.ActiveSelf);
        Run(5);
        Assert.False(Prop.ActiveSelf);
        AssertNear(new Vector3(4, 2, 0), Hips);
        Run(12);
        Assert.Equal((DirectorState.Stopped, 0.0, 1), (director.State, director.Time, stops));
        AssertNear(new Vector3(0, 4, 0), Hips);
    }

    [Fact]
    public void Speed_zero_holds_the_frame_and_counts_as_playing()
    {
        director.Play();
        Run(3);
        director.Speed = 0f;
        Run(30);
        Assert.Equal(DirectorState.Playing, director.State);
        AssertNear(new Vector3(2, 0, 0), Hips);
    }

    [Theory]
    [InlineData(WrapMode.Loop, 0.4)]
    [InlineData(WrapMode.ClampForever, 1.6)]
    public void A_wrap_mode_keeps_it_playing(WrapMode mode, double time)
    {
        director.WrapMode = mode;
        director.Play();
        Run(21);
        Assert.Equal(DirectorState.Playing, director.State);
        Assert.Equal(time, director.Time, 1e-4);
    }

    [Fact]
    public void Muting_a_group_counts_from_the_next_rebuild()
    {
        director.Play();
        timeline.AllTracks.Single(track => track.Name == "Props").Muted = true;
        Run();
        Assert.False(Prop.ActiveSelf);
        director.RebuildGraph();
        Prop.SetActive(true);
        Run();
        Assert.True(Prop.ActiveSelf);
    }

    [Fact]
    public void Another_actor_can_be_bound_to_an_output()
    {
        var understudy = Spawn();
        Assert.Equal(["Hero", "Prop"], timeline.Outputs.Select(track => track.Name));
        director.SetBinding(timeline.Outputs.First(), understudy);
        director.Time = 0.5;
        director.Evaluate();
        AssertNear(new Vector3(5, 0, 0), understudy.Transform.Find("Hips")!.LocalPosition);
        AssertNear(Vector3.Zero, Hips);
    }

    [Fact]
    public void A_sound_starts_in_step_with_the_timeline_and_is_silent_while_that_holds()
    {
        var source = Actor.AddComponent<AudioSource>();
        var sound = new AudioTrack { Name = "Hero", Clips = [new AudioTrackClip { Clip = new AudioClip("hum", 1, new short[AudioClip.SampleRate * 2]), Start = 0.25 }] };
        timeline.Tracks = [sound];
        director.Time = 0.2;
        director.Play();
        Run();
        Assert.False(source.IsPlaying);
        director.Advance(0.3f);
        Assert.True(source.IsPlaying);
        Assert.Equal(0.25f, source.PlaybackPosition, 1e-4f);
        source.PlaybackPosition = 1.5f; // as after a frame that took long
        director.Advance(0.1f);
        Assert.Equal(0.35f, source.PlaybackPosition, 1e-4f);
        director.Speed = 0f;
        Run();
        Assert.False(source.IsPlaying);

        // The director lends a source to an actor that has none.
        EngineObject.DestroyNow(source);
        director.Speed = 1f;
        Run();
        Assert.True(director.GetComponent<AudioSource>()!.IsPlaying);
        director.Stop();
        Run();
        Assert.Null(director.GetComponent<AudioSource>());
    }
}
