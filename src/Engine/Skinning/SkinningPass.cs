namespace Engine;

/// <summary>
/// The skinning step of a frame: a job computes the matrix palettes, then one compute pass writes the vertices that all render
/// passes read. Renderers that weren't drawn in the last frame only refresh their bounds now and then.
/// </summary>
internal static class SkinningPass
{
    private const int RenderersPerBatch = 8;
    private const int HiddenRefreshFrames = 8;

    private static readonly List<SkinnedMeshRenderer> Renderers = [];
    private static readonly List<SkinnedMeshRenderer> Posed = [];

    public static void Add(SkinnedMeshRenderer renderer)
    {
        renderer.PassIndex = Renderers.Count;
        Renderers.Add(renderer);
    }

    public static void Remove(SkinnedMeshRenderer renderer)
    {
        var last = Renderers[^1];
        last.PassIndex = renderer.PassIndex;
        Renderers[last.PassIndex] = last;
        Renderers.RemoveAt(Renderers.Count - 1);
    }

    public static void Run()
    {
        for (var i = 0; i < Renderers.Count; i++)
        {
            if (Renderers[i].BeginFrame(refreshHidden: (Time.FrameCount + i) % HiddenRefreshFrames == 0))
                Posed.Add(Renderers[i]);
        }

        Jobs.Run(new PaletteJob(Posed), Posed.Count, RenderersPerBatch);
        foreach (var renderer in Posed)
            renderer.FinishPose();
        if (GraphicsDevice.IsRunning)
            Dispatch();
        Posed.Clear();
    }

    private static void Dispatch()
    {
        // Slots come first, because a buffer that grows loses its content.
        foreach (var renderer in Posed)
            renderer.VerticesInUse?.EnsureSlot();
        foreach (var renderer in Posed)
            renderer.VerticesInUse?.QueueIfStale();
        foreach (var renderer in Posed)
        {
            if (renderer.VerticesInUse?.Batch is { HasQueued: true } batch)
                batch.Dispatch();
        }
    }

    private readonly struct PaletteJob(List<SkinnedMeshRenderer> renderers) : IParallelJob
    {
        public void Execute(int index) => renderers[index].UpdatePose(isInJob: true);
    }
}
