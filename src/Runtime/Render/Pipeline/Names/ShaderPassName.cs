namespace SrpEngine;

/// <summary>The shader passes that the render engine draws or finds by name.</summary>
public static class ShaderPassName
{
    public const string Forward = "Forward";
    public const string Forward_Mid = "Forward_Mid";
    public const string Forward_Low = "Forward_Low";
    public const string DepthOnly = "DepthOnly";
    public const string DepthOnly_Mid = "DepthOnly_Mid";
    public const string DepthOnly_Low = "DepthOnly_Low";
}
