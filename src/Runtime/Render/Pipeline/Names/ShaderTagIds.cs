namespace SrpEngine;

/// <summary>The numbers of the passes that draws are chosen by.</summary>
public static class ShaderTagIds
{
    public static readonly int DefaultUnlit = PassTag.Id("DefaultUnlit");
    public static readonly int DepthOnly = PassTag.Id(ShaderPassName.DepthOnly);
    public static readonly int DepthOnly_Mid = PassTag.Id(ShaderPassName.DepthOnly_Mid);
    public static readonly int BaseOnly = PassTag.Id("BaseOnly");
    public static readonly int Forward = PassTag.Id(ShaderPassName.Forward);
    public static readonly int Forward_Mid = PassTag.Id(ShaderPassName.Forward_Mid);
}
