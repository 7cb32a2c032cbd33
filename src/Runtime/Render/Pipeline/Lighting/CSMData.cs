using System.Numerics;

namespace SrpEngine;

/// <summary>The parts into which the view's depth is cut for shadows.</summary>
public sealed class CSMData
{
    public const int MostCascades = 4;

    /// <summary>One for each part, and one that lights everything.</summary>
    public readonly Matrix4[] mainLightShadowMatrices = new Matrix4[MostCascades + 1];
    public readonly ShadowSliceData[] slicesDatas = [new(), new(), new(), new()];

    /// <summary>Centre and radius of the sphere round each part.</summary>
    public readonly Vector4[] cascadeSplitDistances = new Vector4[MostCascades];
}
