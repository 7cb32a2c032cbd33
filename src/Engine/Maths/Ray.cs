using System.Numerics;

namespace Engine;

/// <summary>A ray: an origin and a unit direction.</summary>
[ScriptType("Engine.Ray")]
[method: ScriptMember]
public readonly record struct Ray([property: ScriptMember] Vector3 Origin, [property: ScriptMember] Vector3 Direction)
{
    [ScriptMember]
    public Vector3 At(float distance) => Origin + Direction * distance;
}
