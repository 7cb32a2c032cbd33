using System.Numerics;

namespace Runtime.Tests.Platform.Audio;

public sealed class AudioItemTests : RuntimeTest
{
    private readonly AudioSourcePool pool;

    public AudioItemTests() => pool = new AudioSourcePool(new GameObject("used").Transform, new GameObject("idle").Transform);

    [Fact]
    public void A_sequence_goes_round_and_a_shuffle_plays_each_clip_once_a_pass()
    {
        var item = Item(AudioPlayMode.SequencePick, Clip("1"), Clip("2"), Clip("3"));
        Assert.Equal("1231", PlayAll(item, 4));
        item.Reset();
        Assert.Equal("1", PlayAll(item, 1));

        item.playMode = AudioPlayMode.ShufflePick;
        var passes = Enumerable.Range(0, 20).Select(_ => PlayAll(item, 3)).ToArray();
        Assert.All(passes, static pass => Assert.Equal("123", string.Concat(pass.Order())));
        Assert.True(passes.Distinct().Count() > 1);

        item.playMode = AudioPlayMode.RandomPick;
        Assert.Equal("123", string.Concat(PlayAll(item, 100).Distinct().Order()));
        item.subItems[0].weight = 1f;
        item.subItems[2].weight = 3f;
        var drawn = PlayAll(item, 400);
        Assert.DoesNotContain('2', drawn);
        Assert.InRange(drawn.Count(static clip => clip == '3'), 250, 350);
    }

    [Fact]
    public void Limits_hold_until_the_sounds_have_finished_and_refused_plays_never_count()
    {
        var item = Item(AudioPlayMode.ShuffleLoop, Clip("1"));
        item.maxCount = 1;
        item.interval = 0.5f;
        Assert.Same(AudioDummyController.Default, item.Play(pool));
        item.playMode = AudioPlayMode.SequencePick;
        var first = item.Play(pool);
        Assert.IsType<AudioSingleController>(first);
        Clock.Advance(0.6);
        Assert.Same(AudioDummyController.Default, item.Play(pool));
        first.FinshAudio();
        first.FinshAudio();
        Assert.IsType<AudioSingleController>(item.Play(pool)).FinshAudio();
        Clock.Advance(0.4);
        Assert.Same(AudioDummyController.Default, item.Play(pool));
        Clock.Advance(0.2);
        Assert.IsType<AudioSingleController>(item.Play(pool));
        Assert.Same(AudioDummyController.Default, Item(AudioPlayMode.SequencePick).Play(pool));
    }

    [Theory]
    [InlineData(EliminationMode.StopByLeftTime)]
    [InlineData(EliminationMode.SkipCurrent)]
    public void A_full_group_stops_the_sound_that_is_closest_to_its_end_or_refuses(EliminationMode mode)
    {
        var group = new AudioGroup { maxCount = 2, eliminationMode = mode };
        IAudioController Play(float length)
        {
            var item = Item(AudioPlayMode.SequencePick, Clip("x", length));
            item.audioGroup = group;
            var controller = item.Play(pool);
            controller.Play();
            return controller;
        }
        var long1 = Play(3f);
        var short1 = Play(2f);
        var extra = Play(1f);
        var makesRoom = mode == EliminationMode.StopByLeftTime;
        Assert.Equal((true, !makesRoom, makesRoom), (long1.IsPlaying, short1.IsPlaying, extra.IsPlaying));
    }

