namespace Engine;

/// <summary>The source of a scene: either stored in a bundle or built in code.</summary>
public abstract class SceneAsset : EngineObject
{
    /// <summary>Creates the scene's objects, all still inert.</summary>
    /// <returns>The roots in order.</returns>
    public abstract IReadOnlyList<GameObject> Build();

    /// <summary>Starts preloading the scene's dependencies; null if there is nothing to wait for.</summary>
    internal virtual AsyncOperation? Prepare() => null;
}
