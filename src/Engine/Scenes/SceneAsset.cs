namespace Engine;

/// <summary>What a scene is made from. Scenes in bundles are one kind, scenes that a program builds in code another.</summary>
public abstract class SceneAsset : EngineObject
{
    /// <summary>Makes the objects of the scene; none of them is awake when this returns.</summary>
    /// <returns>The roots in order.</returns>
    public abstract IReadOnlyList<GameObject> Build();

    /// <summary>Starts to load what the scene needs, so that making its objects takes little time; none if there is nothing to wait for.</summary>
    internal virtual AsyncOperation? Prepare() => null;
}
