namespace Brennik;

/// <summary>Measures the download speed in half-second windows.</summary>
internal struct SpeedMeter()
{
    /// <summary>The window in seconds at the start and while no data arrives.</summary>
    private const float SampleSpeedInitInterval = 0.05f;

    /// <summary>Seconds.</summary>
    private const float SampleSpeedUpdateInterval = 0.5f;

    private float timeLeft = SampleSpeedInitInterval;
    private float accumTime;
    private long bytes;

    /// <summary>The last measurement, in bytes per second.</summary>
    public int BytesPerSecond { get; private set; }

    public void UpdateSampleSpeed(long deltaBytes)
    {
        timeLeft -= Time.UnscaledDeltaTime;
        accumTime += Time.UnscaledDeltaTime;
        bytes += deltaBytes;
        if (timeLeft > 0f)
            return;
        BytesPerSecond = accumTime > 0f ? (int)Math.Min(bytes / accumTime, int.MaxValue) : 0;
        timeLeft = BytesPerSecond != 0 ? SampleSpeedUpdateInterval : SampleSpeedInitInterval;
        accumTime = 0f;
        bytes = 0;
    }
}
