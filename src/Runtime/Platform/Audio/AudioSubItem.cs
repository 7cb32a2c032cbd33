namespace Brennik;

/// <summary>One clip of a sound, and how each play of it varies. Times are seconds.</summary>
[Saved]
public struct AudioSubItem()
{
    public AudioClip? audioClip;

    /// <summary>Instead of that of the whole sound.</summary>
    public AudioMixerGroup? outputAudioMixerGroup;

    /// <summary>How often the clip is drawn, compared with the others.</summary>
    public float weight;

    public float volume = 1f;
    public float randomVolume;
    public float pitch = 1f;
    public float randomPitch;
    public float delay;
    public float randomDelay;
    public float startAt;
    public float randomStartAt;
    public float fadeInTime;
    public float fadeOutTime;
}
