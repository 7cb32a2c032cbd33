using System.Globalization;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>The computer's default sound device, which pulls the mix on its own thread.</summary>
internal sealed unsafe class AudioDevice : IDisposable
{
    /// <summary>How far the device runs ahead. With SDL's own 1024 the sound breaks up while a software renderer uses every core.</summary>
    private const int DeviceFrames = 2048;

    /// <summary>The device takes so much at a time.</summary>
    public const float BlockSeconds = (float)DeviceFrames / AudioClip.SampleRate;

    private readonly AudioMixer mixer;
    private readonly float[] block = GC.AllocateArray<float>(AudioMixer.BlockFrames * 2, pinned: true);

    private SDL_AudioStream* stream;
    private GCHandle self;

    private AudioDevice(AudioMixer mixer) => this.mixer = mixer;

    /// <summary>Null if there is no device that plays.</summary>
    public static AudioDevice? Open(AudioMixer mixer, out string? problem)
    {
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, DeviceFrames.ToString(CultureInfo.InvariantCulture));
        // ALSA plays through the server, too.
        if (PulseServer.MayLackOutput())
            SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "alsa");
        var device = new AudioDevice(mixer);
        device.self = GCHandle.Alloc(device);
        var spec = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = AudioClip.SampleRate };
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            device.stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &spec, &Fill, GCHandle.ToIntPtr(device.self));
        var isPlaying = device.stream is not null && SDL_ResumeAudioStreamDevice(device.stream);
        problem = isPlaying ? null : SDL_GetError();
        if (isPlaying)
            return device;
        device.Dispose();
        return null;
    }

    public void Dispose()
    {
        // Waits for a running callback, which still needs the handle.
        SDL_DestroyAudioStream(stream);
        stream = null;
        self.Free();
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(nint handle, SDL_AudioStream* stream, int additionalBytes, int totalBytes)
    {
        var device = (AudioDevice)GCHandle.FromIntPtr(handle).Target!;
        fixed (float* samples = device.block)
        {
            for (var left = additionalBytes; left > 0; left -= device.block.Length * sizeof(float))
            {
                device.mixer.Mix(device.block);
                if (!SDL_PutAudioStreamData(stream, (nint)samples, device.block.Length * sizeof(float)))
                    return;
            }
        }
    }
}
