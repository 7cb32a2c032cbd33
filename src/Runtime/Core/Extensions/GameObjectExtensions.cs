namespace Brennik;

/// <summary>Searches and changes on a game object that the engine itself doesn't offer.</summary>
public static class GameObjectExtensions
{
    [ScriptMember]
    public static Component GetOrAddComponent(this GameObject gameObject, Type type)
    {
        var found = gameObject.GetComponent(type);
        return found != null ? found : gameObject.AddComponent(type);
    }

    public static bool HasComponent<T>(this GameObject gameObject) where T : Component => gameObject.GetComponent<T>() != null;

    [ScriptMember] public static bool HasComponent(this GameObject gameObject, Type type) => gameObject.GetComponent(type) != null;

    /// <summary>The first such component on the object or its ancestors, inactive ones included.</summary>
    public static T? GetComponentInParentHard<T>(this GameObject? gameObject) where T : Component
    {
        Log.Assert(gameObject != null);
        return gameObject != null ? gameObject.GetComponentInParent<T>(includeInactive: true) : null;
    }

    [ScriptMember]
    public static void SetLayerRecursively(this GameObject gameObject, int layer)
    {
        gameObject.Layer = layer;
        var transform = gameObject.Transform;
        for (var i = 0; i < transform.ChildCount; i++)
            transform.GetChild(i).GameObject.SetLayerRecursively(layer);
    }
}
