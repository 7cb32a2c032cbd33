using System.Diagnostics;

namespace Engine.Tests;

public sealed class SongTests : EngineTest
{
    /// <summary>Twenty seconds that rise slowly from 200 Hz to 1 kHz.</summary>
    private static readonly byte[] File = Encode("aevalsrc=0.5*sin(2*PI*t*(200+20*t)):d=20:s=44100");

    [Fact]
    public void Its_sections_join_to_the_same_samples_as_the_whole_file()
    {
        var song = Song.Open(File)!;
        var whole = SoundFile.Decode(File, out _);
        Assert.Equal(whole.Length, song.FrameCount);
        for (var start = 0; start < song.FrameCount; start += Song.SectionFrames)
        {
            var section = song.Decode(start);
            var count = Math.Min(Song.SectionFrames, song.FrameCount - start);
            Assert.Equal(count + 1, section.Length);
            var difference = Enumerable.Range(0, count).Max(i => Math.Abs(section[i] - whole[start + i]));
            Assert.InRange(difference, 0, 2);
        }
    }

    [Fact]
    public void It_plays_without_a_gap_past_its_end_and_from_wherever_it_is_set()
    {
        var whole = SoundFile.Decode(File, out _);
        var voice = new Voice(AudioClip.Decode("song", File)!) { Source = null!, Loops = true, Left = 1f, Right = 1f, IsConfigured = true };
        AssertPlays(voice, whole, 0, 22 * AudioClip.SampleRate);
        const int position = 614_500;
        voice.Position = position;
        // It fades out and in.
        for (var i = 0; i < 2; i++)
            AssertPlays(voice, null, 0, AudioMixer.BlockFrames);
        AssertPlays(voice, whole, position + AudioMixer.BlockFrames, 5 * AudioClip.SampleRate);
    }

    [Fact]
    public void A_layer_that_comes_in_late_begins_softly_once_it_is_decoded()
    {
        var voice = new Voice(AudioClip.Decode("song", File)!) { Source = null!, IsConfigured = true };
        for (var i = 0; i < 1000; i++)
            Mix(voice);
        voice.Left = voice.Right = 1f;
        Assert.All(Mix(voice), static sample => Assert.Equal(0f, sample));
        var heard = Mix(voice);
        Assert.InRange(heard.Take(20).Max(MathF.Abs), 0f, 0.02f);
        Assert.InRange(heard.Max(MathF.Abs), 0.1f, 0.5f);
    }

    [Fact]
    public void Layers_that_go_on_together_stay_together()
    {
        var song = new GameObject("song").AddComponent<AudioSource>();
        var loop = new GameObject("loop").AddComponent<AudioSource>();
        song.Clip = AudioClip.Decode("song", File)!;
        loop.Clip = new AudioClip("loop", 1, new short[20 * AudioClip.SampleRate]);
        foreach (var position in (float[])[9f, 17f, 5f])
        {
            foreach (var layer in (AudioSource[])[song, loop])
            {
                layer.Stop();
                layer.PlaybackPosition = position;
                layer.Play();
            }
            Audio.Update();
            // At first the song's samples are still being decoded.
            for (var i = 0; i < 50; i++)
            {
                Audio.Mixer.Mix(new float[AudioMixer.BlockFrames * 2]);
                Thread.Sleep(i < 5 ? 0 : 1);
            }
            Clock.Advance(1.0);
            Audio.Update();
            Assert.Equal(song.PlaybackPosition, loop.PlaybackPosition);
        }
    }

    private static void AssertPlays(Voice voice, short[]? expected, int from, int count)
    {
        for (var position = from; position < from + count; position += AudioMixer.BlockFrames)
        {
            var block = Mix(voice);
            for (var i = 0; i < AudioMixer.BlockFrames && expected is not null; i++)
                Assert.Equal(expected[(position + i) % expected.Length] / (float)short.MaxValue, block[i * 2] / 0.70710677f, 0.001f);
        }
    }

    private static float[] Mix(Voice voice)
    {
        // Decoding is faster than the ear but not than these tests.
        Assert.True(voice.Decoding.Wait(TimeSpan.FromSeconds(20)));
        var block = new float[AudioMixer.BlockFrames * 2];
        voice.Mix(block, AudioMixer.BlockFrames);
        return block;
    }

    [Fact]
    public void A_damaged_song_is_an_error_and_never_hangs()
    {
        var random = new Random(5);
        for (var round = 0; round < 30; round++)
        {
            var file = (byte[])File.Clone();
            for (var i = 0; i < 20; i++)
                file[random.Next(file.Length)] = (byte)random.Next(256);
            if (AudioClip.Decode("damaged", file) is { Song: { } song })
            {
                for (var start = 0; start < song.FrameCount && start >= 0; start += Song.SectionFrames)
                    Record.Exception(() => song.Decode(start));
            }
        }
        TakeErrors();
    }

    private static byte[] Encode(string source)
    {
        using var ffmpeg = Process.Start(new ProcessStartInfo("ffmpeg", ["-v", "error", "-f", "lavfi", "-i", source, "-c:a", "libvorbis", "-f", "ogg", "-"])
        {
            RedirectStandardOutput = true,
        })!;
        using var file = new MemoryStream();
        ffmpeg.StandardOutput.BaseStream.CopyTo(file);
        return file.ToArray();
    }
}
