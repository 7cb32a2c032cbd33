/// <summary>The materials of a skinned part, one for each quality.</summary>
[Saved]
public struct RenderItem
{
    public Material? highMaterial;
    public Material? midMaterial;
    public Material? lowMaterial;
    public Material? uiMaterial;
    public bool notCastShadow;
}
