/// <summary>Tells scripts which materials an object's parts take while it hides the player.</summary>
[ScriptType]
public sealed class OcclusionObject : Behaviour
{
    [Saved("items"), ScriptMember] public OcclusionItme[] Items { get; private set; } = [];

    /// <summary>One part and its see-through material.</summary>
    [Saved, ScriptType("OcclusionObject.OcclusionItme", HasNew = true)]
    public struct OcclusionItme
    {
        [ScriptMember] public GameObject? renderer;

        [ScriptMember] public Material? occlusionMaterial;
    }
}
