namespace SrpEngine;

/// <summary>What scripts see of components that attach a prefab instance to their object.</summary>
[ScriptType("SrpEngine.IGameObjectAttach")]
public class IGameObjectAttach : Behaviour
{
    /// <summary>The prefab.</summary>
    [ScriptMember]
    public virtual GameObject? attachPrefab => null;

    public virtual GameObject? LoadGameObject(string bundleName, string assetName) => null;
}
