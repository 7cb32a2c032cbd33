using System.Numerics;

namespace Engine;

/// <summary>The place of a scene object: position, rotation and scale below its parent.</summary>
[ScriptType("Engine.Transform")]
public partial class Transform : Component
{
    private readonly List<Component> moveListeners = [];

    private protected Vector3 localPosition;
    private Quaternion localRotation = Quaternion.Identity;
    private Vector3 localScale = Vector3.One;

    private Matrix4 localToWorld = Matrix4.Identity;
    private Quaternion worldRotation = Quaternion.Identity;
    private bool isCurrent;

    [Saved("position")]
    [ScriptMember]
    public Vector3 LocalPosition
    {
        get
        {
            Settle();
            return localPosition;
        }
        set
        {
            localPosition = value;
            OnPlaced();
            MarkMoved();
        }
    }

    [Saved("rotation")]
    [ScriptMember]
    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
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
            localScale = value;
            MarkMoved();
        }
    }

    /// <summary>Degrees; see <see cref="Rotations"/>.</summary>
    [ScriptMember]
    public Vector3 LocalEulerAngles
    {
        get => localRotation.ToEuler();
        set => LocalRotation = Rotations.Euler(value);
    }

    [ScriptMember]
    public Vector3 Position
    {
        get => LocalToWorld.Position;
        set => LocalPosition = Parent is null ? value : Parent.WorldToLocal.Point(value);
    }

    [ScriptMember]
    public Quaternion Rotation
    {
        get
        {
            Refresh();
            return worldRotation;
        }
        set => LocalRotation = Parent is null ? value : (Quaternion.Conjugate(Parent.Rotation) * value).Unit();
    }

    [ScriptMember]
    public Vector3 EulerAngles
    {
        get => Rotation.ToEuler();
        set => Rotation = Rotations.Euler(value);
    }

    /// <summary>The scale along each of the object's own axes; exact unless a turned parent is scaled unevenly.</summary>
    [ScriptMember]
    public Vector3 LossyScale
    {
        get
        {
            ref readonly var m = ref LocalToWorld;
            var back = Quaternion.Conjugate(worldRotation);
            return new Vector3(
                Vector3.Transform(new Vector3(m.M00, m.M10, m.M20), back).X,
                Vector3.Transform(new Vector3(m.M01, m.M11, m.M21), back).Y,
                Vector3.Transform(new Vector3(m.M02, m.M12, m.M22), back).Z);
        }
    }

    [ScriptMember]
    public Vector3 Forward
    {
        get => Vector3.Transform(Vector3.UnitZ, Rotation);
        set => Rotation = value.LengthSquared() > 0f ? Rotations.Look(value) : Rotation;
    }

    [ScriptMember] public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    [ScriptMember] public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public ref readonly Matrix4 LocalToWorld
    {
        get
        {
            Refresh();
            return ref localToWorld;
        }
    }

    public Matrix4 WorldToLocal => LocalToWorld.Inverse();

    /// <summary>Sets the placement in the world in one step.</summary>
    public void Place(Vector3 position, Quaternion rotation)
    {
        Rotation = rotation;
        Position = position;
    }

    [ScriptMember] public void LookAt(Vector3 point) => LookAt(point, Vector3.UnitY);

    [ScriptMember]
    public void LookAt(Vector3 point, Vector3 up)
    {
        var direction = point - Position;
        if (direction.LengthSquared() > 0f)
            Rotation = Rotations.Look(direction, up);
    }

    /// <summary>Turns by Euler angles about the object's own axes.</summary>
    public void Turn(Vector3 degrees) => LocalRotation = (localRotation * Rotations.Euler(degrees)).Unit();

    /// <summary>From this object's space to the world, with its scale.</summary>
    [ScriptMember] public Vector3 PointToWorld(Vector3 local) => LocalToWorld.Point(local);

    [ScriptMember] public Vector3 PointToLocal(Vector3 world) => WorldToLocal.Point(world);

    /// <summary>Only turns.</summary>
    [ScriptMember] public Vector3 DirectionToWorld(Vector3 local) => Vector3.Transform(local, Rotation);

    [ScriptMember] public Vector3 DirectionToLocal(Vector3 world) => Vector3.Transform(world, Quaternion.Conjugate(Rotation));

    /// <summary>Turns and scales.</summary>
    [ScriptMember] public Vector3 VectorToWorld(Vector3 local) => LocalToWorld.Vector(local);

    [ScriptMember] public Vector3 VectorToLocal(Vector3 world) => WorldToLocal.Vector(world);

    internal void AddListener(Component listener) => moveListeners.Add(listener);

    internal void RemoveListener(Component listener) => moveListeners.Remove(listener);

    /// <summary>Works out a local position that follows from other values.</summary>
    private protected virtual void Settle()
    {
    }

    /// <summary>The local position was set from outside.</summary>
    private protected virtual void OnPlaced()
    {
    }

    // Once something is out of date, so is all below it, and everybody who listens there knows: the walk ends there.
    private protected void MarkMoved()
    {
        if (!isCurrent)
            return;
        isCurrent = false;
        foreach (var listener in moveListeners)
            listener.RaiseMoved();
        foreach (var child in children)
            child.MarkMoved();
    }

    private void Refresh()
    {
        if (isCurrent)
            return;
        Settle();
        localToWorld = Matrix4.Placement(localPosition, localRotation, localScale);
        worldRotation = localRotation;
        if (parent is not null)
        {
            localToWorld = parent.LocalToWorld * localToWorld;
            worldRotation = parent.worldRotation * localRotation;
        }
        isCurrent = true;
    }
}
