using Brennik;

namespace SrpEngine;

using FrameListener = CallbackChain<Action>.Link;

/// <summary>Measures the frame rate and frame times, and lowers the resolution while the main camera moves.</summary>
[OutlivesRestart]
public sealed class AdaptivePerformances : Singleton<AdaptivePerformances>, IExecute, IRenderModule
{
    private readonly List<IAdaptivePerformance> adaptiveList = [];
    private readonly FrameTiming[] frameTimings = new FrameTiming[2];
    private FrameListener? updateHandle;
    private float fpsTimePassed;

    /// <summary>Frames counted in the present second.</summary>
    public static int fameCount { get; private set; }

    /// <summary>Game time since the start, in seconds.</summary>
    public static float totalTimePassed { get; private set; }

    /// <summary>Frames in the last full second.</summary>
    public static int fps { get; private set; }

    /// <summary>CPU time of the last measured frame, in milliseconds.</summary>
    public static float cpuFrameTime { get; private set; }

    /// <summary>GPU time of the last measured frame, in milliseconds.</summary>
    public static float gpuFrameTime { get; private set; }

    public DynamicResoluction dynamicResoluction { get; private set; } = new();

    public void Initialize()
    {
        if (updateHandle is not null)
            return;
        dynamicResoluction = new DynamicResoluction();
        updateHandle = SRPScheduler.Instance.AddFrameListener(Update, Lifetime.Program);
        Executers.Instance.AddExecuter(this);
    }

    public void Dispose()
    {
        if (updateHandle is null)
            return;
        SRPScheduler.Instance.RemoveFrameListener(updateHandle);
        updateHandle = null;
        Executers.Instance.RemoveExectuter(this);
    }

    /// <summary>Calls the listener in every frame.</summary>
    public void Add(IAdaptivePerformance listener) => adaptiveList.Add(listener);

    public void Remove(IAdaptivePerformance listener) => adaptiveList.Remove(listener);

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep == ProcessStep.MonitorRenderBegin)
            dynamicResoluction.Execute(pipelineContext);
    }

    private void Update()
    {
        var passed = Time.DeltaTime;
        fameCount++;
        fpsTimePassed += passed;
        totalTimePassed += passed;
        if (fpsTimePassed >= 1f)
        {
            fps = (int)(fameCount / fpsTimePassed);
            fpsTimePassed = 0f;
            fameCount = 0;
        }
        if (FrameTimings.GetLatest(frameTimings) > 0)
        {
            cpuFrameTime = (float)frameTimings[0].CpuMilliseconds;
            gpuFrameTime = (float)frameTimings[0].GpuMilliseconds;
        }
        for (var i = 0; i < adaptiveList.Count; i++)
            adaptiveList[i].Update(totalTimePassed, passed, fps, cpuFrameTime, gpuFrameTime);
    }
}
