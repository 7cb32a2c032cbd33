using System.Numerics;

namespace SrpEngine.LOD;

/// <summary>Computes the screen size of each box, as a fraction of the viewport; it is negative outside the frustum.</summary>
internal struct ScreenSizeJob : IParallelJob
{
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
        var isVisible = CPUCullingUtility.TestPlanesAABB(planes, box.Center, box.Extents);
        if (useEvalute || !isVisible)
        {
            var height = CPUCullingUtility.CalucRelativeHeight(cameraPos, fov, box.Center, box.Extents);
            return isVisible ? height : float.BitDecrement(-height);
        }
        var size = CPUCullingUtility.CalcBoundsScreenSizePercent(box.Center, box.Extents, cameraVPMatrix);
        return MathF.Max(size.X, size.Y);
    }
}
