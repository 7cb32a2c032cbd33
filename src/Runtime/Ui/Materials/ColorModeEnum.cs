namespace Brennik;

/// <summary>How the effect shader mixes an overlay, highlight or shadow colour into a graphic.</summary>
public enum ColorModeEnum { Blend = 0, Additive = 1, Screen = 2 }
