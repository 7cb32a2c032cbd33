namespace Brennik;

/// <summary>Lets a template say how long it and its copies are kept for the next use.</summary>
public sealed class PoolStrategy : Behaviour
{
    [Saved] private float prefabReleaseAfterFree = 30f;
    [Saved] private float instanceReleaseAfterFree = 60f;
    [Saved] private int instancePoolCount = 5;

    /// <summary>Seconds that the template stays loaded without users.</summary>
    public float PrefabReleaseAfterFree => prefabReleaseAfterFree;

    /// <summary>Seconds that a copy waits for its next use.</summary>
    public float InstanceReleaseAfterFree => instanceReleaseAfterFree;

    /// <summary>How many copies may wait.</summary>
    public int InstancePoolCount => instancePoolCount;
}
