namespace Engine;

/// <summary>The base of everything that cameras draw: bounds, materials and what sorts and filters it.</summary>
[ScriptType("Engine.Renderer")]
public abstract class Renderer : Component
{
    public const uint DefaultRenderingLayers = 1;

    private bool enabled = true;
    private bool forceOff;
    private Material[] materials = [];
    private Material[]? ownMaterials;
    private PropertySheet? block;
    private int slot = -1;
    private bool partsAreCurrent;

    [Saved]
    [ScriptMember]
    public bool Enabled
    {
        get => enabled;
        set
        {
            enabled = value;
            if (GameObject is not null)
                FollowSwitches();
        }
    }

    /// <summary>Hides the renderer in every pass, whatever <see cref="Enabled"/> says.</summary>
    public bool ForceRenderingOff
    {
        get => forceOff;
        set
        {
            forceOff = value;
            UpdateSlot();
        }
    }

    /// <summary>Hides the renderer from the camera that is about to be drawn. Who sets it takes it back after that camera.</summary>
    public bool IsCulled
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>The box round what is drawn, in the world.</summary>
    public Bounds Bounds => WorldBounds();

    /// <summary>One for each part; reading gives a copy of the array, writing keeps one. They are shared with others.</summary>
    [Saved("materials")]
    [ScriptMember]
    public Material[] SharedMaterials
    {
        get => (Material[])materials.Clone();
        set
        {
            if (ownMaterials is null && materials.AsSpan().SequenceEqual(value))
                return;
            materials = (Material[])(value ?? []).Clone();
            ownMaterials = null;
            MarkParts();
        }
    }

    [ScriptMember]
    public Material? SharedMaterial
    {
        get => materials.Length > 0 ? materials[0] : null;
        set => SharedMaterials = value is null ? [] : [value, .. materials.AsSpan(Math.Min(1, materials.Length))];
    }

    /// <summary>Copies of the shared materials for this renderer alone, made when they are first asked for.</summary>
    [ScriptMember]
    public Material[] Materials
    {
        get
        {
            if (ownMaterials is null)
            {
                ownMaterials = [.. materials.Select(static material => material != null ? new Material(material) { Name = material.Name + " (Instance)" } : null!)];
                materials = ownMaterials;
                MarkParts();
            }
            return (Material[])ownMaterials.Clone();
        }
        set
        {
            SharedMaterials = value;
            ownMaterials = materials;
        }
    }

    /// <summary>The first of <see cref="Materials"/>.</summary>
    [ScriptMember]
    public Material? Material
    {
        get => materials.Length > 0 ? Materials[0] : null;
        set => Materials = value is null ? [] : [value, .. materials.AsSpan(Math.Min(1, materials.Length))];
    }

    /// <summary>Draws with a lower layer come first, whatever their orders are.</summary>
    [Saved]
    [ScriptMember]
    public int SortingLayer
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Among transparent draws, lower orders come first.</summary>
    [Saved]
    [ScriptMember]
    public int SortingOrder
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Passes choose renderers by these bits.</summary>
    [Saved]
    public uint RenderingLayerMask
    {
        get;
        set => Change(ref field, value);
    } = DefaultRenderingLayers;

    [Saved]
    public ShadowCasting ShadowCasting
    {
        get;
        set => Change(ref field, value);
    } = ShadowCasting.On;

    [Saved]
    [ScriptMember]
    public bool ReceiveShadows
    {
        get;
        set => Change(ref field, value);
    } = true;

    /// <summary>The place in the scene's list of lightmaps; −1 for none.</summary>
    [Saved]
    public int LightmapIndex
    {
        get;
        set => Change(ref field, value);
    } = -1;

    [Saved]
    public System.Numerics.Vector4 LightmapScaleOffset
    {
        get;
        set => Change(ref field, value);
    } = new(1f, 1f, 0f, 0f);

    /// <summary>True if any camera drew it in the last frame.</summary>
    [ScriptMember] public bool IsVisible => slot >= 0 && RendererTable.LastSeen(slot) >= Time.FrameCount - 1;

    internal override bool SwitchedOn => enabled;

    internal PropertySheet? Block => block is { IsEmpty: false } ? block : null;

    internal bool IsHidden => forceOff || IsCulled;

    /// <summary>Draws of one canvas keep this order; 0 elsewhere.</summary>
    internal virtual int Sequence => 0;

    /// <summary>The point by which transparent draws are sorted; the centre of the bounds unless a kind of renderer says otherwise.</summary>
    internal virtual System.Numerics.Vector3 SortPoint(in Bounds bounds) => bounds.Center;

    private protected Material?[] MaterialList => materials;

    /// <summary>Sets values that go before the materials' for this renderer. It keeps a copy until others are set.</summary>
    public void SetPropertyBlock(PropertyBlock? values)
    {
        if (values is null || values.IsEmpty)
        {
            block?.Clear();
        }
        else
        {
            if (block?.Version == values.Values.Version)
                return;
            block ??= new PropertySheet();
            block.CopyFrom(values.Values);
        }
        UpdateSlot();
    }

    public void GetPropertyBlock(PropertyBlock values)
    {
        values.Clear();
        if (block is not null)
            values.Values.CopyFrom(block);
    }

    /// <summary>The box round what is drawn now.</summary>
    private protected abstract Bounds WorldBounds();

    /// <summary>Lists the parts that are drawn, each with its material.</summary>
    private protected abstract void CollectParts(List<DrawPart> parts);

    /// <summary>Where the parts are placed.</summary>
    private protected virtual ref readonly Matrix4 Placement => ref Transform.LocalToWorld;

    /// <summary>The parts have changed: another mesh or other materials.</summary>
    private protected void MarkParts()
    {
        partsAreCurrent = false;
        UpdateSlot();
    }

    /// <summary>Writes what has changed into the table. Called before culling.</summary>
    internal void WriteTo(RendererTable.Writer row)
    {
        if (!partsAreCurrent)
        {
            partsAreCurrent = true;
            var parts = ListPool<DrawPart>.Take();
            CollectParts(parts);
            row.SetParts(parts);
            ListPool<DrawPart>.Return(parts);
        }
        row.Set(this, WorldBounds(), Placement);
    }

    private protected override void OnMoved() => UpdateSlot();

    private protected override void OnLayerChanged() => UpdateSlot();

    protected override void OnEnable()
    {
        partsAreCurrent = false;
        slot = RendererTable.Join(this);
    }

    protected override void OnDisable()
    {
        RendererTable.Leave(slot);
        slot = -1;
    }

    private void Change<T>(ref T field, T value)
    {
        field = value;
        UpdateSlot();
    }

    private void UpdateSlot()
    {
        if (slot >= 0)
            RendererTable.MarkChanged(slot);
    }
}
