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
    private Vector3 force;
    private Vector3 before; // the positions before and after the last step
    private Vector3 now;
    private Vector3 shown; // what the object was last given; anything else was set by somebody

    /// <summary>Metres per second.</summary>
    [ScriptMember, Finite] public Vector3 Velocity { get; set; }

    /// <summary>The fraction of its velocity that it loses in a second.</summary>
    [Saved, ScriptMember, Finite] public float Drag { get; set; }

    /// <summary>A bit for each layer that it collides with.</summary>
    [Saved, ScriptMember] public int LayerMask { get; set; } = Physics.AllLayers;

    /// <summary>Pushes during the next physics step. The body weighs 1, so a force is an acceleration.</summary>
    [ScriptMember, Finite] public void AddForce(Vector3 push) => force += push;

    protected override void OnEnable()
    {
        shown = now = before = Transform.Position;
        Physics.Bodies.Add(this);
    }

    protected override void OnDisable()
    {
        Physics.Bodies.Remove(this);
        SnapToLastStep();
    }

    protected override void OnFreed() => Velocity = force = Vector3.Zero;

    /// <summary>Puts the object where the last step has left it, so that the callbacks of the next one see that position.</summary>
    internal void SnapToLastStep()
    {
        Follow();
        Show(now);
    }

    internal void Step(float time)
    {
        Follow();
        before = now;
        Velocity = (Velocity + force * time) * MathF.Max(1f - Drag * time, 0f);
        force = Vector3.Zero;
        if (FindShape() is { } shape)
        {
            var slide = new Slide(Capsule.Inside(shape.Bounds), Velocity, time, Transform, LayerMask);
            now += slide.Displacement;
            Velocity = slide.Velocity;
        }
        else
        {
            now += Velocity * time;
        }
        Show(now);
    }

    /// <summary>Interpolates the object between its last two positions, so that it moves evenly however steps and frames fall.</summary>
    internal void Interpolate(float fraction)
    {
        Follow();
        Show(Vector3.Lerp(before, now, fraction));
    }

    private Collider? FindShape()
    {
        var colliders = ListPool<Collider>.Take();
        GameObject.GetComponentsInChildren(colliders);
        var shape = colliders.Find(static collider => collider is { IsTrigger: false, LeafIndex: not null });
        ListPool<Collider>.Return(colliders);
        return shape;
    }

    private void Follow()
    {
        var position = Transform.Position;
        if (!position.Equals(shown))
            shown = now = before = position;
    }

    private void Show(Vector3 position)
    {
        if (position.Equals(shown))
            return;
        Transform.Position = position;
        shown = Transform.Position;
    }
}
