namespace SrpEngine.Terrain;

/// <summary>A marker that scenes put on their water; it has no effect.</summary>
public sealed class UnderWaterSetting : Behaviour;
