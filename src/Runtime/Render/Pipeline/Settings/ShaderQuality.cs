namespace SrpEngine;

/// <summary>The highest shader LOD that may be used.</summary>
public enum ShaderQuality { Default = 300, Mid = 200, Low = 100 }
