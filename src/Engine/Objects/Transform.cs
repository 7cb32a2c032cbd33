using System.Numerics;

namespace Engine;

/// <summary>The position, rotation and scale of a scene object, relative to its parent.</summary>
[ScriptType("Engine.Transform")]
public partial class Transform : Component
{
    public static readonly Overridable<Transform, Quaternion> LocalRotationState =
        new(static transform => ref transform.localRotation, static transform => transform.MarkMoved());

    private readonly List<Component> moveListeners = [];

    private protected Vector3 localPosition;
    private Quaternion localRotation = Quaternion.Identity;
    private Vector3 localScale = Vector3.One;

    private Matrix4 localToWorld = Matrix4.Identity;
    private Quaternion worldRotation = Quaternion.Identity;
    private bool isWorldValid;

    [Saved("position")]
    [ScriptMember, Finite]
    public Vector3 LocalPosition
    {
        get
        {
            ResolveLocalPosition();
            return localPosition;
        }
        set
        {
            localPosition = value;
            OnLocalPositionSet();
            MarkMoved();
        }
    }

    [Saved("rotation")]
    [ScriptMember, Finite]
    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            if (IsOverridden)
            {
                LocalRotationState.Write(this, value);
                return;
            }
            localRotation = value;
            MarkMoved();
        }
    }

    [Saved("scale")]
    [ScriptMember]
    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            localScale = value.FiniteOrZero();
            MarkMoved();
        }
    }

    /// <summary>The local rotation as Euler angles in degrees; see <see cref="Rotations"/>.</summary>
    [ScriptMember, Finite]
    public Vector3 LocalEulerAngles
    {
        get => localRotation.ToEuler();
        set => LocalRotation = Rotations.Euler(value);
    }

    [ScriptMember, Finite]
    public Vector3 Position
    {
        get => LocalToWorld.Position;
        set => LocalPosition = ReferenceEquals(Parent, null) ? value : Parent.WorldToLocal.TransformPoint(value);
    }

    [ScriptMember, Finite]
    public Quaternion Rotation
    {
        get
        {
            UpdateWorldMatrix();
            return worldRotation;
        }
        set => LocalRotation = ToLocal(value);
    }

    [ScriptMember, Finite]
    public Vector3 EulerAngles
    {
        get => Rotation.ToEuler();
        set => Rotation = Rotations.Euler(value);
    }

    /// <summary>The world scale along the object's own axes; approximate under a rotated parent with non-uniform scale.</summary>
    [ScriptMember]
    public Vector3 LossyScale
    {
        get
        {
            ref readonly var m = ref LocalToWorld;
            var inverseRotation = Quaternion.Conjugate(worldRotation);
            return new Vector3(
                Vector3.Transform(new Vector3(m.M00, m.M10, m.M20), inverseRotation).X,
                Vector3.Transform(new Vector3(m.M01, m.M11, m.M21), inverseRotation).Y,
                Vector3.Transform(new Vector3(m.M02, m.M12, m.M22), inverseRotation).Z);
        }
    }

    [ScriptMember, Finite]
    public Vector3 Forward
    {
        get => Vector3.Transform(Vector3.UnitZ, Rotation);
        set => Rotation = value.LengthSquared() > 0f ? Rotations.Look(value) : Rotation;
    }

    [ScriptMember] public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    [ScriptMember] public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    [ScriptMember]
    public ref readonly Matrix4 LocalToWorld
    {
        get
        {
            UpdateWorldMatrix();
            return ref localToWorld;
        }
    }

    [ScriptMember] public Matrix4 WorldToLocal => LocalToWorld.InverseOnPlane();

    /// <summary>Takes the local position, rotation and scale of another transform, such as its prefab's.</summary>
    public virtual void TakePlaceOf(Transform original)
    {
        LocalPosition = original.LocalPosition;
        LocalRotation = original.LocalRotation;
        LocalScale = original.LocalScale;
    }

    /// <summary>Sets the world position and rotation.</summary>
    [ScriptMember, Finite]
    public void SetPositionAndRotation(Vector3 position, Quaternion rotation)
    {
        Rotation = rotation;
        Position = position;
    }

    [ScriptMember, Finite] public void LookAt(Vector3 point) => LookAt(point, Vector3.UnitY);

    [ScriptMember, Finite]
    public void LookAt(Vector3 point, Vector3 up)
    {
        var direction = point - Position;
        if (direction.LengthSquared() > 0f)
            Rotation = Rotations.Look(direction, up);
    }

    /// <summary>Rotates by Euler angles about the object's own axes.</summary>
    [ScriptMember, Finite]
    public void Rotate(Vector3 degrees) => LocalRotation = (localRotation * Rotations.Euler(degrees)).Normalized();

    /// <summary>Transforms a point from local to world space, including scale.</summary>
    [ScriptMember] public Vector3 PointToWorld(Vector3 local) => LocalToWorld.TransformPoint(local);

    [ScriptMember] public Vector3 PointToLocal(Vector3 world) => WorldToLocal.TransformPoint(world);

    /// <summary>Rotates a direction from local to world space, ignoring scale.</summary>
    [ScriptMember] public Vector3 DirectionToWorld(Vector3 local) => Vector3.Transform(local, Rotation);

    [ScriptMember] public Vector3 DirectionToLocal(Vector3 world) => Vector3.Transform(world, Quaternion.Conjugate(Rotation));

    /// <summary>Rotates and scales a vector from local to world space.</summary>
    [ScriptMember] public Vector3 VectorToWorld(Vector3 local) => LocalToWorld.TransformVector(local);

    [ScriptMember] public Vector3 VectorToLocal(Vector3 world) => WorldToLocal.TransformVector(world);

    internal void AddListener(Component listener) => moveListeners.Add(listener);

    internal void RemoveListener(Component listener) => moveListeners.Remove(listener);

    /// <summary>Lets a subclass compute a local position that is derived from other values.</summary>
    private protected virtual void ResolveLocalPosition()
    {
    }

    /// <summary>Called after the local position was assigned directly.</summary>
    private protected virtual void OnLocalPositionSet()
    {
    }

    // A dirty transform's descendants are already dirty and their listeners notified, so the recursion stops there.
    private protected void MarkMoved()
    {
        if (!isWorldValid)
            return;
        isWorldValid = false;
        foreach (var listener in moveListeners)
            listener.RaiseMoved();
        foreach (var child in children)
            child.MarkMoved();
    }

    private void UpdateWorldMatrix()
    {
        if (isWorldValid)
            return;
        ResolveLocalPosition();
        if (!ReferenceEquals(parent, null))
            parent.UpdateWorldMatrix();
        ComputeWorldMatrix();
    }

    /// <summary>Each field is stored once and the flag last, so workers that compute the same transform at once don't disturb each other.</summary>
    private void ComputeWorldMatrix()
    {
        var local = Matrix4.FromTrs(localPosition, localRotation, localScale);
        localToWorld = ReferenceEquals(parent, null) ? local : parent.localToWorld * local;
        worldRotation = ReferenceEquals(parent, null) ? localRotation : parent.worldRotation * localRotation;
        Volatile.Write(ref isWorldValid, true);
    }

    /// <summary>The local rotation that gives this one in the world.</summary>
    public Quaternion ToLocal(Quaternion rotation) =>
        ReferenceEquals(Parent, null) ? rotation : (Quaternion.Conjugate(Parent.Rotation) * rotation).Normalized();
}
