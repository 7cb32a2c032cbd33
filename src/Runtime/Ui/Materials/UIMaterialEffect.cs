namespace Brennik;

/// <summary>
/// Draws the graphic on its object with a shared effect material. Grey, blur, bevel and overlay components add it and each write
/// their part of its key, so that they combine into one material.
/// </summary>
public sealed class UIMaterialEffect : Behaviour, IMaterialModifier
{
    private Graphic? graphic;
    private UIEffectMaterialKey materialKey;
    private Material? material;

    internal UIEffectMaterialKey MaterialKey
    {
        get => materialKey;
        set
        {
            if (materialKey == value)
                return;
            materialKey = value;
            ReleaseMaterial();
        }
    }

    public Material? ModifyMaterial(Material? baseMaterial)
    {
        var result = baseMaterial;
        if (Enabled)
        {
            if (material == null)
                material = UIEffectMaterials.Get(materialKey);
            if (material != null)
                result = material;
        }
        // The graphic's stencil step has already run on the material that was just replaced.
        return graphic is MaskableGraphic maskable ? maskable.ModifyMaterial(result) : result;
    }

    /// <summary>The cached effect, or else the one on the owner's object, which is added if it is missing.</summary>
    internal static UIMaterialEffect Of(Component owner, ref UIMaterialEffect? cached)
    {
        if (cached == null)
            cached = owner.GetOrAddComponent<UIMaterialEffect>();
        return cached;
    }

    /// <summary>Stores a key and has the graphic pick up its material.</summary>
    internal void Apply(in UIEffectMaterialKey key)
    {
        MaterialKey = key;
        MarkDirty();
    }

    internal void MarkDirty()
    {
        if (graphic != null)
            graphic.MarkMaterialDirty();
    }

    protected override void OnCreate() => graphic = GetComponent<Graphic>();

    protected override void OnEnable() => MarkDirty();

    protected override void OnDisable() => MarkDirty();

    protected override void OnDestroy()
    {
        ReleaseMaterial();
        MarkDirty();
    }

    private void ReleaseMaterial()
    {
        if (material != null)
            UIEffectMaterials.Free(material);
        material = null;
    }
}
