using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// A polygonal area in the world's x-y plane, for hit tests and triggers in the UI. There are no 2D bodies, and so few colliders that
/// each trigger simply tests all of them.
/// </summary>
[ScriptType("Engine.Collider2D")]
public abstract class Collider2D : Behaviour
{
    private static readonly List<Collider2D> Running = [];

    private readonly List<Collider2D> overlapping = [];
    private readonly List<Vector2> worldOutline = [];

    /// <summary>Reports entering colliders to the <see cref="ITrigger2DHandler"/> components on this object.</summary>
    [Saved("isTrigger"), ScriptMember]
    public bool IsTrigger { get; set; }

    /// <summary>Shifts the shape in local space.</summary>
    [Saved("offset"), ScriptMember]
    public Vector2 Offset { get; set; }

    /// <summary>Whether the shape contains a point given by its world x and y.</summary>
    [ScriptMember]
    public bool OverlapPoint(Vector2 point) => Polygon2D.Contains(WorldOutline(), point);

    /// <summary>Appends the outline's vertices in local space, without the offset.</summary>
    private protected abstract void GetOutline(List<Vector2> outline);

    protected override void OnEnable() => Running.Add(this);

    protected override void OnDisable()
    {
        Running.Remove(this);
        overlapping.Clear();
    }

    protected override void OnPhysicsStep()
    {
        if (!IsTrigger)
            return;
        var entered = ListPool<Collider2D>.Take();
        var current = ListPool<Collider2D>.Take();
        var outline = WorldOutline();
        foreach (var other in Running)
        {
            if (other.GameObject == GameObject || !Polygon2D.Overlap(outline, other.WorldOutline()))
                continue;
            current.Add(other);
            if (!overlapping.Contains(other))
                entered.Add(other);
        }
        overlapping.Clear();
        overlapping.AddRange(current);
        ListPool<Collider2D>.Return(current);
        foreach (var other in entered)
            RaiseEnter(other);
        ListPool<Collider2D>.Return(entered);
    }

    private void RaiseEnter(Collider2D other)
    {
        foreach (var handler in GameObject.GetComponents<ITrigger2DHandler>())
            ((Component)handler).Call(_ => handler.OnTriggerEnter2D(other));
    }

    private ReadOnlySpan<Vector2> WorldOutline()
    {
        worldOutline.Clear();
        GetOutline(worldOutline);
        var outline = CollectionsMarshal.AsSpan(worldOutline);
        foreach (ref var point in outline)
        {
            var world = Transform.PointToWorld(new Vector3(point + Offset, 0f));
            point = new Vector2(world.X, world.Y);
        }
        return outline;
    }
}
