namespace Brennik;

/// <summary>One clip of a sound, and how each play of it varies. Times are seconds.</summary>
[Saved]
public struct AudioSubItem()
{
    public AudioClip? audioClip;

    /// <summary>Overrides the item's mixer group.</summary>
    public AudioMixerGroup? outputAudioMixerGroup;

    /// <summary>The clip's relative probability in a random pick.</summary>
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
