using Brennik;

/// <summary>Re-evaluates the distance culling of all <see cref="CameraCullObj"/> a few times a second.</summary>
public sealed class CameraCullObjMgr : Singleton<CameraCullObjMgr>
{
    private const float CheckIntervalSeconds = 0.2f;

    private readonly HashSet<CameraCullObj> cullObjs = [];

    /// <summary>The game time of the last check.</summary>
    private float nextCheckCullTime;

    [OutlivesRestart] public bool IsCullEnable { get; private set; } = true;

    /// <summary>The follow camera calls this every frame.</summary>
    public void UpdateCull()
    {
        if (Time.Now - nextCheckCullTime < CheckIntervalSeconds)
            return;
        nextCheckCullTime = Time.Now;
        RefreshAll();
    }

    public void SetCullEnable(bool enable, bool immediately)
    {
        IsCullEnable = enable;
        if (!enable && immediately)
            RefreshAll();
    }

    public void AddCullObj(CameraCullObj cullObj) => cullObjs.Add(cullObj);

    public void RemoveCullObj(CameraCullObj cullObj) => cullObjs.Remove(cullObj);

    private void RefreshAll()
    {
        // Showing an object creates the culled objects below it, which register themselves.
        var snapshot = ListPool<CameraCullObj>.Get();
        snapshot.AddRange(cullObjs);
        foreach (var cullObj in snapshot)
            cullObj.OrNull()?.RefreshCullStatus();
        ListPool<CameraCullObj>.Release(snapshot);
    }
}
