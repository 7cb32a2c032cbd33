using System.Numerics;

namespace SrpEngine;

/// <summary>The per-cascade data of cascaded shadow maps.</summary>
public sealed class CSMData
{
    public const int MaxCascades = 4;

    /// <summary>One world-to-shadow matrix for each cascade, and a last one that yields no shadow.</summary>
    public readonly Matrix4[] mainLightShadowMatrices = new Matrix4[MaxCascades + 1];
    public readonly ShadowSliceData[] slicesDatas = [new(), new(), new(), new()];

    /// <summary>Centre and radius of each cascade's bounding sphere.</summary>
    public readonly Vector4[] cascadeSplitDistances = new Vector4[MaxCascades];
}
