using Engine;

namespace Scripting;

/// <summary>What engine objects offer scripts in place of generic methods.</summary>
public static class EngineMembers
{
    /// <summary>Copies a template, scene object, component or data asset.</summary>
    [ScriptMember]
    public static EngineObject Instantiate(this EngineObject original, Transform? parent = null, bool keepWorldTransform = false) =>
        EngineObject.Instantiate(original, parent, keepWorldTransform);
}
