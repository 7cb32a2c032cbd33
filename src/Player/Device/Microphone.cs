/*
 * Records mono 16-bit sound between Start and Stop and writes it as a WAV file into the recordings
 * folder. SDL gathers the samples in a stream while the recording runs; Stop fetches them, closes
 * the device and returns the file's path, whereas Close alone drops them. The static fields hold
 * the one recording that can run at a time.
 */
using SDL;
using static SDL.SDL3;

namespace Player.Device;

/// <summary>Records speech from the default microphone into WAV files; without a microphone they are silent.</summary>
internal static unsafe class Microphone
{
    private const int SampleRate = 16_000;

    // Milliseconds.
    private const long ShortestRecording = 100;
    private const long LongestRecording = 60_000;

    /// <summary>
    /// Null while nothing is recorded, and also during a recording for which no device could be
    /// opened.
    /// </summary>
    private static SDL_AudioStream* stream;
    private static long start;

    public static bool IsRecording { get; private set; }

    public static string Folder => Directory.CreateDirectory(DeviceSettings.FullPath("recordings")).FullName;

    /// <returns>False if it records already.</returns>
    public static bool Start()
    {
        if (IsRecording)
            return false;
        // Set before the device is tried, so a recording without a microphone still counts and
        // Stop yields a file for it.
        IsRecording = true;
        start = Environment.TickCount64;
        var spec = new SDL_AudioSpec { format = SDL_AUDIO_S16, channels = 1, freq = SampleRate };
        // With no callback given, the samples wait in the stream until Stop takes them. SDL opens
        // such a device paused, hence the resuming below.
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_RECORDING, &spec, null, 0);
        if (stream is null || !SDL_ResumeAudioStreamDevice(stream))
            Log.Info($"[Device]There is no microphone ({SDL_GetError()}): the recording is silent.");
        return true;
    }

    /// <returns>The recording's path; null if nothing was being recorded.</returns>
    public static string? Stop()
    {
        if (!IsRecording)
            return null;
        // The length follows the clock, not the samples received: 2 seconds give 2000 * 16000 /
        // 1000 * 2 = 64000 bytes. The array starts as zeros, which are silence, so whatever the
        // stream doesn't fill stays silent. Past a minute, only the first minute is kept.
        var samples = new byte[Math.Clamp(Environment.TickCount64 - start, ShortestRecording, LongestRecording) * SampleRate / 1000 * sizeof(short)];
        if (stream is not null)
        {
            fixed (byte* target = samples)
                SDL_GetAudioStreamData(stream, (nint)target, samples.Length);
        }
        // The samples are copied by now. Closing before the file is written frees the microphone
        // even if writing fails.
        Close();
        var path = Path.Combine(Folder, $"{DateTime.Now:yyyyMMdd-HHmmss-fff}.wav");
        using var file = new BinaryWriter(File.Create(path));
        WriteWav(file, samples);
        return path;
    }

    /// <summary>Ends a recording without keeping it.</summary>
    public static void Close()
    {
        if (!IsRecording)
            return;
        IsRecording = false;
        SDL_DestroyAudioStream(stream);
        stream = null;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    private static void WriteWav(BinaryWriter file, byte[] samples)
    {
        // The bytes between the RIFF length field and the samples: 4 for "WAVE", 24 for the format
        // chunk and 8 for the data chunk's head.
        const int headerLength = 36;
        file.Write("RIFF"u8);
        file.Write(headerLength + samples.Length);
        file.Write("WAVEfmt "u8);
        file.Write(16);
        file.Write((short)1);
        file.Write((short)1);
        file.Write(SampleRate);
        file.Write(SampleRate * sizeof(short));
        file.Write((short)sizeof(short));
        file.Write((short)(8 * sizeof(short)));
        file.Write("data"u8);
        file.Write(samples.Length);
        file.Write(samples);
    }
}
