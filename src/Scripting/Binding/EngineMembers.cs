using Engine;

namespace Scripting;

/// <summary>Non-generic forms of the engine objects' generic methods, for scripts.</summary>
public static class EngineMembers
{
    /// <summary>Instantiates a prefab, scene object, component or data asset.</summary>
    [ScriptMember]
    public static EngineObject Instantiate(this EngineObject original, Transform? parent = null, bool keepWorldTransform = false) =>
        EngineObject.Instantiate(original, parent, keepWorldTransform);
}
