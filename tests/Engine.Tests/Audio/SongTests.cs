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
        var source = new GameObject("source").AddComponent<AudioSource>();
        source.Clip = AudioClip.Decode("song", File)!;
        Assert.Equal(20f, source.Clip.Length, 0.001f);
        source.Loop = true;
        source.Play();
        Audio.Update();
        var whole = SoundFile.Decode(File, out _);
        AssertPlays(whole, 0, 22 * AudioClip.SampleRate);
        source.PlaybackPosition = 12.8f;
        Audio.Update();
        AssertPlays(whole, (int)(12.8f * AudioClip.SampleRate), 5 * AudioClip.SampleRate);
    }

    private static void AssertPlays(short[] expected, int from, int count)
    {
        var block = new float[AudioMixer.BlockFrames * 2];
        for (var position = from; position < from + count; position += AudioMixer.BlockFrames)
        {
            // It holds its position while a section is still being decoded, which is faster than the ear but not than this test.
            for (var wait = Stopwatch.StartNew(); ; Thread.Sleep(1))
            {
                Audio.Mixer.Mix(block);
                if (block[^2] != 0f || block[2] != 0f || wait.Elapsed.TotalSeconds > 20.0)
                    break;
            }
            for (var i = 0; i < AudioMixer.BlockFrames; i++)
                Assert.Equal(expected[(position + i) % expected.Length] / (float)short.MaxValue, block[i * 2] / 0.70710677f, 0.001f);
        }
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
