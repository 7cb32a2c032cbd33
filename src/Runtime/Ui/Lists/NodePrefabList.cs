/// <summary>An authored list of prefabs for scripts to read.</summary>
[ScriptType]
public sealed class NodePrefabList : Behaviour
{
    [ScriptMember] public List<NodePrefabElement> nodeList = [];

    /// <summary>The object under which an editor previews the prefabs.</summary>
    public GameObject? nodeRoot;

    /// <summary>An editor preview command, which scripts may call; it has no effect in the running game.</summary>
    [ScriptMember]
    public void InstantiateAllNodeInEditor()
    {
    }

    /// <inheritdoc cref="InstantiateAllNodeInEditor"/>
    [ScriptMember]
    public void DestroyAllNodeInEditor()
    {
    }
}
