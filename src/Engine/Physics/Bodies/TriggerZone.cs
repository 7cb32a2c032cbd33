namespace Engine;

/// <summary>Remembers who is inside a trigger collider and tells the listeners of its object.</summary>
internal sealed class TriggerZone(Collider trigger)
{
    private readonly List<Collider> inside = [];

    public void Update(ColliderTree colliders)
    {
        if (trigger.GetComponent<ITriggerListener>() is null)
            return;
        var near = ListPool<Collider>.Take();
        colliders.Collect(trigger.Bounds, near);
        for (var i = inside.Count - 1; i >= 0; i--)
        {
            if (!near.Contains(inside[i]) || !Holds(inside[i]))
                Leave(i);
        }
        foreach (var other in near)
        {
            if (inside.Contains(other) || !Holds(other))
                continue;
            inside.Add(other);
            Tell(other, static (listener, other) => listener.OnTriggerEnter(other));
        }
        ListPool<Collider>.Return(near);
    }

    /// <summary>The trigger is no more: for its listeners everybody has left.</summary>
    public void Clear()
    {
        while (inside.Count > 0)
            Leave(inside.Count - 1);
    }

    private void Leave(int index)
    {
        var other = inside[index];
        inside.RemoveAt(index);
        Tell(other, static (listener, other) => listener.OnTriggerLeave(other));
    }

    private bool Holds(Collider other) =>
        other is { IsTrigger: false, HasMoved: true } && other.GameObject != trigger.GameObject && Touch(trigger, other);

    /// <summary>Goes to and fro between the nearest points of both shapes, which come together if the shapes do.</summary>
    private static bool Touch(Collider a, Collider b)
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

    private void Tell(Collider other, Action<ITriggerListener, Collider> call)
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
