namespace Brennik;

/// <summary>Plays one clip on a source, with a delay before it and fades at both ends. Times are seconds of real time.</summary>
public sealed class AudioItemPlayer(AudioSource? source, float delay, float fadeinTime, float fadeoutTime)
{
    private const float NotRunning = -1f;

    /// <summary>Null once the clip was stopped.</summary>
    private AudioSource? source = source;

    private float startTime = NotRunning;
    private float stopTime = NotRunning;

    /// <summary>The full volume, which fades are relative to.</summary>
    private float volume;

    public bool IsPlaying => source != null && source.IsPlaying;

    public bool IsFadeout => stopTime >= 0f;

    public float FadeoutTime => fadeoutTime;

    /// <summary>Seconds to the end of the clip.</summary>
    public float LeftTime => source != null && source.Clip != null ? source.Clip.Length - source.PlaybackPosition : 0f;

    public void Play()
    {
        if (source == null)
            return;
        startTime = Time.RealNow;
        stopTime = NotRunning;
        volume = source.Volume;
        if (fadeinTime > 0f)
            source.Volume = 0f;
        source.PlayDelayed(delay);
    }

    /// <summary>A fade-out that runs goes on.</summary>
    public void Stop()
    {
        if (fadeoutTime <= 0f)
            Drop();
        else if (!IsFadeout)
            stopTime = Time.RealNow;
    }

    public void Update()
    {
        if (source == null)
            return;
        if (IsFadeout)
        {
            var left = fadeoutTime - (Time.RealNow - stopTime);
            if (left <= 0f)
            {
                Drop();
                return;
            }
            source.Volume = left / fadeoutTime * volume;
        }
        if (startTime >= 0f)
        {
            var left = fadeinTime - (Time.RealNow - startTime);
            source.Volume = left > 0f ? (1f - left / fadeinTime) * volume : volume;
            if (left <= 0f)
                startTime = NotRunning;
        }
    }

    private void Drop()
    {
        if (source != null)
            source.Stop();
        source = null;
    }
}
