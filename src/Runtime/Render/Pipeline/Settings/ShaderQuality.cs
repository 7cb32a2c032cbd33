namespace SrpEngine;

/// <summary>The highest technique number that shaders may use.</summary>
public enum ShaderQuality { Default = 300, Mid = 200, Low = 100 }
