namespace SrpEngine.LOD;

/// <summary>Limits of scene LOD.</summary>
public static class LODCore
{
    /// <summary>The number of levels that the GPU culler tells apart, the original mesh included.</summary>
    public const int MaxLodLevel = 4;
}
