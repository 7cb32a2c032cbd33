namespace SrpEngine;

/// <summary>Receives the frame rate and frame times every frame.</summary>
public interface IAdaptivePerformance
{
    /// <param name="nowtTime">Game time, in seconds.</param>
    /// <param name="deltaTime">Length of the frame, in seconds.</param>
    /// <param name="fps">Frames in the last second.</param>
    /// <param name="cpuFrameTime">CPU time of the last measured frame, in milliseconds.</param>
    /// <param name="gpuFrameTime">GPU time of the last measured frame, in milliseconds.</param>
    void Update(float nowtTime, float deltaTime, int fps, float cpuFrameTime, float gpuFrameTime);
}
