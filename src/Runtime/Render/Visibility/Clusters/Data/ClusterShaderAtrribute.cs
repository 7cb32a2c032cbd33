namespace SrpEngine.Cluster;

/// <summary>The material properties that a batch stores as render state, and the suffixes of a texture's constants.</summary>
public static class ClusterShaderAtrribute
{
    public const string CullModeName = "_CullMode";
    public const string TextureTranformSuffix = "_ST";
    public const string TextureIndexSuffix = "_INDEX";

    public static readonly IReadOnlyList<string> StateNames = [CullModeName, "_SrcBlend", "_DstBlend", "_ZWrite", "_ZTest"];

    public static bool IsStateName(string name) => StateNames.Contains(name);
}
