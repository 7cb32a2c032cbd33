namespace Engine;

/// <summary>A sound placed on an <see cref="AudioTrack"/>.</summary>
[Saved]
public sealed class AudioTrackClip : TimelineClip
{
    public AudioClip? Clip;

    /// <summary>The seconds of the sound that are skipped at its start.</summary>
    public float Offset;

    public float Volume = 1f;

    /// <summary>Repeats the sound if the duration is longer.</summary>
    public bool Loop;

    private protected override double NaturalDuration => Clip != null ? Math.Max(Clip.Length - Offset, 0f) : 0.0;
}
