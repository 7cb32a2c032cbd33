using System.Numerics;

/// <summary>Clears the trails below an object when it comes out of a pool, so that they don't streak across the scene, and for scripts after a jump.</summary>
[ScriptType]
public sealed class TrailRendererController : Behaviour
{
    private const float JumpDistance = 4f;

    private readonly Descendants<TrailRenderer> trails;
    private readonly Dictionary<TrailRenderer, Vector3> lastPositions = [];

    public TrailRendererController() => trails = new Descendants<TrailRenderer>(this);

    /// <summary>Scripts call this after moving the object; trails that have moved far since the last call are cleared.</summary>
    [ScriptMember]
    public void RefreshTrailRender()
    {
        foreach (var trail in trails.All)
        {
            var position = trail.Transform.Position;
            if (Vector3.DistanceSquared(position, lastPositions.GetValueOrDefault(trail)) >= JumpDistance * JumpDistance)
                trail.Clear();
            lastPositions[trail] = position;
        }
    }

    protected override void OnEnable()
    {
        lastPositions.Clear();
        foreach (var trail in trails.All)
            trail.Clear();
    }
}
