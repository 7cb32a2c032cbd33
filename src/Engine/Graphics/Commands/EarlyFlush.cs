namespace Engine;

/// <summary>
/// Flushes draws in small portions on the software rasteriser. It transforms vertices on the calling thread, and its worker threads
/// stay idle until a flush, so without this the two halves of a frame's work would hardly overlap.
/// </summary>
internal static class EarlyFlush
{
    /// <summary>The best of the sizes tried in the sample game: smaller portions spread badly over the worker threads.</summary>
    private const int IndicesPerFlush = 3 * 15_000;

    /// <summary>The first portion after a wait is this small, since all worker threads stand idle. Each further one is twice as large.</summary>
    private const int FirstIndices = 3 * 2_000;

    /// <summary>
    /// So many portions at most are left to the worker threads. Mesa 22 keeps a list of 64 and, once it has been full, waits for the first
    /// of them at every flush until the program ends, which doubles the time of a frame. Changes of the render target take a part of it too.
    /// </summary>
    private const int MaxUnfinished = 40;

    private static long pendingIndices;
    private static int portion = FirstIndices;
    private static int unfinished;

    /// <summary>The size of an indirect draw isn't known here, but such draws are large as a rule.</summary>
    public static void AfterIndirectDraw() => AfterDraw(IndicesPerFlush);

    /// <summary>Called when the workers have finished all drawing.</summary>
    public static void AfterWait() => (pendingIndices, portion, unfinished) = (0, FirstIndices, 0);

    public static void AfterDraw(long indexCount)
    {
        pendingIndices += indexCount;
        if (pendingIndices < portion)
            return;
        pendingIndices = 0;
        portion = Math.Min(2 * portion, IndicesPerFlush);
        if (!GraphicsDevice.IsLlvmpipe)
            return;
        if (++unfinished < MaxUnfinished)
        {
            GraphicsDevice.Gl.Flush();
            return;
        }
        GraphicsDevice.Gl.Finish();
        AfterWait();
    }
}
