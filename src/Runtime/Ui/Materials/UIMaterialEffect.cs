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

    /// <summary>The key with the grey of the panel around the graphic.</summary>
    private UIEffectMaterialKey drawnKey;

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
            UpdateDrawnKey();
        }
    }

    /// <summary>How many panels around the graphic have greyed it.</summary>
    internal int GreyOwners
    {
        get;
        set
        {
            field = value;
            UpdateDrawnKey();
            MarkDirty();
        }
    }

    public Material? ModifyMaterial(Material? baseMaterial)
    {
        if (!Enabled || !drawnKey.HasEffect)
            return baseMaterial;
        if (!drawnKey.NeedsOwnShader && CanAddTo(baseMaterial))
            return VariantOf(baseMaterial!);
        if (material == null)
            material = UIEffectMaterials.Get(drawnKey);
        return material != null ? material : baseMaterial;
    }

    /// <summary>Whether the material's shader can add the steps of the effects to its own.</summary>
    internal static bool CanAddTo(Material? material) => material != null && material.Shader.HasProperty(GrayLerpId);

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

    internal void MarkDirty() => graphic.OrNull()?.MarkMaterialDirty();

    protected override void OnCreate() => graphic = GetComponent<Graphic>();

    protected override void OnEnable() => MarkDirty();

    protected override void OnDisable() => MarkDirty();

    protected override void OnDestroy()
    {
        ReleaseMaterial();
        MarkDirty();
    }

    private void UpdateDrawnKey()
    {
        drawnKey = GreyOwners > 0 ? materialKey with { GrayScale = UIGrayscale.FullGray } : materialKey;
        ReleaseMaterial();
    }

    private Material VariantOf(Material baseMaterial)
    {
        if (variant != null && variantBase == baseMaterial)
            return variant;
        Destroy(variant);
        (variant, variantBase) = (Material.DerivedFrom(baseMaterial), baseMaterial);
        variant.HideFlags = HideFlags.DontUnload;
        drawnKey.WriteTo(variant);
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
