using System.Numerics;

namespace Engine;

/// <summary>Draws a camera-facing ribbon along the path that its object has taken lately.</summary>
[ScriptType("Engine.TrailRenderer")]
public sealed class TrailRenderer : EffectRenderer, IEffect
{
    /// <summary>Points don't expire while the time scale is 0, so their number needs a limit of its own.</summary>
    private const int MaxPoints = 1024;

    /// <summary>Oldest first. The last one is the head, which follows the object until it is far enough from the one before.</summary>
    private readonly List<TrailPoint> points = [];

    private double clock;

    /// <summary>Seconds until a point of the trail disappears.</summary>
    [Saved, ScriptMember] public float Lifetime { get; set; } = 1f;

    /// <summary>How far the object has to move before a new point is added.</summary>
    [Saved, ScriptMember] public float MinVertexDistance { get; set; } = 0.1f;

    /// <summary>The width in metres; a curve runs from the head (0) to the tail (1).</summary>
    [Saved, ScriptMember] public ParticleCurve Width { get; set => field = value ?? field; } = 0.2f;

    /// <summary>A gradient runs from the head (0) to the tail (1).</summary>
    [Saved, ScriptMember] public ParticleColor Color { get; set => field = value ?? field; } = Engine.Color.White;

    [ScriptMember] public int PositionCount => points.Count;

    internal override Material FallbackMaterial => EffectMaterials.Trail;

    /// <summary>A point of the trail; 0 is the oldest.</summary>
    [ScriptMember] public Vector3 GetPosition(int index) => points[index].Position;

    /// <summary>Removes the trail, so that an object that has jumped draws no streak.</summary>
    [ScriptMember]
    public void Clear()
    {
        points.Clear();
        SetQuadCount(0);
    }

    void IEffect.Advance(float seconds)
    {
        clock += seconds;
        MoveHead();
        TrimTail();
        SetQuadCount(points.Count - 1);
    }

    internal override void WriteQuads(Span<EffectVertex> vertices, in Matrix4 cameraToWorld)
    {
        var length = 0f;
        for (var i = 1; i < points.Count; i++)
            length += Vector3.Distance(PositionAt(i - 1), PositionAt(i));
        var fromTail = 0f;
        var side = Vector3.Zero;
        for (var i = 0; i < points.Count; i++)
        {
            var position = PositionAt(i);
            var previous = PositionAt(Math.Max(i - 1, 0));
            fromTail += Vector3.Distance(previous, position);
            var fraction = length > 0f ? Maths.Clamp01(1f - fromTail / length) : 0f;
            var toCamera = (cameraToWorld.Position - position).Normalized();
            var tangent = (PositionAt(Math.Min(i + 1, points.Count - 1)) - previous).Normalized();
            // Where the trail stands still or points at the camera, it keeps the previous point's orientation.
            if (Vector3.Cross(tangent, toCamera).Normalized() is var across && across.LengthSquared() > 0f)
                side = across;
            var offset = side * (Width.Evaluate(fraction) / 2f);
            var normal = EffectVertex.PackNormal(toCamera);
            var color = EffectVertex.PackColor(Color.EvaluateLinear(fraction, fraction));
            var (lower, upper) = (default(EffectVertex), default(EffectVertex));
            lower.Set(position - offset, normal, color, EffectVertex.PackUv(fraction, 0f));
            upper.Set(position + offset, normal, color, EffectVertex.PackUv(fraction, 1f));
            if (i > 0)
                (vertices[i * 4 - 2], vertices[i * 4 - 1]) = (upper, lower);
            if (i < points.Count - 1)
                (vertices[i * 4], vertices[i * 4 + 1]) = (lower, upper);
        }
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        EffectLoop.Add(this);
    }

    protected override void OnDisable()
    {
        EffectLoop.Remove(this);
        Clear();
        base.OnDisable();
    }

    private protected override Bounds WorldBounds()
    {
        var bounds = new Bounds(Transform.Position, Vector3.Zero);
        foreach (var point in points)
            bounds.Encapsulate(point.Position);
        bounds.Extents += new Vector3(Width.Magnitude / 2f);
        return bounds;
    }

    /// <summary>The head is drawn where the object is now: late callbacks may have moved it since the trail was advanced.</summary>
    private Vector3 PositionAt(int index) => index == points.Count - 1 ? Transform.Position : points[index].Position;

    private void MoveHead()
    {
        var head = new TrailPoint(Transform.Position, clock);
        if (points.Count > 0 && points[^1].Position.IsNear(head.Position))
        {
            // A trail that has run out starts anew from the moment its object last stood here.
            if (points.Count == 1)
                points[0] = head;
            return;
        }
        if (points.Count > 1 && Vector3.Distance(points[^2].Position, points[^1].Position) < MinVertexDistance)
            points[^1] = head;
        else
            points.Add(head);
    }

    private void TrimTail()
    {
        var oldest = clock - Lifetime;
        var expired = Math.Max(points.Count - MaxPoints, 0);
        while (expired < points.Count - 1 && points[expired + 1].Time <= oldest)
            expired++;
        points.RemoveRange(0, expired);
        if (points.Count < 2 || points[0].Time >= oldest)
            return;
        // The last segment shrinks continuously instead of vanishing at once.
        var (tail, next) = (points[0], points[1]);
        var fraction = (float)((oldest - tail.Time) / (next.Time - tail.Time));
        points[0] = new TrailPoint(Vector3.Lerp(tail.Position, next.Position, fraction), oldest);
    }

    private readonly record struct TrailPoint(Vector3 Position, double Time);
}
