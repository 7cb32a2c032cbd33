using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A shape that rays hit and bodies collide with. It follows its object, also within a frame.</summary>
[ScriptType("Engine.Collider")]
public abstract class Collider : Behaviour
{
    private Matrix4 shapeToWorld;
    private ExactTransform pose;
    private Bounds bounds;
    private TriggerZone? zone;
    private bool isDirty;

    /// <summary>Bodies pass through a trigger, and each <see cref="ITriggerListener"/> on its object is told which colliders enter and leave.</summary>
    [Saved, ScriptMember] public bool IsTrigger { get; set => Change(ref field, value); }

    /// <summary>The axis-aligned bounding box in world space.</summary>
    [ScriptMember]
    public Bounds Bounds
    {
        get
        {
            Physics.Sync();
            return bounds;
        }
    }

    /// <summary>The index of this collider's leaf in the broad phase; null while it has no shape.</summary>
    internal int? LeafIndex { get; set; }

    /// <summary>From the space of the shape to the world.</summary>
    internal ref readonly Matrix4 ShapeToWorld => ref shapeToWorld;

    /// <summary>Whether it has ever moved, or can: part of a creature or a vehicle, not of the scenery.</summary>
    internal bool IsMover { get; private set; }

    /// <summary>The physics step before which it first took part; null until then.</summary>
    internal long? FirstStep { get; private set; }

    /// <summary>Casts a ray at this collider alone.</summary>
    [ScriptMember]
    public bool Raycast(Ray ray, out RayHit hit, float maxDistance = float.PositiveInfinity)
    {
        var nearest = new NearestHit(Physics.Normalized(ray.Origin, ray.Direction), maxDistance, layerMask: -1);
        Physics.Sync();
        if (LeafIndex is not null)
            nearest.Visit(this);
        hit = nearest.Result;
        return nearest.Collider != null;
    }

    internal bool Cast(in ExactRay ray, double limit, out ExactHit hit)
    {
        if (!CastShape(pose.ToLocal(ray), limit, out hit))
            return false;
        hit = new ExactHit(hit.T, pose.PointToWorld(hit.Point), pose.NormalToWorld(hit.Normal));
        return true;
    }

    /// <summary>The point of the shape that is nearest to this one, which may lie inside.</summary>
    internal Double3 Nearest(Double3 point) => pose.PointToWorld(NearestOfShape(pose.PointToLocal(point)));

    /// <summary>Applies pending changes of shape and transform to the broad phase.</summary>
    internal void Sync(ColliderBvh tree)
    {
        isDirty = false;
        if (!IsRunning)
            return;
        if (FirstStep is null)
        {
            FirstStep = Physics.StepCount;
            IsMover |= GetComponentInParent<Animator>() != null || GetComponentInParent<Camera>() != null || GetComponentInParent<CharacterController>() != null;
        }
        FollowTrigger();
        var hasShape = TryGetPose(out shapeToWorld, out var box);
        pose = new ExactTransform(shapeToWorld);
        bounds = shapeToWorld.TransformBounds(box);
        if (hasShape && !pose.IsFlat && float.IsFinite((bounds.Center + bounds.Extents).LengthSquared()))
            tree.Update(this, bounds);
        else
            tree.Remove(this);
    }

    /// <summary>The whole surface in world space, also while the collider takes no part in physics.</summary>
    internal List<Triangle> WorldTriangles()
    {
        var triangles = new List<Triangle>();
        if (!TryGetPose(out var toWorld, out var box))
            return triangles;
        CollectTriangles(new Bounds(box.Center, box.Extents + Vector3.One), triangles);
        Triangle.ToWorld(CollectionsMarshal.AsSpan(triangles), toWorld, Vector3.Zero);
        return triangles;
    }

    /// <summary>Adds at least the triangles of the surface that touch an area, in the space of the shape.</summary>
    internal abstract void CollectTriangles(in Bounds area, List<Triangle> found);

    /// <summary>Computes the shape's pose and bounds.</summary>
    /// <param name="shapeToWorld">The space in which the other members see the shape. Each shape takes the one that suits it best.</param>
    /// <param name="box">The bounding box in that space.</param>
    /// <returns>False if there is no shape.</returns>
    private protected abstract bool TryGetPose(out Matrix4 shapeToWorld, out Bounds box);

    private protected abstract bool CastShape(in ExactRay ray, double limit, out ExactHit hit);

    private protected abstract Double3 NearestOfShape(Double3 point);

    private protected void Change<T>(ref T setting, T value)
    {
        setting = value;
        MarkDirty();
    }

    /// <summary>Starts expensive work, such as building a BVH, ahead of the first query.</summary>
    private protected virtual void Prepare()
    {
    }

    private void MarkDirty()
    {
        if (isDirty || !IsRunning)
            return;
        isDirty = true;
        Prepare();
        Physics.MarkDirty(this);
    }

    private protected sealed override void OnMoved()
    {
        IsMover |= LeafIndex is not null;
        MarkDirty();
    }

    protected sealed override void OnEnable() => MarkDirty();

    protected sealed override void OnDisable()
    {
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
