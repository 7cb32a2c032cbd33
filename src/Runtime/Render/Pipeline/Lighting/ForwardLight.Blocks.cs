using System.Numerics;

namespace SrpEngine;

// Light indices for draws issued outside the culling results, which have no per-object light list.
public sealed partial class ForwardLight
{
    private static readonly Vector4[] perObjectLightIndices = [new(0f, 1f, 2f, 3f), new(4f, 5f, 6f, 7f)];

    private static int additionalLightCount;

    /// <summary>Makes draws with this block use the main light and the current camera's first eight additional lights.</summary>
    public static void UpdateMaterialBlock(PropertyBlock block)
    {
        block.SetVectorArray(PerObjectProperties.LightIndices, perObjectLightIndices);
        block.SetVector(PerObjectProperties.LightData, new Vector4(0f, additionalLightCount, 1f, 0f));
    }
}
