using System.Numerics;
using SDL;

namespace Engine.Tests;

public sealed class AudioSourceTests : EngineTest
{
    private const int FrameSamples = AudioClip.SampleRate / 50;

    private readonly AudioSource source;

    public AudioSourceTests()
    {
        source = new GameObject("source").AddComponent<AudioSource>();
        // Sounds of earlier tests fade out.
        Listen();
    }

    [Fact]
    public void Plays_through_delay_and_clip_and_ends_at_the_beginning()
    {
        source.Clip = Steady(0.1f);
        source.PlayDelayed(0.1f);
        var frames = 0;
        for (; source.IsPlaying && frames < 100; frames++)
            Frame.Run();
        Assert.InRange(frames, 10, 12);
        Assert.Equal(0f, source.PlaybackPosition);
    }

    [Fact]
    public void Starts_where_it_was_set_and_a_loop_goes_on_past_the_end()
    {
        source.Clip = Steady(1f);
        source.PlaybackPosition = 5f;
        Assert.Equal(1f, source.PlaybackPosition);
        source.PlaybackPosition = 0.9f;
        source.Loop = true;
        source.Pitch = 2f;
        source.Play();
        Frame.Run();
        Frame.Run();
        Assert.Equal(0.94f, source.PlaybackPosition, 0.001f);
        for (var i = 0; i < 4; i++)
            Frame.Run();
        Assert.Equal(0.1f, source.PlaybackPosition, 0.001f);
        source.Clip = Steady(2f);
        Assert.Equal((false, 0f), (source.IsPlaying, source.PlaybackPosition));
        source.Play();
        source.GameObject.SetActive(false);
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void A_spatial_sound_comes_from_its_side_and_fades_with_distance()
    {
        var listener = new GameObject("ears").AddComponent<AudioListener>();
        listener.Transform.SetPositionAndRotation(new Vector3(10, 0, 0), Rotations.Euler(new Vector3(0, 90, 0)));
        source.Clip = Steady(10f);
        source.SpatialBlend = 1f;
        source.Transform.Position = new Vector3(10, 0, -4);
        source.Play();
        var (left, right) = Listen();
        Assert.True(right > left * 2f && left > 0f, $"{left} {right}");
        var cutScene = new GameObject("ears of a cut-scene").AddComponent<AudioListener>();
        cutScene.Transform.Position = new Vector3(0, 0, 500);
        Assert.Equal((0f, 0f), Listen());
        cutScene.Enabled = false;
        Assert.Equal((left, right), Listen());
        source.Transform.Position = new Vector3(10, 0, -40);
        Assert.InRange(Listen().Right, 0f, right / 10f);
        source.Transform.Position = new Vector3(10, 0, -400);
        Assert.Equal((0f, 0f), Listen());
        source.SpatialBlend = 0f;
        (left, right) = Listen();
        Assert.Equal(left, right);
        Assert.Equal(0.5f * 0.7071f, left, 0.001f);
    }

    [Fact]
    public void Without_a_listener_a_distant_sound_stays_distant()
    {
        var listener = new GameObject("camera").AddComponent<AudioListener>();
        source.Clip = Steady(10f);
        source.SpatialBlend = 1f;
        source.Transform.Position = new Vector3(0, 0, 60);
        source.Play();
        var before = Listen();
        Assert.InRange(before.Left, 0f, 0.01f);
        listener.GameObject.SetActive(false);
        source.Play();
        Listen();
        Assert.Equal(before, Listen());
        EngineObject.DestroyNow(listener.GameObject);
        Assert.Equal(before, Listen());
        // One that nobody ever could hear is a sound of the UI.
        var other = new GameObject("other").AddComponent<AudioSource>();
        (other.Clip, other.SpatialBlend, source.Volume) = (source.Clip, 1f, 0f);
        other.Play();
        Assert.Equal(0.5f * 0.7071f, Listen().Left, 0.001f);
    }

    [Fact]
    public void Groups_multiply_volumes_and_invalid_gains_never_reach_the_mix()
    {
        var all = new AudioMixerGroup { Name = "all", Volume = 0.5f };
        source.MixerGroup = new AudioMixerGroup { Name = "effects", Volume = 0.5f, Parent = all };
        source.Clip = Steady(10f);
        source.Play();
        Assert.Equal(0.125f * 0.7071f, Listen().Left, 0.001f);
        all.Parent = source.MixerGroup;
        all.Volume = float.NaN;
        source.Pitch = float.PositiveInfinity;
        Assert.Equal((0f, 0f), Listen());
    }

    [Fact]
    public void A_sound_that_stops_fades_out_instead_of_clicking()
    {
        source.Clip = Steady(10f);
        source.Play();
        Listen();
        source.Stop();
        Audio.Update();
        var samples = new float[FrameSamples * 2];
        Audio.Mixer.Mix(samples);
        Assert.True(samples[0] > 0.3f);
        for (var i = 2; i < samples.Length; i++)
            Assert.True(MathF.Abs(samples[i] - samples[i - 2]) < 0.01f);
        Assert.Equal(0f, samples[^1]);
    }

    [Fact]
    public void Only_the_beginning_of_a_clip_begins_at_full_volume()
    {
        var last = 0f;
        source.Clip = Steady(10f);
        source.Play();
        Assert.Equal(0.5f * 0.7071f, LargestStep(), 0.01f);
        source.PlaybackPosition = 5f;
        Assert.InRange(LargestStep(), 0f, 0.01f);
        Assert.Equal(5f, source.PlaybackPosition, 0.05f);
        source.PlaybackPosition = 0f;
        Assert.Equal(0.5f * 0.7071f, LargestStep(), 0.01f);
        source.Stop();
        LargestStep();
        source.PlaybackPosition = 5f;
        source.Play();
        Assert.InRange(LargestStep(), 0.0001f, 0.01f);
        // An attack behind a silence that is skipped.
        source.Clip = new AudioClip("late", 1, [.. new short[AudioClip.SampleRate], .. Steady(1f).Samples]);
        LargestStep();
        source.PlaybackPosition = 0.999f;
        source.Play();
        Assert.Equal(0.5f * 0.7071f, LargestStep(), 0.01f);

        float LargestStep()
        {
            Audio.Update();
            var samples = new float[FrameSamples * 2];
            Audio.Mixer.Mix(samples);
            var largest = 0f;
            for (var i = 0; i < samples.Length; i += 2)
                (largest, last) = (MathF.Max(largest, MathF.Abs(samples[i] - last)), samples[i]);
            return largest;
        }
    }

    [Fact]
    public void A_mix_that_is_too_loud_is_turned_down_and_not_cut_off()
    {
        var clip = new AudioClip("both", 2, [.. Enumerable.Range(0, AudioClip.SampleRate).Select(static i => (short)(i % 2 == 0 ? 32767 : 16384))]);
        (source.Clip, source.Volume) = (clip, 0.999f);
        source.Play();
        Assert.Equal((0.999f, 0.4995f), Rounded(Listen()));
        source.Volume = 3f;
        Assert.Equal((1f, 0.5f), Rounded(Listen()));
        source.Volume = 0.1f;
        for (var i = 0; i < 10; i++)
            Listen();
        Assert.Equal((0.1f, 0.05f), Rounded(Listen()));

        static (float, float) Rounded((float Left, float Right) heard) => (MathF.Round(heard.Left, 4), MathF.Round(heard.Right, 4));
    }

    [Theory]
    [InlineData(1, 1f)]
    [InlineData(2, 1f)]
    [InlineData(1, 0.5f)]
    public void The_next_clip_begins_where_this_one_ends(int channels, float volume)
    {
        // Neither ends with a block or a frame.
        AudioClip[] clips = [Steady(0.0333f), new AudioClip("next", channels, [.. Steady(0.0777f * channels).Samples])];
        source.Clip = clips[0];
        source.Play();
        source.PlayNext(clips[1], volume, 1f);
        var heard = new List<float>();
        for (var frame = 0; frame < 8; frame++)
        {
            if (!source.IsPlaying && frame < 5)
            {
                (source.Clip, source.Volume) = (clips[1], volume);
                source.Play();
            }
            Audio.Update();
            var samples = new float[FrameSamples * 2];
            Audio.Mixer.Mix(samples);
            heard.AddRange(samples.Where(static (_, i) => i % 2 == 0));
        }
        var ends = clips[0].FrameCount;
        var second = 0.5f * volume * (channels == 1 ? 0.7071f : 1f);
        Assert.All(heard.Take(ends), static sample => Assert.Equal(0.5f * 0.7071f, sample, 0.001f));
        Assert.All(heard.Skip(ends).Take(clips[1].FrameCount), sample => Assert.Equal(second, sample, 0.001f));
        Assert.All(heard.Skip(ends + clips[1].FrameCount), static sample => Assert.Equal(0f, sample));
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void A_sound_that_starts_again_before_its_end_is_heard_once()
    {
        source.Clip = Steady(10f);
        source.Play();
        var once = Listen();
        source.PlaybackPosition = 5f;
        Listen();
        source.Play();
        Listen();
        Assert.Equal(once, Listen());
        Assert.InRange(source.PlaybackPosition, 0f, 1f);
        source.PlaybackPosition = 4f;
        source.Play();
        Listen();
        Assert.InRange(source.PlaybackPosition, 4f, 5f);
    }

    [Fact]
    public void The_position_moves_evenly_while_a_device_takes_whole_blocks()
    {
        source.Clip = Steady(10f);
        source.Play();
        RunFrames(5);
        var before = source.PlaybackPosition;
        Audio.Mixer.Skip(2048);
        Frame.Run();
        Assert.Equal(before + 0.02f, source.PlaybackPosition, 0.002f);
    }

    [Fact]
    public void Stereo_sounds_keep_their_sides()
    {
        source.Clip = new AudioClip("left", 2, [.. Enumerable.Range(0, AudioClip.SampleRate).Select(static i => (short)(i % 2 == 0 ? 16384 : 0))]);
        source.Play();
        Assert.Equal((0.5f, 0f), (MathF.Round(Listen().Left, 3), Listen().Right));
    }

    [Fact]
    public void Allocates_nothing_while_it_mixes()
    {
        source.Clip = Steady(0.5f);
        source.Loop = true;
        source.Pitch = 0.9f;
        source.Play();
        var samples = new float[FrameSamples * 2];
        Assert.Equal(0, Allocated(() =>
        {
            Clock.Advance(0.02);
            Audio.Update();
            Audio.Mixer.Mix(samples);
        }));
    }

    [Fact]
    public void Plays_on_a_device_from_the_devices_own_thread()
    {
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DRIVER, "dummy"u8);
        Audio.Open();
        try
        {
            source.Clip = Steady(0.05f);
            source.Play();
            var end = Environment.TickCount64 + 10_000;
            while (source.IsPlaying && Environment.TickCount64 < end)
            {
                Audio.Update();
                Thread.Sleep(1);
            }
            Assert.False(source.IsPlaying);
        }
        finally
        {
            Audio.Close();
        }
    }

    /// <summary>The loudness at each ear once the present settings have been reached.</summary>
    private static (float Left, float Right) Listen()
    {
        Audio.Update();
        var samples = new float[FrameSamples * 2];
        Audio.Mixer.Mix(samples);
        return (samples[^2], samples[^1]);
    }

    private static AudioClip Steady(float seconds)
    {
        var samples = new short[(int)(seconds * AudioClip.SampleRate)];
        Array.Fill(samples, (short)(short.MaxValue / 2));
        return new AudioClip("steady", 1, samples);
    }
}
