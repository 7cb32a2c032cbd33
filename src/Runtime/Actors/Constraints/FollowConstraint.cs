using System.Numerics;

namespace Brennik;

/// <summary>Keeps its object at a fixed pose relative to a target, after animation. The target's scale has no effect.</summary>
public class FollowConstraint : Behaviour
{
    [ScriptMember] public Transform? target;
    [ScriptMember, Finite] public Vector3 offset;

    /// <summary>Euler angles in degrees.</summary>
    [ScriptMember, Finite] public Vector3 rotation;

    /// <summary>The constraint that moves the target. It may come later in the frame, and the target would be behind by one.</summary>
    private FollowConstraint? leader;
    private Transform? leadersTarget;

    /// <summary>The target that its prefab gives it.</summary>
    [OutlivesUse] private Transform? authoredTarget;

    /// <summary>The local pose before it followed anything.</summary>
    private (Vector3 Position, Quaternion Rotation)? ownPose;

    /// <summary>Drops the target and puts the object back where it was.</summary>
    internal void Release()
    {
        target = null;
        if (ownPose is var (position, rotation))
            (Transform.LocalPosition, Transform.LocalRotation) = (position, rotation);
        ownPose = null;
    }

    protected override void OnCloned(Component original) => authoredTarget = target;

    protected override void OnFreed()
    {
        if (IsTearingDown || IsFreedWith(target))
            return;
        Release();
        target = authoredTarget;
    }

    protected override void OnLateFrame()
    {
        if (!ReferenceEquals(leadersTarget, target))
        {
            leadersTarget = target;
            leader = target.OrNull()?.GetComponentInParent<FollowConstraint>();
        }
        if (leader != null && leader.IsActiveAndEnabled)
            leader.Follow();
        Follow();
    }

    private void Follow()
    {
        if (target == null)
            return;
        ownPose ??= (Transform.LocalPosition, Transform.LocalRotation);
        Transform.SetPositionAndRotation(target.Position + target.DirectionToWorld(offset), target.Rotation * Rotations.Euler(rotation));
    }
}
