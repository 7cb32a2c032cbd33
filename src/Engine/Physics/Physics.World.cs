using System.Numerics;

namespace Engine;

// Keeps colliders and bodies in their places.
public static partial class Physics
{
    private static readonly ColliderTree Colliders = new();
    private static readonly List<Collider> Unsettled = [];

    internal static List<CapsuleBody> Bodies { get; } = [];

    internal static List<TriggerZone> Zones { get; } = [];

    /// <summary>Notes a collider that is new or has changed; it is put in its place when somebody asks.</summary>
    internal static void Note(Collider collider) => Unsettled.Add(collider);

    internal static void Remove(Collider collider) => Colliders.Remove(collider);

    internal static void Settle()
    {
        for (var i = 0; i < Unsettled.Count; i++)
        {
            try
            {
                Unsettled[i].Settle(Colliders);
            }
            catch (Exception e)
            {
                Log.Exception(e, Unsettled[i]);
            }
        }
        Unsettled.Clear();
    }

    /// <summary>Runs ahead of the callbacks of a physics step.</summary>
    internal static void BeginStep()
    {
        for (var i = 0; i < Bodies.Count; i++)
            Bodies[i].StandStill();
    }

    internal static void Step(float time)
    {
        Settle();
        for (var i = 0; i < Bodies.Count; i++)
        {
            if (!Bodies[i].IsDying)
                Bodies[i].Step(time);
        }
        if (Zones.Count == 0)
            return;
        Settle();
        for (var i = Zones.Count - 1; i >= 0; i--)
        {
            if (i < Zones.Count)
                Zones[i].Update(Colliders);
        }
    }

    /// <param name="share">How much of the time to the next step has passed.</param>
    internal static void EndSteps(float share)
    {
        for (var i = 0; i < Bodies.Count; i++)
            Bodies[i].ShowBetween(share);
    }

    /// <summary>Adds the triangles of all solid surfaces in a place, counted from an origin; those of one object and below it are left out.</summary>
    internal static void CollectTriangles(in Bounds area, Vector3 origin, Transform self, List<Triangle> found)
    {
        Settle();
        var near = ListPool<Collider>.Take();
        Colliders.Collect(area, near);
        foreach (var collider in near)
        {
            if (collider.IsTrigger || collider.Transform.IsChildOf(self))
                continue;
            ref readonly var toWorld = ref collider.ShapeToWorld;
            var first = found.Count;
            collider.CollectTriangles(toWorld.Inverse().TransformBounds(area), found);
            var isMirrored = toWorld.IsMirrored;
            for (var i = first; i < found.Count; i++)
            {
                var (a, b, c) = (toWorld.TransformPoint(found[i].A) - origin, toWorld.TransformPoint(found[i].B) - origin, toWorld.TransformPoint(found[i].C) - origin);
                found[i] = isMirrored ? new Triangle(a, c, b) : new Triangle(a, b, c);
            }
        }
        ListPool<Collider>.Return(near);
    }
}
