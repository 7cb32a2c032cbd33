/// <summary>Tells scripts which materials an object's parts take while it hides the player.</summary>
[ScriptType]
public sealed class OcclusionObject : Behaviour
{
    [Saved] private OcclusionItme[] items = [];

    [ScriptMember] public OcclusionItme[] Items => items;

    /// <summary>One part and its see-through material.</summary>
    [Saved]
    [ScriptType("OcclusionObject.OcclusionItme", HasNew = true)]
    public struct OcclusionItme
    {
        [ScriptMember] public GameObject? renderer;

        [ScriptMember] public Material? occlusionMaterial;
    }
}
