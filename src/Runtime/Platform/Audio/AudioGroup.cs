namespace Brennik;

/// <summary>A limit that several sounds share.</summary>
public sealed class AudioGroup : DataAsset
{
    [Saved] internal EliminationMode eliminationMode;

    /// <summary>Seconds between two plays.</summary>
    [Saved] internal float interval;

    /// <summary>Sounds that may play at once; 0 is no limit.</summary>
    [Saved] internal int maxCount;

    private readonly List<IAudioController> playgings = [];
    private float lastTime = float.NegativeInfinity;
    private int playingCount;

    public bool IsPlayable() => Time.RealNow >= lastTime + interval && (maxCount <= 0 || playingCount < maxCount);

    /// <summary>Whether one more sound may play; if need be, and if the group does that, another one is stopped for it.</summary>
    public bool CheckPlayableAndTryToEliminate()
    {
        if (IsPlayable())
            return true;
        IAudioController? nearest = null;
        foreach (var controller in playgings)
        {
            if (controller.IsPlaying && controller.LeftTime >= 0f && (nearest is null || controller.LeftTime < nearest.LeftTime))
                nearest = controller;
        }
        nearest?.Stop();
        return nearest is not null;
    }

    public void AddPlaying(IAudioController controller)
    {
        playingCount++;
        lastTime = Time.RealNow;
        if (eliminationMode != EliminationMode.SkipCurrent)
            playgings.Add(controller);
    }

    public void StopPlaying(IAudioController controller)
    {
        playingCount--;
        playgings.Remove(controller);
    }
}
