using System.Numerics;

namespace SrpEngine.LOD;

/// <summary>The screen sizes of fixed boxes, double-buffered: a job writes one buffer while the other is read.</summary>
internal sealed class ScreenSizes
{
    private const int BatchSize = 32;

    private readonly Bounds[] boundsArray;
    private readonly Vector4[] planesArray = new Vector4[Frustum.PlaneCount];
    private readonly float initialSize;
    private readonly float nearSize;
    private float[] current;
    private float[] next;
    private JobHandle jobHandle;
    private bool waitJobFinish;
    private int frameIndex;

    /// <param name="bounds">The boxes in world space.</param>
    /// <param name="initialSize">Their size until the first job has finished.</param>
    /// <param name="nearSize">The size of those near the camera.</param>
    public ScreenSizes(List<Bounds> bounds, float initialSize, float nearSize)
    {
        boundsArray = [.. bounds];
        (this.initialSize, this.nearSize) = (initialSize, nearSize);
        (current, next) = (new float[bounds.Count], new float[bounds.Count]);
        Array.Fill(current, initialSize);
    }

    /// <summary>The latest size of a box; negative outside the frustum.</summary>
    public float this[int index] => current[index];

    /// <summary>Starts a job or takes its result. With <paramref name="sync"/> it waits for the result and does both.</summary>
    public void Update(PipelineContext context, float minDistance, bool useEvalute, bool sync)
    {
        var wasWaiting = waitJobFinish;
        if (sync || jobHandle.IsCompleted)
            Complete();
        if (sync || !wasWaiting)
            StartCulling(context, minDistance, useEvalute);
    }

    /// <summary>Gives all boxes their initial size until the next job has finished.</summary>
    public void Reset()
    {
        Complete();
        Array.Fill(current, initialSize);
    }

    /// <summary>Waits for a pending job and takes its result.</summary>
    public void Complete()
    {
        if (!waitJobFinish)
            return;
        jobHandle.Complete();
        waitJobFinish = false;
        (current, next) = (next, current);
    }

    private void StartCulling(PipelineContext context, float minDistance, bool useEvalute)
    {
        if (++frameIndex <= context.lodSetting.cpuCullingSetting.jobDelayFrame)
            return;
        frameIndex = 0;
        Cameras.GetFrustumPlanes(context, planesArray);
        var job = new ScreenSizeJob
        {
            screenSizeList = next,
            boundsList = boundsArray,
            planes = planesArray,
            cameraVPMatrix = Cameras.GetCpuVpMatrix(context),
            cameraPos = context.camera.Transform.Position,
            fov = context.camera.FieldOfView,
            useEvalute = useEvalute,
            minDistance = minDistance,
            nearSize = nearSize,
        };
        jobHandle = Jobs.Schedule(job, boundsArray.Length, BatchSize);
        waitJobFinish = true;
    }
}
