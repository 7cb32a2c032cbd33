namespace SrpEngine;

/// <summary>The render queues of the materials that a pass draws, both ends included.</summary>
public readonly record struct RenderQueueRange(int LowerBound, int UpperBound)
{
    public static readonly RenderQueueRange Opaque = new(0, DrawFilter.LastOpaque);
    public static readonly RenderQueueRange Transparent = new(DrawFilter.LastOpaque + 1, DrawFilter.LastQueue);
}
