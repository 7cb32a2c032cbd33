namespace Brennik;

/// <summary>How one pool of assets differs from the others.</summary>
/// <param name="Kind">What the pool's assets are called in messages.</param>
/// <param name="LoadedType">The type that the bundles are asked for.</param>
internal sealed record PoolRules(string Kind, Type LoadedType)
{
    public string CacheName { get; init; } = Kind + "Cache";

    /// <summary>What an asset is called when it was loaded twice.</summary>
    public string LoadedWord { get; init; } = Kind.ToLowerInvariant();

    /// <summary>The format of the error about an asset of another type; {0} is its identity.</summary>
    public string WrongTypeError { get; init; } = $"The asset {{0}} is not a {Kind}.";

    /// <summary>How asset names may end; one that doesn't gets the first. None leaves names as they are.</summary>
    public string[] Extensions { get; init; } = [];

    /// <summary>How many requests for bundles on this device are served at once while few wait; 0 serves all.</summary>
    public int MaxLoadingCount { get; init; }

    /// <summary>Seconds that an asset stays loaded without users.</summary>
    public float ReleaseAfterFree { get; init; } = 30f;

    /// <summary>New assets take over a delay that was set for the pool, not only those that were loaded at that time.</summary>
    public bool StartsFromPoolDelay { get; init; }

    /// <summary>Delays go on while game time stands still.</summary>
    public bool UsesRealTime { get; init; }

    /// <summary>Real seconds between two looks for unused assets; 0 looks in every frame.</summary>
    public float SweepInterval { get; init; }

    public int MostUnloadsPerSweep { get; init; } = int.MaxValue;

    /// <summary>Assets are large enough to be ended by themselves while their bundle is still in use.</summary>
    public bool UnloadsObject { get; init; }
}
