namespace Engine.Tests;

public sealed class AudioClipTests : EngineTest
{
    [Fact]
    public void Ogg_keeps_length_and_loudness()
    {
        var clip = AudioClip.Decode("beep", ReadBeep())!;
        Assert.Equal(1, clip.Channels);
        Assert.Equal(0.5f, clip.Length, 0.001f);
        Assert.InRange(clip.Samples.Max(), 10_000, 14_000);
    }

    [Theory]
    [InlineData(1, 8, 11025)]
    [InlineData(2, 16, 44100)]
    [InlineData(2, 24, 96000)]
    public void Wav_of_any_form_gets_the_rate_of_the_mix(int channels, int bits, int rate)
    {
        var clip = AudioClip.Decode("tone", WriteWav(channels, bits, rate, rate / 4))!;
        Assert.Equal(channels, clip.Channels);
        Assert.Equal(0.25f, clip.Length, 0.001f);
    }

    [Theory]
    [InlineData(44100, 1, 8820, 100)]
    [InlineData(44100, 2, 8821, 100)]
    [InlineData(22050, 1, 4407, 100)]
    [InlineData(44056, 1, 101, 1)]
    public void A_loop_stays_smooth_at_its_seam_after_resampling(int rate, int channels, int frames, int waves)
    {
        var wav = WriteWav(channels, 16, rate, frames, frame => MathF.Cos((float)frame * waves / frames * MathF.Tau) * 0.5f);
        var samples = AudioClip.Decode("hum", wav)!.Samples;
        var jerk = Enumerable.Range(0, samples.Length).Select(i =>
            Math.Abs(At(i) - 2 * At(i + channels) + At(i + 2 * channels))).ToArray();
        Assert.InRange(jerk[^(3 * channels)..].Max(), 0, jerk[..(samples.Length / 2)].Max() + 6);
        int At(int index) => samples[index % samples.Length];
    }

    [Fact]
    public void A_struck_sound_doesnt_echo_at_its_end()
    {
        var wav = WriteWav(1, 16, 44100, 44100, static frame => frame < 20000 ? 0.9f * MathF.Exp(-frame / 900f) : 0f);
        Assert.All(AudioClip.Decode("drum", wav)!.Samples[^100..], static sample => Assert.Equal(0, sample));
    }

    [Fact]
    public void Corrupt_files_and_surround_sound_return_null_and_log_an_error()
    {
        var ogg = ReadBeep();
        ogg.AsSpan(60).Fill(0x5a);
        byte[][] files = [[], [1, 2, 3], ogg, ReadBeep()[..^40], ReadBeep("quad.ogg"), WriteWav(1, 16, 8000, 100)[..20], [.. "RIFF"u8, 0xff, 0xff, 0xff, 0xff, .. "WAVEfmt "u8]];
        foreach (var file in files)
            Assert.Null(AudioClip.Decode("broken", file));
        var errors = TakeErrors();
        Assert.Equal(files.Length, errors.Length);
        Assert.All(errors, line => Assert.StartsWith("The sound broken ", line));
    }

    [Fact]
    public void A_page_that_claims_more_than_the_file_holds_ends_the_sound()
    {
        // A reader that looks for the next page inside this one, and pads what is missing, comes back to it forever.
        const int secondPage = 58;
        byte[] lengths = [.. Enumerable.Repeat(byte.MaxValue, 11), .. new byte[22], 13];
        byte[] page = [.. "OggS"u8, .. new byte[22], (byte)lengths.Length, .. lengths];
        var beep = ReadBeep();
        Assert.Null(AudioClip.Decode("message", [.. beep[..secondPage], .. page, .. beep[secondPage..]]));
        Assert.Single(TakeErrors());
    }

    private static byte[] ReadBeep(string name = "beep.ogg")
    {
        using var stream = typeof(AudioClipTests).Assembly.GetManifestResourceStream(name)!;
        var file = new byte[stream.Length];
        stream.ReadExactly(file);
        return file;
    }

    private static byte[] WriteWav(int channels, int bits, int rate, int frames, Func<int, float>? wave = null)
    {
        var frame = channels * bits / 8;
        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        writer.Write("RIFF"u8);
        writer.Write(36 + frames * frame);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)channels);
        writer.Write(rate);
        writer.Write(rate * frame);
        writer.Write((short)frame);
        writer.Write((short)bits);
        writer.Write("data"u8);
        writer.Write(frames * frame);
        if (wave is null)
            writer.Write(new byte[frames * frame]);
        for (var i = 0; wave is not null && i < frames * channels; i++)
            writer.Write((short)(wave(i / channels) * short.MaxValue));
        return file.ToArray();
    }
}
