using System.Diagnostics.CodeAnalysis;

namespace Engine;

// The materials and their property blocks.
public abstract partial class Renderer
{
    private Material[] materials = [];
    private PropertySheet? ownBlock;
    private PropertySheet? mergedBlock;
    private PropertySheet? shownBlock;

    /// <summary>The materials that layers have shown in place of others, which scripts may have read.</summary>
    private Dictionary<Material, Material>? replacements;

    /// <summary>Those that have shown ever since a script read them, and so still stand for the same.</summary>
    private HashSet<Material>? readReplacements;

    /// <summary>The shared materials, one for each sub-mesh. Both the getter and the setter copy the array.</summary>
    [Saved("materials"), AllowNull]
    public Material[] SharedMaterials
    {
        get => (Material[])materials.Clone();
        set
        {
            if (MaterialsState.OwnValue(this).AsSpan().SequenceEqual(value))
                return;
            MaterialsState.Write(this, Meant(value));
        }
    }

    public Material? SharedMaterial
    {
        get => materials.Length > 0 ? materials[0] : null;
        set => SharedMaterials = WithFirst(value);
    }

    /// <summary>The shared materials, one for each sub-mesh; the renderer's own <see cref="Materials"/> while it shows a look.</summary>
    // Scripts keep what they get, to change it or to put it back. A stand-in would end before.
    [ScriptMember("SharedMaterials"), AllowNull]
    public Material[] LastingMaterials
    {
        get
        {
            if (Array.Exists(materials, static material => material is { IsStandIn: true }))
                return Materials;
            foreach (var (shown, own) in materials.Zip(MaterialsState.OwnValue(this)))
            {
                if (!ReferenceEquals(shown, own) && (readReplacements ??= []).Add(shown))
                    (replacements ??= [])[shown] = own;
            }
            return SharedMaterials;
        }
        set => SharedMaterials = value;
    }

    /// <summary>The first of the shared materials.</summary>
    [ScriptMember("SharedMaterial")]
    public Material? LastingMaterial
    {
        get => LastingMaterials.FirstOrDefault();
        set => SharedMaterial = value;
    }

    /// <summary>Instances of the shared materials for this renderer alone, created on first access. Assigned ones count as shared.</summary>
    [ScriptMember, AllowNull]
    public Material[] Materials
    {
        get
        {
            var own = MaterialsState.OwnValue(this);
            if (Array.Exists(own, material => material != null && !IsInstance(material)))
            {
                own = Array.ConvertAll(own, material => material == null || IsInstance(material) ? material! : CreateInstance(material));
                MaterialsState.Write(this, own);
            }
            return (Material[])own.Clone();
        }
        set => SharedMaterials = value;
    }

    /// <summary>The first of <see cref="Materials"/>.</summary>
    [ScriptMember]
    public Material? Material
    {
        get => materials.Length > 0 ? Materials[0] : null;
        set => SharedMaterial = value;
    }

    internal PropertySheet? Block => shownBlock is { IsEmpty: false } ? shownBlock : null;

    private protected Material?[] MaterialList => materials;

    /// <summary>A copy of a material for this renderer alone. Once it is assigned, <see cref="Materials"/> returns it as it is.</summary>
    public Material CreateInstance(Material material) => new(material) { Name = material.Name + " (Instance)", Owner = this };

    /// <summary>Overrides material properties for this renderer. The block's values are copied.</summary>
    [ScriptMember]
    public void SetPropertyBlock(PropertyBlock? values)
    {
        if (values is null || values.IsEmpty)
        {
            ownBlock?.Clear();
        }
        else
        {
            if (ownBlock?.Version == values.Values.Version)
                return;
            ownBlock ??= new PropertySheet();
            ownBlock.CopyFrom(values.Values);
        }
        BlockState.Refresh(this);
    }

    [ScriptMember]
    public void GetPropertyBlock(PropertyBlock values)
    {
        values.Clear();
        if (ownBlock is not null)
            values.Values.CopyFrom(ownBlock);
    }

    /// <summary>A clone gets instances of its own, since those of the original end with it or with its next costume.</summary>
    protected internal override void OnCloned(Component original)
    {
        var source = (Renderer)original;
        if (Array.Exists(MaterialsState.OwnValue(source), source.IsInstance))
            _ = Materials;
    }

    private bool IsInstance(Material? material) => material is { Owner: var owner } && ReferenceEquals(owner, this);

    private void ShowBlock(PropertySheet? merged)
    {
        shownBlock = merged ?? ownBlock;
        UpdateSlot();
    }

    /// <summary>Who puts back what he has read from the renderer may have read what a layer shows. He means the material below.</summary>
    private Material[] Meant(Material[]? materials) => Array.ConvertAll(materials ?? [], material =>
        ReferenceEquals(material, null) ? null! : replacements?.GetValueOrDefault(material) is { } original ? original.Meant : material.Meant);

    private Material[] WithFirst(Material? material) => [.. Meant([material!]), .. MaterialsState.OwnValue(this).Skip(1)];

    private void ApplyMaterials(Material[] value)
    {
        if (materials.AsSpan().SequenceEqual(value))
        {
            materials = value;
            return;
        }
        materials = value;
        readReplacements?.IntersectWith(value);
        MarkDrawsDirty();
    }
}
