namespace Engine;

/// <summary>Tells whether any camera drew a renderer of a hierarchy in the last frame.</summary>
internal sealed class RendererVisibility(GameObject root)
{
    /// <summary>While nothing is seen, the hierarchy is searched again at this interval for parts that were added since.</summary>
    private const int SearchIntervalFrames = 16;

    private readonly List<Renderer> renderers = [];
    private long nextSearch;

    /// <summary>A hierarchy without renderers, such as a camera rig, counts as visible.</summary>
    public bool IsVisible()
    {
        if (IsAnyVisible())
            return true;
        if (Time.FrameCount >= nextSearch)
        {
            // The id spreads the searches of objects that were created together over several frames.
            nextSearch = Time.FrameCount + SearchIntervalFrames + root.InstanceId % SearchIntervalFrames;
            renderers.Clear();
            root.GetComponentsInChildren(renderers, includeInactive: true);
        }

        return renderers.Count == 0 || IsAnyVisible();
    }

    private bool IsAnyVisible() => renderers.Exists(static renderer => renderer.IsVisible);
}
