namespace Engine;

/// <summary>An animation clip placed on an <see cref="AnimationTrack"/>.</summary>
[Saved]
public sealed class AnimationTrackClip : TimelineClip
{
    public AnimationClip? Clip;

    /// <summary>The seconds of the clip that are skipped at its start.</summary>
    public float Offset;

    public float Speed = 1f;

    /// <summary>Repeats the clip if the duration is longer; otherwise its last pose holds.</summary>
    public bool Loop;

    private protected override double NaturalDuration => Clip != null && Speed > 0f ? Math.Max(Clip.Length - Offset, 0f) / Speed : 0.0;
}
