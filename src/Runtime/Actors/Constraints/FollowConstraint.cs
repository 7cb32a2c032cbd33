using System.Numerics;

namespace Brennik;

/// <summary>Keeps its object at a fixed pose relative to a target, after animation. The target's scale has no effect.</summary>
public class FollowConstraint : Behaviour
{
    [ScriptMember] public Transform? target;
    [ScriptMember] public Vector3 offset;

    /// <summary>Euler angles in degrees.</summary>
    [ScriptMember] public Vector3 rotation;

    protected override void OnLateFrame()
    {
        if (target != null)
            Transform.SetPositionAndRotation(target.Position + target.DirectionToWorld(offset), target.Rotation * Rotations.Euler(rotation));
    }
}
