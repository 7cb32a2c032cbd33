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

    /// <summary>Two lines of speech, the second too soon after the first.</summary>
    [Theory]
    [InlineData(EliminationMode.StopByLeftTime, 1, false)]
    [InlineData(EliminationMode.StopByLeftTime, 2, true)]
    [InlineData(EliminationMode.StopByLeftTime, 0, true)]
    [InlineData(EliminationMode.SkipCurrent, 1, true)]
    public void Within_the_interval_of_a_group_a_sound_only_plays_in_the_place_of_another(EliminationMode mode, int maxCount, bool firstGoesOn)
    {
        var item = Item(AudioPlayMode.SequencePick, Clip("x", 2f));
        item.audioGroup = new AudioGroup { maxCount = maxCount, interval = 0.3f, eliminationMode = mode };
        var first = AudioManager.Play(item);
        RunSeconds(0.1f);
        Assert.Equal((!firstGoesOn, firstGoesOn), (AudioManager.Play(item).IsPlaying, first.IsPlaying));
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
    public void A_group_keeps_its_interval_and_its_limit_whatever_fades_out()
    {
        var group = new AudioGroup { maxCount = 3, interval = 0.1f, eliminationMode = EliminationMode.StopByLeftTime };
        var clip = Clip("x", 5f);
        clip.fadeOutTime = 0.3f;
        var item = Item(AudioPlayMode.SequencePick, clip);
        item.audioGroup = group;
        Assert.True(AudioManager.Play(item).IsPlaying);
        Assert.False(AudioManager.Play(item).IsPlaying);
        group.interval = 0f;
        for (var i = 0; i < 60; i++)
        {
            Frame.Run();
            Assert.True(AudioManager.Play(item).IsPlaying);
            Assert.True(AudioManager.Play(item).IsPlaying);
            Assert.InRange(Sources().Count(static source => source.IsPlaying), 3, 6);
        }
        RunSeconds(0.5f);
        Assert.Equal(3, Sources().Count(static source => source.IsPlaying));
    }

    [Fact]
    public void A_reset_sound_still_keeps_its_limit()
    {
        var item = Item(AudioPlayMode.SequencePick, Clip("1", 5f));
        item.maxCount = 1;
        item.interval = 1f;
        var old = item.Play(pool);
        item.Reset();
        Assert.IsType<AudioSingleController>(item.Play(pool));
        item.interval = 0f;
        old.FinshAudio();
        Assert.Same(AudioDummyController.Default, item.Play(pool));
    }

    [Fact]
    public void A_sound_ends_whatever_its_pitch_varies_to_which_does_not_change_its_length()
    {
        Assert.Equal(2f, Item(AudioPlayMode.SequencePick, Clip("1", 2f) with { pitch = 2f }).Play(pool).LeftTime);
        var controller = Item(AudioPlayMode.SequencePick, Clip("1", 0.1f) with { pitch = -1f }).Play(pool);
        controller.Play();
        Pass(controller, 1.1);
        Assert.False(controller.IsPlaying);
    }

    [Fact]
    public void A_finished_sound_no_longer_touches_its_source()
    {
        var first = Item(AudioPlayMode.SequencePick, Clip("1", 5f)).Play(pool);
        first.Play();
        first.FinshAudio();
        var second = Item(AudioPlayMode.SequencePick, Clip("2", 5f)).Play(pool);
        second.Play();
        first.SetPosition(Vector3.One);
        first.Stop();
        Assert.Equal((false, true, Vector3.Zero), (first.IsPlaying, second.IsPlaying, Sources().Single().Transform.Position));
    }

    [Theory]
    [InlineData(0.4f, 0f, 0.5f, 1f, 1f)]
    [InlineData(0.4f, 0.4f, 0.4f, 0f, 1f)]
    [InlineData(2f, 0f, 0.8f, 0f, 2f)]
    public void Short_and_fast_clips_of_a_sequence_are_heard_and_fade_to_their_end(float length, float fadeIn, float fadeOut, float delay, float pitch)
    {
        var clip = Clip("1", length) with { fadeInTime = fadeIn, fadeOutTime = fadeOut, delay = delay, pitch = pitch };
        var controller = Item(AudioPlayMode.SequenceLoop, clip, clip).Play(pool);
        controller.Play();
        var source = Sources().Single();
        var (loudest, last) = (0f, 1f);
        Pass(controller, delay + length / pitch - 0.03f, () =>
        {
            if (source.PlaybackPosition > 0f)
                (loudest, last) = (MathF.Max(loudest, source.Volume), source.Volume);
        });
        Assert.InRange(loudest, 0.45f, 1f);
        Assert.InRange(last, 0f, 0.15f);
    }

    [Fact]
    public void A_sound_that_is_stopped_during_its_fade_in_only_gets_quieter()
    {
        var controller = Item(AudioPlayMode.SequencePick, Clip("1", 10f) with { fadeInTime = 1f, fadeOutTime = 0.5f }).Play(pool);
        controller.Play();
        Pass(controller, 0.4);
        var source = Sources().Single();
        var volume = source.Volume;
        Assert.Equal(0.4f, volume, 0.03f);
        controller.Stop();
        Pass(controller, 0.44, () =>
        {
            Assert.InRange(source.Volume, 0f, volume);
            volume = source.Volume;
        });
        Assert.InRange(volume, 0f, 0.06f);
        Assert.True(controller.IsPlaying);
        // Played again, it gets its full volume back.
        controller.Play();
        Pass(controller, 1.1);
        Assert.Equal(1f, source.Volume);
    }

    [Theory]
    [InlineData(AudioPlayMode.SequencePick, 1, true)]
    [InlineData(AudioPlayMode.SequenceLoop, 1, false)]
    [InlineData(AudioPlayMode.SequenceLoop, 2, false)]
    public void An_endless_sound_ends_with_the_use_of_the_object_that_it_follows(AudioPlayMode mode, int clips, bool goesOn)
    {
        var prefab = new GameObject("prefab");
        foreach (var isPooled in (bool[])[false, true])
        {
            var actor = GameObjectPool.Instance.Spawn(prefab)!;
            var sound = AudioManager.Play(Item(mode, [.. Enumerable.Repeat(Clip("1", 5f), clips)]), actor.Transform);
            RunFrames(3);
            actor.SetActive(false);
            actor.Transform.Position = Vector3.UnitX;
            RunFrames(3);
            Assert.True(sound.IsPlaying);
            Assert.All(Sources(), static source => Assert.Equal(Vector3.UnitX, source.Transform.Position));
            if (isPooled)
                GameObjectPool.Instance.Free(actor);
            else
                EngineObject.Destroy(actor);
            RunFrames(3);
            Assert.Equal(goesOn, sound.IsPlaying);
            Assert.Equal(isPooled, AudioManager.Play(Item(AudioPlayMode.SequencePick, Clip("late", 5f)), actor.Transform).IsPlaying);
            if (!isPooled || !goesOn)
                continue;
            Assert.Same(actor, GameObjectPool.Instance.Spawn(prefab));
            Frame.Run();
            Assert.All(Sources(), static source => Assert.Equal(Vector3.UnitX, source.Transform.Position));
        }
    }

    [Fact]
    public void A_looping_sequence_goes_on_behind_a_fade_out_and_keeps_its_position()
    {
        var first = Clip("1", 0.2f);
        first.fadeOutTime = 0.1f;
        var item = Item(AudioPlayMode.SequenceLoop, first, Clip("2", 0.2f));
        Item(AudioPlayMode.SequenceLoop, Clip("the last user of the source looped")).Play(pool).FinshAudio();
        var controller = (AudioSequenceController)item.Play(pool);
        controller.SetTransform(new GameObject("left behind").Transform);
        controller.SetTransform(null);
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
        while (source.Clip!.Name == "1")
            Pass(controller, 0.02);
        controller.Stop();
        RunUntil(() => !controller.IsPlaying);
        controller.Play();
        Assert.Equal("1", source.Clip.Name);
    }

    [Fact]
    public void A_looping_sequence_loses_no_time_between_its_clips()
    {
        var controller = Item(AudioPlayMode.SequenceLoop, Clip("1", 0.11f), Clip("2", 0.11f) with { volume = 0.5f }).Play(pool);
        controller.Play();
        var source = Sources().Single();
        var (last, ended) = (source.Clip, 0);
        Pass(controller, 2.2, () => (last, ended) = (source.Clip, source.Clip == last ? ended : ended + 1));
        Assert.Equal(2.2f, ended * 0.11f + source.PlaybackPosition, 0.05f);
    }

    [Fact]
    public void A_sequence_that_fades_in_loses_no_time_either()
    {
        var (plain, faded) = (Play(0f), Play(0.1f));
        Pass(plain, 1.0, faded.Update);
        Assert.Equal(plain.LeftTime, faded.LeftTime);

        IAudioController Play(float fadeInTime)
        {
            var controller = Item(AudioPlayMode.SequenceLoop, Clip("1", 0.21f) with { fadeInTime = fadeInTime }, Clip("2", 5f)).Play(pool);
            controller.Play();
            return controller;
        }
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

    private static void Pass(IAudioController controller, double seconds, Action? each = null)
    {
        for (; seconds > 0.0; seconds -= 0.02)
        {
            Frame.Run();
            controller.Update();
            each?.Invoke();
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
