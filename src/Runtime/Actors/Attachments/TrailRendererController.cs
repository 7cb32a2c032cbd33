using System.Numerics;

/// <summary>Clears the trails below an object when it jumps or comes out of a pool, so that they don't streak across the scene.</summary>
[ScriptType]
public sealed class TrailRendererController : Behaviour
{
    private const float JumpDistance = 4f;

    private List<TrailRendererItem>? trailRendererList;

    /// <summary>Scripts call this after moving the object; trails that have moved far since the last call are cleared.</summary>
    [ScriptMember]
    public void RefreshTrailRender()
    {
        foreach (var item in LiveItems())
        {
            var position = item.Renderer.Transform.Position;
            if (Vector3.DistanceSquared(position, item.LastPosition) >= JumpDistance * JumpDistance)
                item.Renderer.Clear();
            item.LastPosition = position;
        }
    }

    protected override void OnEnable()
    {
        trailRendererList ??= [.. GetComponentsInChildren<TrailRenderer>().Select(static trail => new TrailRendererItem(trail))];
        foreach (var item in LiveItems())
        {
            item.Renderer.Clear();
            item.LastPosition = Vector3.Zero;
        }
    }

    private List<TrailRendererItem> LiveItems()
    {
        trailRendererList?.RemoveAll(static item => item.Renderer == null);
        return trailRendererList ?? [];
    }

    private sealed class TrailRendererItem(TrailRenderer renderer)
    {
        public TrailRenderer Renderer { get; } = renderer;

        public Vector3 LastPosition { get; set; }
    }
}
