namespace Engine;

/// <summary>Tracks the colliders inside a trigger and notifies the listeners on its object.</summary>
internal sealed class TriggerZone(Collider trigger)
{
    private readonly List<Collider> inside = [];

    public void Update(ColliderBvh colliders)
    {
        if (trigger.GetComponent<ITriggerListener>() is null)
            return;
        var near = ListPool<Collider>.Take();
        colliders.Collect(trigger.Bounds, near);
        for (var i = inside.Count - 1; i >= 0 && i < inside.Count; i--)
        {
            if (!near.Contains(inside[i]) || !Holds(inside[i]))
                Leave(i);
        }
        foreach (var other in near)
        {
            // A listener may have switched the trigger off.
            if (!trigger.IsActiveAndEnabled || !trigger.IsTrigger)
                break;
            if (inside.Contains(other) || !Holds(other))
                continue;
            inside.Add(other);
            Notify(other, static (listener, other) => listener.OnTriggerEnter(other));
        }
        ListPool<Collider>.Return(near);
    }

    /// <summary>Reports every collider as having left, when the trigger is disabled.</summary>
    public void Clear()
    {
        while (inside.Count > 0)
            Leave(inside.Count - 1);
    }

    private void Leave(int index)
    {
        var other = inside[index];
        inside.RemoveAt(index);
        Notify(other, static (listener, other) => listener.OnTriggerLeave(other));
    }

    private bool Holds(Collider other) =>
        !other.IsTrigger && IsVisitor(other) && other.GameObject != trigger.GameObject && Overlap(trigger, other);

    // Whoever appears later than the trigger, and stands there, is no scenery either. Ground may be loaded late.
    private bool IsVisitor(Collider other) =>
        other.IsMover || other.FirstStep > trigger.FirstStep && other is not (MeshCollider or HeightFieldCollider);

    /// <summary>Tests two convex shapes by alternating projections: their closest points converge if they overlap.</summary>
    private static bool Overlap(Collider a, Collider b)
    {
        const int rounds = 16;
        const double touching = 1e-3; // metres
        Double3 point = b.Bounds.Center;
        for (var i = 0; i < rounds; i++)
        {
            var onA = a.Nearest(point);
            point = b.Nearest(onA);
            if ((point - onA).Length < touching)
                return true;
        }
        return false;
    }

    private void Notify(Collider other, Action<ITriggerListener, Collider> call)
    {
        var listeners = ListPool<ITriggerListener>.Take();
        trigger.GameObject.GetComponents(listeners);
        foreach (var listener in listeners)
        {
            try
            {
                call(listener, other);
            }
            catch (Exception e)
            {
                Log.Exception(e, trigger);
            }
        }
        ListPool<ITriggerListener>.Return(listeners);
    }
}
