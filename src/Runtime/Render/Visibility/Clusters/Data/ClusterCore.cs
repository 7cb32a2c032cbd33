namespace SrpEngine.Cluster;

/// <summary>The constants and names that the cluster renderer shares with its baker.</summary>
public static class ClusterCore
{
    public const int ClusterQuadCount = 32;
    public const int ClusterTriangleCount = ClusterQuadCount * 2;
    public const int ClusterIndicesCount = ClusterTriangleCount * 3;

    /// <summary>The size of a packed vertex; cluster.glsl has the layout.</summary>
    public const int WordsPerVertex = 7;

    /// <summary>The triangle kernels run a work group for each cluster, and GPUs guarantee no more than this.</summary>
    public const int MaxClusterCount = 65535;

    /// <summary>The cone value of clusters whose triangles are drawn from both sides.</summary>
    public const float TwoSidedCone = 2f;

    public const int AlphaTestQueue = 2450;
    public const string ShanderNameSuffix = "_Cluster";
    public const string PassNameForward = "Forward";
    public const string PassNameDepthOnly = "DepthOnly";
    public const string PassNameBaseOnly = "BaseOnly";

    private static readonly string[] DefaultTextureNames = ["black", "gray", "bump", "red", "white"];

    /// <summary>The form of a shader that draws clusters, or null if it has none.</summary>
    public static Shader? GetClusterShader(Shader orignalShader) => Shader.Find(orignalShader.Name + ShanderNameSuffix);

    public static Texture2D GetDefaultTexture(string name) => name switch
    {
        "black" => Texture2D.Black,
        "gray" => Texture2D.Gray,
        "bump" => Texture2D.FlatNormal,
        "red" => Texture2D.Red,
        _ => Texture2D.White,
    };

    /// <returns>An empty string for any other texture.</returns>
    public static string GetDefualtTextureName(Texture? texture) => DefaultTextureNames.FirstOrDefault(name => GetDefaultTexture(name) == texture, "");
}
