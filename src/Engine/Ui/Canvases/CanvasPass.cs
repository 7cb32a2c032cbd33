namespace Engine;

/// <summary>Brings all canvases up to date before drawing: layout, masks, then what changed of meshes and materials. Costs nothing if nothing changed.</summary>
internal static class CanvasPass
{
    /// <summary>Repacking a glyph atlas dirties all texts of that font, which takes another iteration.</summary>
    private const int MaxIterations = 4;

    /// <summary>Rebuilding a graphic may mark others, or itself again. What is still dirty after this many rounds waits for the next frame.</summary>
    private const int MaxRebuildRounds = 4;

    private static readonly List<Graphic> Dirty = [];

    /// <summary>Incremented whenever any canvas has rebuilt or moved its batches.</summary>
    public static int ChangeCount { get; set; }

    /// <summary>Counts the passes. What changes between two of them, nobody sees.</summary>
    public static long Number { get; private set; }

    /// <summary>Whether a world-space canvas exists, whose graphics can pass under the pointer when the camera moves.</summary>
    public static bool HasWorldCanvas { get; private set; }

    public static void Add(Graphic graphic)
    {
        MainThread.Check();
        Dirty.Add(graphic);
    }

    public static void Run()
    {
        Number++;
        // Size callbacks may enable or disable canvases, so the list is indexed.
        for (var i = 0; i < Canvas.All.Count; i++)
            Canvas.All[i].FitToScreen();
        LayoutPass.Run();
        ScrollRect.FollowLayout();
        ScaledTexts.Run();
        RectMask.Run();
        var round = 0;
        do
        {
            RebuildDirty();
        }
        while (Font.RaiseRebuilt() && ++round < MaxIterations);
        HasWorldCanvas = false;
        var sequence = 1;
        foreach (var canvas in Canvas.All)
        {
            canvas.UpdateBatches(ref sequence);
            HasWorldCanvas |= canvas.EffectiveMode == CanvasMode.World;
        }
    }

    private static void RebuildDirty()
    {
        for (var round = 0; round < MaxRebuildRounds && Dirty.Count > 0; round++)
        {
            var count = Dirty.Count;
            for (var i = 0; i < count; i++)
                Dirty[i].Call(static c => ((Graphic)c).Rebuild());
            Dirty.RemoveRange(0, count);
        }
    }
}
