using System.Numerics;

namespace SrpEngine;

// Lights for things that the pipeline draws itself, which no culling has looked at.
public sealed partial class ForwardLight
{
    private static readonly Vector4[] perObjectLightIndices = [new(0f, 1f, 2f, 3f), new(4f, 5f, 6f, 7f)];

    private static int additionalLightCount;

    /// <summary>Has whatever is drawn with the block lit by the main light and the present camera's first eight others.</summary>
    public static void UpdateMaterialBlock(PropertyBlock block)
    {
        block.SetVectorArray(PerObjectProperties.LightIndices, perObjectLightIndices);
        block.SetVector(PerObjectProperties.LightData, new Vector4(0f, additionalLightCount, 1f, 0f));
    }
}
