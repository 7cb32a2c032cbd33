namespace Brennik;

/// <summary>Per-prefab settings for how long the prefab and its idle instances stay pooled.</summary>
public sealed class PoolStrategy : Behaviour
{
    /// <summary>Seconds that the prefab stays loaded without users.</summary>
    [Saved("prefabReleaseAfterFree")] public float PrefabReleaseAfterFree { get; private set; } = 30f;

    /// <summary>Seconds that an idle instance is kept.</summary>
    [Saved("instanceReleaseAfterFree")] public float InstanceReleaseAfterFree { get; private set; } = 60f;

    /// <summary>How many idle instances are kept.</summary>
    [Saved("instancePoolCount")] public int InstancePoolCount { get; private set; } = 5;
}
