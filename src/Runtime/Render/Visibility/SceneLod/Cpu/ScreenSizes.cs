using System.Numerics;

namespace SrpEngine.LOD;

/// <summary>The screen sizes of a scene's models, double-buffered: a job writes one buffer while the other is read.</summary>
internal sealed class ScreenSizes
{
    private const int BatchSize = 32;

    /// <summary>The size near the camera, and everywhere until the first job has finished.</summary>
    private const float FullSize = 1f;

    private readonly Bounds[] boundsArray;
    private readonly Vector4[] planesArray = new Vector4[Frustum.PlaneCount];
    private float[] current;
    private float[] next;
    private JobHandle jobHandle;
    private bool waitJobFinish;
    private int frameIndex;

    /// <param name="bounds">The boxes in world space.</param>
    public ScreenSizes(List<Bounds> bounds)
    {
        boundsArray = [.. bounds];
        (current, next) = (new float[bounds.Count], new float[bounds.Count]);
        Array.Fill(current, FullSize);
    }

    /// <summary>The latest size of a box; negative outside the frustum.</summary>
    public float this[int index] => current[index];

    /// <summary>Starts a job or takes its result. If the settings ask for synchronous culling, it waits for the result and does both.</summary>
    public void Update(PipelineContext context, bool useEvalute)
    {
        // Settings files of existing games choose whether to wait, and how many frames lie between two jobs.
        var setting = context.lodSetting.cpuCullingSetting;
        var wasWaiting = waitJobFinish;
        if (setting.sync || jobHandle.IsCompleted)
            Complete();
        if ((!setting.sync && wasWaiting) || ++frameIndex <= setting.jobDelayFrame)
            return;
        frameIndex = 0;
        Start(context, useEvalute);
    }

    /// <summary>Computes all sizes at once, for a view that has little in common with the last one.</summary>
    public void Refresh(PipelineContext context, bool useEvalute)
    {
        Complete();
        Start(context, useEvalute);
        Complete();
    }

    /// <summary>Replaces a box and computes its size.</summary>
    public void Move(PipelineContext context, int index, in Bounds bounds, bool useEvalute)
    {
        Complete();
        boundsArray[index] = bounds;
        current[index] = CreateJob(context, useEvalute).SizeOf(bounds);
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

    private void Start(PipelineContext context, bool useEvalute)
    {
        jobHandle = Jobs.Schedule(CreateJob(context, useEvalute), boundsArray.Length, BatchSize);
        waitJobFinish = true;
    }

    private ScreenSizeJob CreateJob(PipelineContext context, bool useEvalute)
    {
        Cameras.GetFrustumPlanes(context, planesArray);
        return new ScreenSizeJob(context, planesArray, context.lodSetting.cpuCullingSetting.minDistance, FullSize, useEvalute)
        {
            boundsList = boundsArray,
            screenSizeList = next,
        };
    }
}
