/// <summary>Holds the material sets of a skinned part's prefab.</summary>
[ScriptType]
public sealed class SkinActorRender : Behaviour
{
    [Saved("renderList")]
    public List<RenderItem> RenderList { get; private set; } = [];
}
