/// <summary>One entry of a <see cref="NodePrefabList"/>.</summary>
[Saved]
[ScriptType]
public sealed class NodePrefabElement
{
    [ScriptMember] public GameObject? prefab;

    public NodePrefabElement()
    {
    }

    [ScriptMember] public NodePrefabElement(GameObject? prefab) => this.prefab = prefab;
}
