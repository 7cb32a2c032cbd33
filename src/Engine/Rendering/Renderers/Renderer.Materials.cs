using System.Diagnostics.CodeAnalysis;

namespace Engine;

// The materials and their property blocks.
public abstract partial class Renderer
{
    private Material[] materials = [];
    private PropertySheet? ownBlock;
    private PropertySheet? mergedBlock;
    private PropertySheet? shownBlock;

    /// <summary>The shared materials, one for each sub-mesh. While the renderer shows a look, scripts get its own <see cref="Materials"/>.</summary>
    [Saved("materials"), ScriptMember, Overridable(State = nameof(MaterialsState)), AllowNull]
    public Material[] SharedMaterials
    {
        get => [.. LastingMaterials];
        set => MaterialsState.Write(this, value ?? []);
    }

    /// <summary>The first of the shared materials.</summary>
    [ScriptMember, Overridable(State = nameof(MaterialsState))]
    public Material? SharedMaterial
    {
        get => LastingMaterials.FirstOrDefault();
        set => SharedMaterials = [value!, .. MaterialsState.OwnValue(this).Skip(1)];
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
        get => Materials.FirstOrDefault();
        set => SharedMaterial = value;
    }

    internal PropertySheet? Block => shownBlock is { IsEmpty: false } ? shownBlock : null;

    /// <summary>What others may keep. Stand-ins end with the look that they belong to.</summary>
    private Material[] LastingMaterials => ShowsLook ? MaterialsState.OwnValue(this) : materials;

    private bool ShowsLook => Array.Exists(materials, static material => material is { IsStandIn: true });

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

    private void ApplyMaterials(Material[] value)
    {
        var isSame = materials.AsSpan().SequenceEqual(value);
        materials = value;
        if (!isSame)
            MarkDrawsDirty();
    }
}
