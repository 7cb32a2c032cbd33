namespace SRPWeatherSystem;

/// <summary>The number of lightmaps in a day/night atlas.</summary>
public enum LightmapCount { _One = 0, _Two = 1, _Four = 2 }
