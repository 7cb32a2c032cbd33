namespace Brennik;

/// <summary>Searches and changes on a game object that the engine itself doesn't offer.</summary>
public static class GameObjectExtensions
{
    private static readonly PerGame<List<GameObject>> Kept = new(static () => [], static kept => kept.ForEach(EngineObject.Destroy));

    /// <summary>Makes a root object survive the loading of other scenes until the game starts again, with all below it and what leaves it without a new parent.</summary>
    [ScriptMember("KeepAcrossScenes")]
    public static void KeepInGame(this GameObject gameObject)
    {
        gameObject.KeepAcrossScenes();
        Kept.Value.Add(gameObject);
    }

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
