using System.Numerics;

namespace Engine;

/// <summary>A shape that rays and bodies meet. It follows its object, also within a frame.</summary>
[ScriptType("Engine.Collider")]
public abstract class Collider : Behaviour
{
    private Matrix4 shapeToWorld;
    private ExactPlacement placement;
    private Bounds bounds;
    private TriggerZone? zone;
    private bool isNoted;

    /// <summary>Bodies pass through a trigger, and each <see cref="ITriggerListener"/> on its object hears who comes and goes.</summary>
    [Saved, ScriptMember] public bool IsTrigger { get; set => Change(ref field, value); }

    /// <summary>The box round the shape, in the world.</summary>
    [ScriptMember]
    public Bounds Bounds
    {
        get
        {
            Physics.Settle();
            return bounds;
        }
    }

    /// <summary>Where the tree of all colliders keeps this one; none while there is nothing to meet.</summary>
    internal int? TreePlace { get; set; }

    /// <summary>From the space of the shape to the world.</summary>
    internal ref readonly Matrix4 ShapeToWorld => ref shapeToWorld;

    /// <summary>Has been elsewhere since it was switched on: part of a creature or a vehicle, not of the scenery.</summary>
    internal bool HasMoved { get; private set; }

    /// <summary>Casts a ray at this collider alone.</summary>
    [ScriptMember]
    public bool Raycast(Ray ray, out RayHit hit, float maxDistance = float.PositiveInfinity)
    {
        var nearest = new NearestHit(Physics.Normalized(ray.Origin, ray.Direction), maxDistance, layerMask: -1);
        Physics.Settle();
        if (TreePlace is not null)
            nearest.Visit(this);
        hit = nearest.Result;
        return nearest.Collider != null;
    }

    internal bool Cast(in ExactRay ray, double limit, out ExactHit hit)
    {
        if (!CastShape(placement.ToLocal(ray), limit, out hit))
            return false;
        hit = new ExactHit(hit.T, placement.PointToWorld(hit.Point), placement.NormalToWorld(hit.Normal));
        return true;
    }

    /// <summary>The point of the shape that is nearest to this one, which may lie inside.</summary>
    internal Double3 Nearest(Double3 point) => placement.PointToWorld(NearestOfShape(placement.PointToLocal(point)));

    /// <summary>Takes over what has changed since the last time.</summary>
    internal void Settle(ColliderTree tree)
    {
        isNoted = false;
        if (!IsRunning)
            return;
        FollowTrigger();
        var hasShape = TryPlace(out shapeToWorld, out var box);
        placement = new ExactPlacement(shapeToWorld);
        bounds = shapeToWorld.TransformBounds(box);
        if (hasShape && !placement.IsFlat && float.IsFinite((bounds.Center + bounds.Extents).LengthSquared()))
            tree.Place(this, bounds);
        else
            tree.Remove(this);
    }

    /// <summary>Adds the triangles of the surface round a place, in the space of the shape. Round shapes have none.</summary>
    internal virtual void CollectTriangles(in Bounds area, List<Triangle> found)
    {
    }

    /// <summary>Works out where the shape is.</summary>
    /// <param name="shapeToWorld">The space in which the other members see the shape. Each shape takes the one that suits it best.</param>
    /// <param name="box">The box round the shape in that space.</param>
    /// <returns>False if there is nothing to meet.</returns>
    private protected abstract bool TryPlace(out Matrix4 shapeToWorld, out Bounds box);

    private protected abstract bool CastShape(in ExactRay ray, double limit, out ExactHit hit);

    private protected abstract Double3 NearestOfShape(Double3 point);

    private protected void Change<T>(ref T setting, T value)
    {
        setting = value;
        NoteChange();
    }

    /// <summary>Begins what takes long, before somebody needs the shape.</summary>
    private protected virtual void Prepare()
    {
    }

    private void NoteChange()
    {
        if (isNoted || !IsRunning)
            return;
        isNoted = true;
        Prepare();
        Physics.Note(this);
    }

    private protected sealed override void OnMoved()
    {
        HasMoved |= TreePlace is not null;
        NoteChange();
    }

    protected sealed override void OnEnable() => NoteChange();

    protected sealed override void OnDisable()
    {
        HasMoved = false;
        Physics.Remove(this);
        FollowTrigger();
    }

    private void FollowTrigger()
    {
        var isZone = IsTrigger && IsRunning;
        if (isZone == (zone is not null))
            return;
        if (isZone)
        {
            Physics.Zones.Add(zone = new TriggerZone(this));
            return;
        }
        Physics.Zones.Remove(zone!);
        zone!.Clear();
        zone = null;
    }
}
