namespace Brennik;

/// <summary>A limit that several sounds share.</summary>
public sealed class AudioGroup : DataAsset
{
    [Saved] internal EliminationMode eliminationMode;

    /// <summary>Seconds between two plays.</summary>
    [Saved] internal float interval;

    /// <summary>Sounds that may play at once; 0 is no limit.</summary>
    [Saved] internal int maxCount;

    private readonly List<AudioController> playgings = [];
    private float lastTime = float.NegativeInfinity;

    private bool IsTooEarly => Time.RealNow < lastTime + interval;

    public bool IsPlayable() => !IsTooEarly && (maxCount <= 0 || playgings.Count < maxCount);

    /// <summary>
    /// Whether one more sound may play. In a full group that does so, another one is stopped for it, however short the interval was.
    /// </summary>
    public bool CheckPlayableAndTryToEliminate() => IsPlayable() || (eliminationMode == EliminationMode.StopByLeftTime && MakeRoom());

    public void AddPlaying(AudioController controller)
    {
        lastTime = Time.RealNow;
        playgings.Add(controller);
    }

    public void StopPlaying(AudioController controller) => playgings.Remove(controller);

    /// <summary>Sounds that fade out have made room already, but no more of them are heard than the group may play.</summary>
    private bool MakeRoom()
    {
        AudioController? nearest = null, firstFading = null;
        var (active, fading) = (0, 0);
        foreach (var controller in playgings)
        {
            if (!controller.IsStopping)
            {
                active++;
                if (controller.IsPlaying && (nearest is null || controller.LeftTime < nearest.LeftTime))
                    nearest = controller;
            }
            else if (controller.IsPlaying)
            {
                fading++;
                firstFading ??= controller;
            }
        }
        if (maxCount <= 0 || active < maxCount)
            return !IsTooEarly;
        if (nearest is not null && fading >= maxCount)
            firstFading?.Cut();
        nearest?.Stop();
        return nearest is not null;
    }
}
