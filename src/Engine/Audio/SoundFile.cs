using System.Buffers.Binary;
using System.Runtime.InteropServices;
using NVorbis;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>Turns sound files into 16-bit samples at the rate of the mix, mono or stereo.</summary>
internal static unsafe class SoundFile
{
    private const int MinSampleRate = 1000;

    public static short[] Decode(ReadOnlySpan<byte> file, out int channels) =>
        file.StartsWith("OggS"u8) ? DecodeOgg(file, out channels) :
        file.StartsWith("RIFF"u8) ? DecodeWav(file, out channels) :
        throw new InvalidDataException("it is neither Ogg Vorbis nor WAV");

    /// <summary>Throws if a file can't be decoded. Of an Ogg file only the beginning is, since decoding a whole one takes long.</summary>
    public static void Check(ReadOnlySpan<byte> file)
    {
        // The last page tells how long the sound is. One that is too long by that is decoded as far as the limit, to be sure.
        const int positionInPage = 6;
        var lastPage = file[Math.Max(file.LastIndexOf("OggS"u8), 0)..];
        if (file.StartsWith("OggS"u8) && lastPage.Length >= positionInPage + sizeof(long)
            && BinaryPrimitives.ReadInt64LittleEndian(lastPage[positionInPage..]) is >= 0 and < int.MaxValue and var frames && UnpackLimit.Allows(frames * 2 * sizeof(float)))
            DecodeOgg(file, out _, maxBlocks: 1);
        else
            Decode(file, out _);
    }

    /// <exception cref="InvalidDataException">The file claims more than it can hold.</exception>
    public static void CheckHeaders(byte[] ogg) => VorbisHeaders.Check(new OggPackets(ogg));

    /// <summary>Converts samples, which are numbers of type <typeparamref name="T"/> afterwards.</summary>
    public static T[] Convert<T>(SDL_AudioSpec from, ReadOnlySpan<byte> samples, SDL_AudioSpec to)
        where T : unmanaged
    {
        byte* converted = null;
        int length;
        fixed (byte* source = samples)
        {
            if (!SDL_ConvertAudioSamples(&from, source, samples.Length, &to, &converted, &length))
                throw new InvalidDataException(SDL_GetError());
        }
        try
        {
            return new ReadOnlySpan<T>(converted, length / sizeof(T)).ToArray();
        }
        finally
        {
            SDL_free(converted);
        }
    }

    private static short[] DecodeOgg(ReadOnlySpan<byte> file, out int channels, int maxBlocks = int.MaxValue)
    {
        var bytes = file.ToArray();
        CheckHeaders(bytes);
        var packets = new OggPackets(bytes);
        using var reader = new StreamDecoder(packets);
        // The library decodes more of them to noise.
        if (reader.Channels > 2)
            throw new InvalidDataException("it has more than two channels");
        var samples = new List<float>();
        var block = new float[4096 * reader.Channels];
        for (int count; maxBlocks-- > 0 && (count = reader.Read(block, 0, block.Length)) > 0;)
        {
            UnpackLimit.Check(((long)samples.Count + count) * sizeof(float));
            samples.AddRange(block.AsSpan(0, count));
        }
        // The last packet is padded to a whole block.
        if (packets.FrameCount is > 0 and var frames && frames < samples.Count / reader.Channels)
            CollectionsMarshal.SetCount(samples, (int)frames * reader.Channels);
        var spec = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = reader.Channels, freq = reader.SampleRate };
        return Convert(spec, MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(samples)), out channels);
    }

    private static short[] DecodeWav(ReadOnlySpan<byte> file, out int channels)
    {
        SDL_AudioSpec spec;
        byte* samples = null;
        uint length;
        fixed (byte* bytes = file)
        {
            var stream = SDL_IOFromConstMem((nint)bytes, (nuint)file.Length);
            if (!SDL_LoadWAV_IO(stream, true, &spec, &samples, &length))
                throw new InvalidDataException(SDL_GetError());
        }
        try
        {
            return Convert(spec, new ReadOnlySpan<byte>(samples, checked((int)length)), out channels);
        }
        finally
        {
            SDL_free(samples);
        }
    }

    private static short[] Convert(SDL_AudioSpec spec, ReadOnlySpan<byte> samples, out int channels)
    {
        if (samples.IsEmpty)
            throw new InvalidDataException("it holds no sound");
        // Resampling multiplies the size by the ratio of the rates.
        if (spec.freq < MinSampleRate || spec.channels < 1)
            throw new InvalidDataException($"{spec.channels} channels at {spec.freq} Hz are not a valid format");
        channels = Math.Min(spec.channels, 2);
        var frames = samples.Length / (spec.channels * (long)SDL_AUDIO_BYTESIZE(spec.format));
        UnpackLimit.Check(frames * AudioClip.SampleRate / spec.freq * channels * sizeof(short));
        if (spec.freq == AudioClip.SampleRate)
            return Convert<short>(spec, samples, spec with { format = SDL_AUDIO_S16, channels = channels });
        var numbers = Convert<float>(spec, samples, spec with { format = SDL_AUDIO_F32, channels = channels });
        return Resampler.Convert(numbers, channels, spec.freq);
    }
}
