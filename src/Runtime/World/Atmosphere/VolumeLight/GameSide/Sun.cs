namespace SrpEngine;

/// <summary>Draws the disc of the game's sun body.</summary>
public sealed class Sun(QZSunObject? sunObject) : SrpFeatures.Sun(sunObject);
