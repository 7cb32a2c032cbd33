using System.Diagnostics;
using System.Text;

namespace Generator;

/// <summary>Sound in the making: left and right samples, worked out from the time in seconds.</summary>
public sealed class Sound
{
    /// <summary>Samples a second.</summary>
    public const int Rate = 32000;

    private readonly float[] samples;

    public Sound(float seconds, Func<int, Func<float, float>> channel)
    {
        var length = (int)(seconds * Rate);
        samples = new float[length * 2];
        Parallel.For(0, 2, side =>
        {
            var at = channel(side);
            for (var i = 0; i < length; i++) samples[i * 2 + side] = at((float)i / Rate);
        });
    }

    /// <summary>Lets the last seconds fade into the first ones, so that the sound can repeat without a seam.</summary>
    public Sound Looped(float seconds)
    {
        var overlap = (int)(seconds * Rate) * 2;
        var looped = new Sound(samples[..^overlap]);
        for (var i = 0; i < overlap; i++)
        {
            var (sin, cos) = MathF.SinCos((float)i / overlap * MathF.PI / 2f);
            looped.samples[i] = samples[i] * sin + samples[samples.Length - overlap + i] * cos;
        }

        return looped;
    }

    /// <summary>Writes an Ogg Vorbis file with Debian's oggenc.</summary>
    public void Save(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        // Always the same serial number: the same sound gives the same file.
        using var encoder = Process.Start(new ProcessStartInfo("oggenc", ["--quiet", "--quality", "3", "--serial", "1", "--output", path, "-"]) { RedirectStandardInput = true })!;
        using (var input = new BinaryWriter(encoder.StandardInput.BaseStream, Encoding.ASCII))
            WriteWave(input);
        encoder.WaitForExit();
        if (encoder.ExitCode != 0) throw new IOException($"oggenc could not write {path}");
    }

    private Sound(float[] samples) => this.samples = samples;

    private void WriteWave(BinaryWriter writer)
    {
        const int channels = 2, sampleSize = 2;
        writer.Write("RIFF"u8);
        writer.Write(36 + samples.Length * sampleSize);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)channels);
        writer.Write(Rate);
        writer.Write(Rate * channels * sampleSize);
        writer.Write((short)(channels * sampleSize));
        writer.Write((short)(sampleSize * 8));
        writer.Write("data"u8);
        writer.Write(samples.Length * sampleSize);
        foreach (var sample in samples) writer.Write((short)(Math.Clamp(sample, -1f, 1f) * short.MaxValue));
    }
}
