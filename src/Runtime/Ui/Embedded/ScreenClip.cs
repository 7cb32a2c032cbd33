using System.Numerics;

/// <summary>The clip rectangle of role and effect materials, in screen pixels. Zero means no clipping.</summary>
internal static class ScreenClip
{
    private const string Keyword = "ClipRect";
    private const float Tolerance = 1e-10f;

    private static readonly int ClipRectId = Shader.Id("_ClipRect");

    public static bool AreEqual(Vector4 a, Vector4 b) => Vector4.DistanceSquared(a, b) < Tolerance;

    public static void Write(Material material, Vector4 rect)
    {
        OptimizeShaderKeywordAsset.EnableKeyword(material, Keyword, isSingle: false);
        material.SetVector(ClipRectId, rect);
    }
}
