namespace SrpEngine;

/// <summary>Hears in every frame how fast the game runs.</summary>
public interface IAdaptivePerformance
{
    /// <param name="nowtTime">Game time, in seconds.</param>
    /// <param name="deltaTime">Length of the frame, in seconds.</param>
    /// <param name="fps">Frames in the last second.</param>
    /// <param name="cpuFrameTime">What the last measured frame took the processor, in milliseconds.</param>
    /// <param name="gpuFrameTime">What it took the graphics device, in milliseconds.</param>
    void Update(float nowtTime, float deltaTime, int fps, float cpuFrameTime, float gpuFrameTime);
}
