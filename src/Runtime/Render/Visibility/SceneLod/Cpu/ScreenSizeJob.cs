using System.Numerics;

namespace SrpEngine.LOD;

/// <summary>Computes the screen size of each box, as a fraction of the viewport; it is negative outside the frustum.</summary>
/// <param name="planes">The frustum; the job reads them while it runs.</param>
/// <param name="minDistance">Boxes within this distance get the near size, even outside the frustum.</param>
internal readonly struct ScreenSizeJob(PipelineContext context, Vector4[] planes, float minDistance, float nearSize, bool useEvalute) : IParallelJob
{
    private readonly Matrix4 cameraVPMatrix = Cameras.GetCpuVpMatrix(context);
    private readonly Vector3 cameraPos = context.camera.ViewPosition;
    private readonly float fov = context.camera.FieldOfView;

    public Bounds[] boundsList { get; init; } = [];

    public float[] screenSizeList { get; init; } = [];

    public void Execute(int index) => screenSizeList[index] = SizeOf(boundsList[index]);

    public float SizeOf(in Bounds box)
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
