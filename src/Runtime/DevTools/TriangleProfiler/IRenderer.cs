namespace SrpEngine.Analyze;

/// <summary>A renderer that can count its triangles in each tile of a grid over the screen.</summary>
public interface IRenderer
{
    /// <summary>Starts counting for a grid with this many tiles on each side.</summary>
    void BeginGatherTriangles(int tileCount);

    bool IsGatherCompleted();

    /// <summary>The counts row by row from the lower left; null if there is nothing to report.</summary>
    int[]? GetTriangles();
}
