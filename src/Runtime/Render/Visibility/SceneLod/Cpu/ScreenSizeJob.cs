using System.Numerics;

namespace SrpEngine.LOD;

/// <summary>Computes the screen size of each box, as a fraction of the viewport.</summary>
internal struct ScreenSizeJob : IParallelJob
{
    public const float OutsideFrustum = -1f;

    public float[] screenSizeList;
    public Bounds[] boundsList;
    public Vector4[] planes;
    public Matrix4 cameraVPMatrix;
    public Vector3 cameraPos;
    public float fov;
    public bool useEvalute;

    /// <summary>Boxes within this distance get <see cref="nearSize"/>, even outside the frustum.</summary>
    public float minDistance;
    public float nearSize;

    public readonly void Execute(int index) => screenSizeList[index] = SizeOf(boundsList[index]);

    private readonly float SizeOf(in Bounds box)
    {
        if (Vector3.DistanceSquared(cameraPos, box.Center) <= minDistance * minDistance)
            return nearSize;
        if (!CPUCullingUtility.TestPlanesAABB(planes, box.Center, box.Extents))
            return OutsideFrustum;
        if (useEvalute)
            return CPUCullingUtility.CalucRelativeHeight(cameraPos, fov, box.Center, box.Extents);
        var size = CPUCullingUtility.CalcBoundsScreenSizePercent(box.Center, box.Extents, cameraVPMatrix);
        return MathF.Max(size.X, size.Y);
    }
}
