using SrpEngine.Analyze;

namespace SrpEngine.Terrain;

// Answers the triangle profiler with the sum of the detail renderers' counts.
public sealed partial class Terrains : IRenderer
{
    private bool beginCollect;
    private bool isCollectFinished;
    private int tileCount;
    private int[]? totalScreenTriangles;

    public void BeginGatherTriangles(int tileCount)
    {
        this.tileCount = tileCount;
        beginCollect = true;
        isCollectFinished = false;
        totalScreenTriangles = null;
        foreach (var renderer in drawPasses.OfType<TerrainDetailRenderer>())
            renderer.BeginCollect(tileCount);
    }

    /// <summary>Without a camera that draws terrain no count would ever come, and the profiler would wait forever.</summary>
    public bool IsGatherCompleted() => isCollectFinished || (beginCollect && (Cameras.mainCamera == null || SRPEngine.GetPipelineAsset() == null));

    public int[]? GetTriangles() => totalScreenTriangles;

    private void CollectTriangles()
    {
        totalScreenTriangles = new int[tileCount * tileCount];
        foreach (var renderer in drawPasses.OfType<TerrainDetailRenderer>())
        {
            var counts = renderer.GetScreenTriangles() ?? [];
            for (var tile = 0; tile < counts.Length; tile++)
                totalScreenTriangles[tile] += counts[tile];
        }
        beginCollect = false;
        isCollectFinished = true;
    }
}
