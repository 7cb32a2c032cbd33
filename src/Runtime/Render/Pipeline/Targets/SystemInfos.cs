namespace SrpEngine;

/// <summary>GPU capabilities. Each is queried once and cached.</summary>
[OutlivesRestart]
public static class SystemInfos
{
    private static bool s_isSimulator;
    private static bool? computeShader;
    private static bool? bufferInputsVertex;
    private static bool? asyncCompute;
    private static bool? asyncReadback;
    private static bool? instancing;
    private static bool? loadStoreActions;
    private static (int X, int Y, int Z, int Total)? s_maxComputeGroupSize;

    /// <summary>Makes all questions asked from now on answer as on a machine without compute shaders.</summary>
    public static void SetIsSimulator(bool isSimulator) => s_isSimulator = isSimulator;

    public static bool GetIsSimulator() => s_isSimulator;

    public static bool IsSupportComputeShader() =>
        computeShader ??= !s_isSimulator && GraphicsCapabilities.ComputeShaders && GraphicsCapabilities.ComputeBuffers > 3;

    /// <summary>Whether vertex shaders can read buffers.</summary>
    public static bool IsSupportBufferInputsVertex() => bufferInputsVertex ??= !s_isSimulator && GraphicsCapabilities.VertexBuffers >= 4;

    public static bool IsSupportsAsyncCompute() => asyncCompute ??= !s_isSimulator && GraphicsCapabilities.AsyncCompute;

    public static bool IsSupportsAsyncGPUReadback() => asyncReadback ??= !s_isSimulator && GraphicsCapabilities.AsyncReadback;

    public static bool IsSupportsInstancing() => instancing ??= GraphicsCapabilities.Instancing;

    /// <summary>Whether the GPU benefits from load and store actions.</summary>
    public static bool IsUseLoadSoreActions() => loadStoreActions ??= !s_isSimulator && GraphicsCapabilities.LoadStoreActions;

    public static bool IsSupportsDynamicScale() => false;

    /// <summary>The largest group of compute threads along each axis, and in all.</summary>
    public static (int X, int Y, int Z, int Total) GetMaxComputeGroup() => s_maxComputeGroupSize ??= GraphicsCapabilities.MaxComputeGroup;

    public static bool IsSupportComputeGroupSize(int groupX, int groupY, int groupZ)
    {
        var (x, y, z, total) = GetMaxComputeGroup();
        return groupX <= x && groupY <= y && groupZ <= z && (long)groupX * groupY * groupZ <= total;
    }
}
