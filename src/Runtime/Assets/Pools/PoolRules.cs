namespace Brennik;

/// <summary>The configuration of one asset pool.</summary>
/// <param name="Kind">What the pool's assets are called in messages.</param>
/// <param name="LoadedType">The type that the bundles are asked for.</param>
internal sealed record PoolRules(string Kind, Type LoadedType)
{
    /// <summary>The log module of the warning about a duplicate load.</summary>
    public string CacheName { get; init; } = Kind + "Cache";

    /// <summary>The tag of the error about a negative reference count, if it isn't <see cref="CacheName"/>.</summary>
    public string? CountErrorTag { get; init; }

    /// <summary>The asset's name in the warning about a duplicate load.</summary>
    public string DisplayName { get; init; } = Kind.ToLowerInvariant();

    /// <summary>The format of the error about an asset of another type; {0} is its asset ID.</summary>
    public string WrongTypeError { get; init; } = $"The asset {{0}} is not a {Kind}.";

    /// <summary>The accepted extensions; a name without one gets the first. If empty, names stay as they are.</summary>
    public string[] Extensions { get; init; } = [];

    /// <summary>How many requests for bundles on disk load concurrently while the queue is short; 0 means no limit.</summary>
    public int MaxLoadingCount { get; init; }

    /// <summary>Seconds that an asset stays loaded without users.</summary>
    public float ReleaseAfterFree { get; init; } = 30f;

    /// <summary>New assets take over a delay that was set for the pool, not only those that were loaded at that time.</summary>
    public bool StartsFromPoolDelay { get; init; }

    /// <summary>Release delays are measured in unscaled time.</summary>
    public bool UsesRealTime { get; init; }

    /// <summary>Unscaled seconds between two sweeps for unused assets; 0 sweeps every frame.</summary>
    public float SweepInterval { get; init; }

    public int MaxUnloadsPerSweep { get; init; } = int.MaxValue;

    /// <summary>Whether assets are large enough to be unloaded individually while their bundle is still in use.</summary>
    public bool UnloadsObject { get; init; }
}
