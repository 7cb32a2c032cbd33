namespace SRPWeatherSystem;

/// <summary>What a series of flashes does: glow in the clouds, light the ground too, or end in a bolt as well.</summary>
public enum StrikeType { Glow = 0, Light = 1, Bolt = 2 }
