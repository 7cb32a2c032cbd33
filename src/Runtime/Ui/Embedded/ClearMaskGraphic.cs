/// <summary>An invisible graphic that zeroes the stencil buffer, to end a mask after the renderers inside it have drawn.</summary>
public sealed class ClearMaskGraphic : Graphic, IMaterialModifier
{
    private Material? m_UnmaskMaterial;

    /// <summary>How many models and effects rely on this graphic.</summary>
    internal int Users { get; set; }

    /// <summary>The bits that it zeroes: once a mask uses it, only that one's own, since renderers in the masks around may draw later.</summary>
    internal int Bits
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            MarkMaterialDirty();
        }
    } = 255;

    /// <summary>Whether a model or effect made the object, which then goes with its last user.</summary>
    internal bool IsGenerated { get; set; }

    public Material? ModifyMaterial(Material? material)
    {
        var next = material == null ? null : StencilMaterials.Take(material, 1, StencilOperation.Zero, Comparison.Always, colorMask: 0, writeMask: Bits);
        StencilMaterials.Release(m_UnmaskMaterial);
        return m_UnmaskMaterial = next;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        RaycastTarget = false;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        StencilMaterials.Release(m_UnmaskMaterial);
        m_UnmaskMaterial = null;
    }
}
