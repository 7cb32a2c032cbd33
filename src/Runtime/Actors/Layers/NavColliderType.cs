/// <summary>Declares the ground type under the colliders of its object.</summary>
[ScriptType]
public sealed class NavColliderType : Behaviour
{
    [ScriptMember] public GroundType cellType;
}