    [Fact]
    public void Volume_varies_within_its_spread_and_fades_begin_in_silence()
    {
        var clip = Clip("1", 10f);
        clip.volume = 0.5f;
        clip.randomVolume = 0.1f;
        var item = Item(AudioPlayMode.SequencePick, clip);
        item.volume = 0.8f;
        for (var i = 0; i < 50; i++)
        {
            var plain = item.Play(pool);
            Assert.InRange(Sources().Single(static source => source.GameObject.ActiveInHierarchy).Volume, 0.32f, 0.48f);
            plain.FinshAudio();
        }

        item.subItems[0].randomVolume = 0f;
        item.subItems[0].fadeInTime = item.subItems[0].fadeOutTime = 1f;
        var controller = item.Play(pool);
        var source = Sources().Single(static source => source.GameObject.ActiveInHierarchy);
        controller.Play();
        Assert.Equal(0f, source.Volume);
        Pass(controller, 0.5);
        Assert.Equal(0.2f, source.Volume, 0.01f);
        Pass(controller, 0.6);
        Assert.Equal(0.4f, source.Volume, 0.001f);
        controller.Stop();
        Pass(controller, 0.5);
        controller.Stop();
        Assert.Equal(0.2f, source.Volume, 0.01f);
        Assert.True(controller.IsPlaying);
        Pass(controller, 0.6);
        Assert.False(controller.IsPlaying);
    }

    [Fact]
    public void A_looping_sequence_goes_on_behind_a_fade_out_and_keeps_its_position()
    {
        var first = Clip("1", 0.2f);
        first.fadeOutTime = 0.1f;
        var item = Item(AudioPlayMode.SequenceLoop, first, Clip("2", 0.2f));
        var controller = (AudioSequenceController)item.Play(pool);
        controller.SetPosition(new Vector3(1, 2, 3));
        controller.Play();
        var source = Sources().Single();
        var heard = "";
        for (var i = 0; i < 60; i++)
        {
            Frame.Run();
            controller.Update();
            if (!heard.EndsWith(source.Clip!.Name, StringComparison.Ordinal))
                heard += source.Clip.Name;
        }
        Assert.StartsWith("12121", heard);
        Assert.True(source.Transform.Position.IsNear(new Vector3(1, 2, 3)));
        controller.Stop();
        RunUntil(() => !controller.IsPlaying);
    }

    [Fact]
    public void The_manager_follows_objects_and_gives_sources_back()
    {
        var actor = new GameObject("actor").Transform;
        actor.Position = new Vector3(5, 0, 0);
        var item = Item(AudioPlayMode.SequencePick, Clip("step", 0.1f));
        var playing = AudioManager.Play(item, actor);
        var source = Sources().Single();
        Assert.True(source.Transform.Position.IsNear(actor.Position));
        actor.Position = new Vector3(6, 0, 0);
        Frame.Run();
        Assert.True(source.Transform.Position.IsNear(actor.Position));
        RunUntil(() => !playing.IsPlaying);
        Frame.Run();
        Assert.Equal("Free Audio Source", source.GameObject.Name);
        AudioManager.PlayAndForget(item);
        Assert.Equal([source], Sources());
        AudioManager.StopAll();
        Assert.False(source.IsPlaying);
        Assert.False(AudioManager.Play(null!).IsPlaying);
        Assert.Equal(["There is no sound to play."], TakeErrors());
    }

    private static AudioSource[] Sources() =>
        [.. new[] { "used", "AudioManager" }.Select(static name => GameObject.Find(name)).OfType<GameObject>().SelectMany(static root => root.GetComponentsInChildren<AudioSource>())];

    private static void Pass(IAudioController controller, double seconds)
    {
        for (; seconds > 0.0; seconds -= 0.02)
        {
            Frame.Run();
            controller.Update();
        }
    }

    private string PlayAll(AudioItem item, int count)
    {
        var heard = "";
        for (var i = 0; i < count; i++)
        {
            var controller = item.Play(pool);
            heard += Sources().Single().Clip!.Name;
            controller.FinshAudio();
        }
        return heard;
    }

    private static AudioItem Item(AudioPlayMode mode, params AudioSubItem[] clips) => new() { Name = "sound", playMode = mode, subItems = clips };

    private static AudioSubItem Clip(string name, float length = 1f) =>
        new() { audioClip = new AudioClip(name, 1, new short[(int)(length * AudioClip.SampleRate)]) };
}
