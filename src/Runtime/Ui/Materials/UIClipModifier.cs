/// <summary>Draws the graphic beside it with the shader keyword ENABLE_UI_CLIP, for shaders that make clipping optional.</summary>
public sealed class UIClipModifier : Behaviour, IMaterialModifier
{
    private readonly KeywordVariant variant = new("ENABLE_UI_CLIP");

    public Material? ModifyMaterial(Material? material) => variant.Of(material);

    protected override void OnCreate() => GetComponent<Graphic>().OrNull()?.MarkMaterialDirty();

    protected override void OnDestroy()
    {
        variant.Release();
        GetComponent<Graphic>().OrNull()?.MarkMaterialDirty();
    }
}
