namespace Engine;

/// <summary>
/// Flushes draws in small portions on the software rasteriser. It transforms vertices on the calling thread, and its worker threads
/// stay idle until a flush, so without this the two halves of a frame's work would hardly overlap.
/// </summary>
internal static class EarlyFlush
{
    /// <summary>The best of the sizes tried in the sample game: smaller portions spread badly over the worker threads.</summary>
    private const int IndicesPerFlush = 3 * 5000;

    private static long pendingIndices;

    public static void AfterDraw(long indexCount)
    {
        pendingIndices += indexCount;
        if (pendingIndices < IndicesPerFlush)
            return;
        pendingIndices = 0;
        if (GraphicsDevice.IsSoftwareRasterizer)
            GraphicsDevice.Gl.Flush();
    }
}
