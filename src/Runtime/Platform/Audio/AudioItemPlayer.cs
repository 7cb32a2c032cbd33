namespace Brennik;

/// <summary>Plays one clip on a source, with a delay before it and fades at both ends. Times are seconds of real time.</summary>
public sealed class AudioItemPlayer(AudioSource? source, float delay, float fadeinTime, float fadeoutTime)
{
    private const float NotRunning = -1f;
    private const float MinPitch = 0.01f;

    /// <summary>Null once the clip was stopped.</summary>
    private AudioSource? source = source;

    private float startTime = NotRunning;
    private float stopTime = NotRunning;

    /// <summary>The full volume, which fades are relative to.</summary>
    private float? volume;

    /// <summary>How far the fade-in has come, from 0 to 1.</summary>
    private float fadeIn = 1f;

    /// <summary>The length of the running fade-out.</summary>
    private float fadeOutLength;

    /// <summary>The time that the clip plays, without its delay.</summary>
    private float duration;

    public bool IsPlaying => source != null && source.IsPlaying;

    public bool IsFadeout => stopTime >= 0f;

    /// <summary>What is left of the clip, in seconds at its normal pitch.</summary>
    public float LeftTime => source != null && source.Clip != null ? source.Clip.Length - source.PlaybackPosition : 0f;

    /// <summary>The time until the clip ends.</summary>
    private float TimeToEnd => source != null ? LeftTime / MathF.Max(source.Pitch, MinPitch) : 0f;

    public void Play()
    {
        if (source == null)
            return;
        startTime = Time.RealNow;
        stopTime = NotRunning;
        volume ??= source.Volume;
        fadeIn = fadeinTime > 0f ? 0f : 1f;
        source.Volume = fadeIn * volume.Value;
        source.PlayDelayed(delay);
        duration = TimeToEnd;
    }

    /// <summary>A fade-out that runs goes on; one that interrupts the fade-in goes down from the volume of that moment.</summary>
    public void Stop() => FadeOut(fadeoutTime);

    /// <summary>Begins the fade-out in time for the end of the clip. It is shortened where it would meet the delay or the fade-in.</summary>
    public void FadeOutAtEnd()
    {
        var left = TimeToEnd;
        if (left < duration && left <= MathF.Min(fadeoutTime, MathF.Max(duration - fadeinTime, duration * 0.5f)))
            FadeOut(left);
    }

    public void Update()
    {
        if (source == null || volume is not { } full)
            return;
        if (IsFadeout)
        {
            var left = 1f - (Time.RealNow - stopTime) / fadeOutLength;
            if (left > 0f)
                source.Volume = left * fadeIn * full;
            else
                Drop();
        }
        else if (startTime >= 0f)
        {
            fadeIn = fadeinTime > 0f ? MathF.Min((Time.RealNow - startTime) / fadeinTime, 1f) : 1f;
            source.Volume = fadeIn * full;
            if (fadeIn >= 1f)
                startTime = NotRunning;
        }
    }

    private void FadeOut(float length)
    {
        if (length <= 0f)
        {
            Drop();
        }
        else if (!IsFadeout)
        {
            stopTime = Time.RealNow;
            fadeOutLength = length;
        }
    }

    private void Drop()
    {
        source.OrNull()?.Stop();
        source = null;
    }
}
