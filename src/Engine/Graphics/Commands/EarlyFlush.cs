namespace Engine;

/// <summary>
/// Flushes draws in small portions on the software rasteriser. It transforms vertices on the calling thread, and its worker threads
/// stay idle until a flush, so without this the two halves of a frame's work would hardly overlap.
/// </summary>
internal static class EarlyFlush
{
    /// <summary>The best of the sizes tried in the sample game: smaller portions spread badly over the worker threads.</summary>
    private const int IndicesPerFlush = 3 * 15_000;

    private static long pendingIndices;

    /// <summary>The size of an indirect draw isn't known here, but such draws are large as a rule.</summary>
    public static void AfterIndirectDraw() => AfterDraw(IndicesPerFlush);

    public static void AfterDraw(long indexCount)
    {
        pendingIndices += indexCount;
        if (pendingIndices < IndicesPerFlush)
            return;
        pendingIndices = 0;
        if (GraphicsDevice.IsLlvmpipe)
            GraphicsDevice.Gl.Flush();
    }
}
