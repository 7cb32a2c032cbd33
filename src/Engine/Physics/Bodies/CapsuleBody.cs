using System.Numerics;

namespace Engine;

/// <summary>
/// A dynamic body: it moves by its velocity in each physics step and slides along what it collides with. It is an
/// upright capsule as large as the first solid collider on the object or below it; without one it collides with nothing. It never turns,
/// has neither friction nor bounce, and knows no gravity but the force that it is given.
/// </summary>
[ScriptType("Engine.CapsuleBody", OnDemand = true)]
public sealed class CapsuleBody : Behaviour
{
    private const float LedgeDepth = 0.05f; // metres

    private Vector3 force;
    private Vector3 lastStep; // how far the last step has moved it
    private Vector3 unshown; // how much of that its object has yet to follow

    /// <summary>Metres per second.</summary>
    [ScriptMember, Finite] public Vector3 Velocity { get; set; }

    /// <summary>The fraction of its velocity that it loses in a second.</summary>
    [Saved, ScriptMember, Finite] public float Drag { get; set; }

    /// <summary>A bit for each layer that it collides with.</summary>
    [Saved, ScriptMember] public int LayerMask { get; set; } = Physics.AllLayers;

    /// <summary>Pushes during the next physics step. The body weighs 1, so a force is an acceleration.</summary>
    [ScriptMember, Finite] public void AddForce(Vector3 push) => force += push;

    /// <summary>
    /// The horizontal way off the edge of a ledge, on which it would stand with its lower end although its object is beyond it; zero where there
    /// is none.
    /// </summary>
    public Vector3 FindWayOffLedge()
    {
        if (FindShape() is not { } shape)
            return Vector3.Zero;
        // The face of the ledge pushes it out.
        var capsule = Capsule.Inside(shape.Bounds);
        var below = capsule.Moved(new Vector3(0f, Transform.Position.Y - capsule.A.Y - LedgeDepth, 0f));
        return new Slide(below, Vector3.Zero, 0f, Transform, LayerMask).Displacement with { Y = 0f };
    }

    protected override void OnEnable()
    {
        lastStep = unshown = Vector3.Zero;
        Physics.Bodies.Add(this);
    }

    protected override void OnDisable() => Physics.Bodies.Remove(this);

    protected override void OnFreed() => Velocity = force = Vector3.Zero;

    /// <summary>Puts the object where the last step has left it, so that the callbacks of the next one see that position.</summary>
    internal void SnapToLastStep() => ShowAllBut(Vector3.Zero);

    internal void Step(float time)
    {
        Velocity = (Velocity + force * time) * MathF.Max(1f - Drag * time, 0f);
        force = Vector3.Zero;
        lastStep = Velocity * time;
        if (FindShape() is { } shape)
        {
            var slide = new Slide(Capsule.Inside(shape.Bounds), Velocity, time, Transform, LayerMask);
            (lastStep, Velocity) = (slide.Displacement, slide.Velocity);
        }
        unshown += lastStep;
        SnapToLastStep();
    }

    /// <summary>Interpolates the object between its last two positions, so that it moves evenly however steps and frames fall.</summary>
    internal void Interpolate(float fraction) => ShowAllBut(lastStep * (1f - fraction));

    private Collider? FindShape()
    {
        var colliders = ListPool<Collider>.Take();
        GameObject.GetComponentsInChildren(colliders);
        var shape = colliders.Find(static collider => collider is { IsTrigger: false, LeafIndex: not null });
        ListPool<Collider>.Return(colliders);
        return shape;
    }

    // The object is moved on from where it is, so whatever else pushes or carries it adds to the flight.
    private void ShowAllBut(Vector3 rest)
    {
        var before = Transform.Position;
        var position = before + (unshown - rest);
        if (position.Equals(before))
            return;
        Transform.Position = position;
        // Far from the origin short ways are rounded; the next one makes up for it.
        unshown -= Transform.Position - before;
    }
}
