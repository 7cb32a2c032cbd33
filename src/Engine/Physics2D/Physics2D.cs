namespace Engine;

/// <summary>Finds the 2D triggers that were entered, once for each physics step.</summary>
internal static class Physics2D
{
    private static readonly List<Collider2D> Colliders = [];
    private static readonly HashSet<(Collider2D, Collider2D)> Overlapping = [];
    private static readonly List<(Collider2D, Collider2D)> Entered = [];

    public static void Add(Collider2D collider) => Colliders.Add(collider);

    public static void Remove(Collider2D collider)
    {
        Colliders.Remove(collider);
        Overlapping.RemoveWhere(pair => pair.Item1 == collider || pair.Item2 == collider);
    }

    public static void Step()
    {
        if (!Colliders.Exists(static collider => collider.IsTrigger))
            return;
        foreach (var collider in Colliders)
            collider.UpdateOutline();
        // Only the UI uses 2D colliders, and few of them, so all pairs are tested.
        for (var i = 0; i < Colliders.Count; i++)
        {
            for (var j = i + 1; j < Colliders.Count; j++)
                Test(Colliders[i], Colliders[j]);
        }
        // Listeners may add and remove colliders, so they are called after the search.
        foreach (var (first, second) in Entered)
        {
            Notify(first, second);
            Notify(second, first);
        }
        Entered.Clear();
    }

    private static void Test(Collider2D first, Collider2D second)
    {
        var overlap = (first.IsTrigger || second.IsTrigger) && first.GameObject != second.GameObject
            && first.WorldBounds.Intersects(second.WorldBounds) && Polygons.Overlap(first.WorldOutline, second.WorldOutline);
        if (!overlap)
            Overlapping.Remove((first, second));
        else if (Overlapping.Add((first, second)))
            Entered.Add((first, second));
    }

    private static void Notify(Collider2D own, Collider2D other)
    {
        if (!own.IsRunning)
            return;
        var components = ListPool<Component>.Take();
        own.GameObject.GetComponents(components);
        foreach (var component in components)
        {
            if (component is ITriggerListener2D listener && component.IsRunning && other != null)
                component.Call(_ => listener.OnTriggerEnter2D(other));
        }
        ListPool<Component>.Return(components);
    }
}
