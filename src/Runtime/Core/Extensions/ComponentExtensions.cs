namespace Brennik;

/// <summary>Component lookups that forward to the component's game object.</summary>
public static class ComponentExtensions
{
    private const HideFlags NeitherSavedNorUnloaded = HideFlags.DontSaveInEditor | HideFlags.DontSave | HideFlags.DontUnload;

    public static T GetOrAddComponent<T>(this Component component) where T : Component => component.GameObject.GetOrAddComponent<T>();

    [ScriptMember] public static Component GetOrAddComponent(this Component component, Type type) => component.GameObject.GetOrAddComponent(type);

    /// <summary>Like <see cref="GetOrAddComponent{T}"/>; an added component is neither saved with its scene nor unloaded by sweeps.</summary>
    public static T GetOrAddComponentDontSave<T>(this Component component) where T : Component
    {
        var found = component.GetComponent<T>();
        if (found != null)
            return found;
        var added = component.GameObject.AddComponent<T>();
        added.HideFlags = NeitherSavedNorUnloaded;
        return added;
    }

    public static bool HasComponent<T>(this Component component) where T : Component => component.GetComponent<T>() != null;

    [ScriptMember] public static bool HasComponent(this Component component, Type type) => component.GetComponent(type) != null;

    /// <summary>The first such component on the object or its ancestors, inactive ones included.</summary>
    public static T? GetComponentInParentHard<T>(this Component? component) where T : Component =>
        (component != null ? component.GameObject : null).GetComponentInParentHard<T>();
}
