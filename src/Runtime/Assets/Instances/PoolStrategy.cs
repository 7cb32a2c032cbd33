namespace Brennik;

/// <summary>Per-prefab settings for how long the prefab and its idle instances stay pooled.</summary>
public sealed class PoolStrategy : Behaviour
{
    [Saved] private float prefabReleaseAfterFree = 30f;
    [Saved] private float instanceReleaseAfterFree = 60f;
    [Saved] private int instancePoolCount = 5;

    /// <summary>Seconds that the prefab stays loaded without users.</summary>
    public float PrefabReleaseAfterFree => prefabReleaseAfterFree;

    /// <summary>Seconds that an idle instance is kept.</summary>
    public float InstanceReleaseAfterFree => instanceReleaseAfterFree;

    /// <summary>How many idle instances are kept.</summary>
    public int InstancePoolCount => instancePoolCount;
}
