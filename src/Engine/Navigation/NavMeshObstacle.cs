using System.Numerics;

namespace Engine;

/// <summary>A box that carves its footprint out of every navigation polygon whose height it spans. It follows its object's position, scale and yaw.</summary>
[ScriptType("Engine.Navigation.NavMeshObstacle")]
public sealed class NavMeshObstacle : Behaviour
{
    [Saved, ScriptMember] public Vector3 Center { get; set => Change(ref field, value); }

    [Saved, ScriptMember] public Vector3 Size { get; set => Change(ref field, value); } = Vector3.One;

    /// <summary>What it has cut out of the navigation mesh; null until the next query after a change.</summary>
    internal NavHole? Hole { get; set; }

    /// <summary>What it shall cut out; null if it has no area.</summary>
    internal NavHole? MakeHole()
    {
        var center = Transform.PointToWorld(Center);
        var extents = Vector3.Abs(Size * Transform.LossyScale) / 2f;
        var yaw = Rotations.Euler(0f, Transform.EulerAngles.Y, 0f);
        var right = Planar.Flatten(Vector3.Transform(Vector3.UnitX, yaw)) * extents.X;
        var forward = Planar.Flatten(Vector3.Transform(Vector3.UnitZ, yaw)) * extents.Z;
        var middle = Planar.Flatten(center);
        var footprint = NavPolygon.Create([middle - right - forward, middle + right - forward, middle + right + forward, middle - right + forward], center.Y, area: 0);
        return footprint is null ? null : new NavHole(footprint, center.Y - extents.Y, center.Y + extents.Y);
    }

    protected override void OnEnable() => NavMesh.World.Add(this);

    protected override void OnDisable() => NavMesh.World.Remove(this);

    private protected override void OnMoved() => NavMesh.World.Recarve(this);

    private void Change(ref Vector3 setting, Vector3 value)
    {
        setting = value;
        if (IsRunning)
            NavMesh.World.Recarve(this);
    }
}
