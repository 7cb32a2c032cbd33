using Engine;

namespace Scripting;

/// <summary>Forms of the engine's members that scripts can call, such as those with a type in place of a type argument.</summary>
public static class EngineMembers
{
    /// <summary>Instantiates a prefab, scene object, component or data asset. A copy of "Hero" is called "Hero(Clone)", also for `Find`.</summary>
    [ScriptMember]
    public static EngineObject Instantiate(this EngineObject original, Transform? parent = null, bool keepWorldTransform = false) =>
        EngineObject.Instantiate(original, parent, keepWorldTransform);

    /// <summary>The object's components of a type, in component order.</summary>
    [ScriptMember]
    public static Component[] GetComponents(this GameObject self, Type type) => Array.FindAll(self.GetComponents<Component>(), type.IsInstanceOfType);

    /// <summary>The components of a type on this object and below it, depth first.</summary>
    [ScriptMember]
    public static Component[] GetComponentsInChildren(this GameObject self, Type type, bool includeInactive = false) =>
        Array.FindAll(self.GetComponentsInChildren<Component>(includeInactive), type.IsInstanceOfType);

    /// <summary>The first component of a type on this object or below it, depth first.</summary>
    [ScriptMember]
    public static Component? GetComponentInChildren(this GameObject self, Type type, bool includeInactive = false) =>
        Array.Find(self.GetComponentsInChildren<Component>(includeInactive), type.IsInstanceOfType);

    /// <summary>The first component of a type on this object or its nearest ancestor that has one.</summary>
    [ScriptMember]
    public static Component? GetComponentInParent(this GameObject self, Type type, bool includeInactive = false)
    {
        for (var current = self.Transform; current != null; current = current.Parent)
        {
            if ((includeInactive || current.GameObject.ActiveInHierarchy) && current.GetComponent(type) is { } found)
                return found;
        }
        return null;
    }

    /// <inheritdoc cref="GetComponents(GameObject, Type)"/>
    [ScriptMember]
    public static Component[] GetComponents(this Component self, Type type) => self.GameObject.GetComponents(type);

    /// <inheritdoc cref="GetComponentsInChildren(GameObject, Type, bool)"/>
    [ScriptMember]
    public static Component[] GetComponentsInChildren(this Component self, Type type, bool includeInactive = false) =>
        self.GameObject.GetComponentsInChildren(type, includeInactive);

    /// <inheritdoc cref="GetComponentInChildren(GameObject, Type, bool)"/>
    [ScriptMember]
    public static Component? GetComponentInChildren(this Component self, Type type, bool includeInactive = false) =>
        self.GameObject.GetComponentInChildren(type, includeInactive);

    /// <inheritdoc cref="GetComponentInParent(GameObject, Type, bool)"/>
    [ScriptMember]
    public static Component? GetComponentInParent(this Component self, Type type, bool includeInactive = false) =>
        self.GameObject.GetComponentInParent(type, includeInactive);

    /// <summary>The product of two matrices; the second is applied first.</summary>
    [ScriptMember]
    public static Matrix4 Multiply(this Matrix4 self, Matrix4 other) => self * other;

    /// <summary>The bytes of a PNG file of a readable texture.</summary>
    [ScriptMember]
    public static byte[] EncodePng(this Texture2D self) => ImageFile.EncodePng(self.ToImage());
}
