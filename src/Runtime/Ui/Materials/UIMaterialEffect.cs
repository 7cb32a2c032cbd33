namespace Brennik;

/// <summary>
/// Draws the graphic on its object with a shared effect material. Grey, blur, bevel and overlay components add it and each write
/// their part of its key, so that they combine into one material.
/// </summary>
public sealed class UIMaterialEffect : Behaviour, IMaterialModifier
{
    private static readonly int GrayLerpId = Shader.Id("_GrayLerp");

    private Graphic? graphic;
    private UIEffectMaterialKey materialKey;
    private Material? material;

    /// <summary>The effects added to a material that does something of its own, such as an outline.</summary>
    private Material? variant;

    private Material? variantBase;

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
        if (!Enabled || !materialKey.HasEffect)
            return baseMaterial;
        if (baseMaterial != null && !materialKey.NeedsOwnShader && baseMaterial.Shader.HasProperty(GrayLerpId))
            return VariantOf(baseMaterial);
        if (material == null)
            material = UIEffectMaterials.Get(materialKey);
        return material != null ? material : baseMaterial;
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

    private Material VariantOf(Material baseMaterial)
    {
        if (variant != null && variantBase == baseMaterial)
            return variant;
        Destroy(variant);
        (variant, variantBase) = (Material.DerivedFrom(baseMaterial), baseMaterial);
        variant.HideFlags = HideFlags.DontUnload;
        materialKey.WriteTo(variant);
        return variant;
    }

    private void ReleaseMaterial()
    {
        Destroy(variant);
        variant = variantBase = null;
        if (material != null)
            UIEffectMaterials.Free(material);
        material = null;
    }
}
