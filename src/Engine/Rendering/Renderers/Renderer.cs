namespace Engine;

/// <summary>The base of everything that cameras draw: bounds, materials and what sorts and filters it.</summary>
[ScriptType("Engine.Renderer")]
public abstract partial class Renderer : Component
{
    public const uint DefaultRenderingLayers = 1;

    private bool enabled = true;
    private Views hiddenFrom;
    private RenderingLayers renderingLayers = new(Which: 0, DefaultRenderingLayers);
    private int slot = -1;
    private bool drawsAreCurrent;

    protected Renderer() => (ShadowCasting, LightmapIndex, LightmapScaleOffset) = (ShadowCasting.On, -1, new(1f, 1f, 0f, 0f));

    [Saved, ScriptMember]
    public bool Enabled
    {
        get => enabled;
        set
        {
            enabled = value;
            if (IsAttached)
                SyncEnabledState();
        }
    }

    /// <summary>Hides the renderer from all views, whatever <see cref="Enabled"/> says. True while it is hidden from any.</summary>
    public bool ForceRenderingOff
    {
        get => hiddenFrom != Views.None;
        set => HiddenState.Write(this, value ? Views.All : Views.None);
    }

    /// <summary>The world-space bounding box.</summary>
    [ScriptMember]
    public Bounds Bounds => WorldBounds();

    /// <summary>Draws with a lower layer come first, whatever their orders are.</summary>
    [Saved, ScriptMember]
    public int SortingLayer
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Among transparent draws, lower orders come first.</summary>
    [Saved, ScriptMember, Overridable(nameof(UpdateSlot))]
    public partial int SortingOrder { get; set; }

    /// <summary>The rendering layers that passes filter renderers by.</summary>
    [Saved, ScriptMember]
    public uint RenderingLayerMask
    {
        get => renderingLayers.On;
        set => LayersState.Write(this, new RenderingLayers(Which: 0, value));
    }

    [Saved, ScriptMember, Overridable(nameof(UpdateSlot))]
    public partial ShadowCasting ShadowCasting { get; set; }

    [Saved, ScriptMember]
    public bool ReceiveShadows
    {
        get;
        set => Change(ref field, value);
    } = true;

    /// <summary>Without this it gets the ambient light even inside a <see cref="LightProbeGrid"/>.</summary>
    [Saved]
    public bool UseLightProbes
    {
        get;
        set => Change(ref field, value);
    } = true;

    /// <summary>Without this it reflects the scene's default reflection even inside a <see cref="ReflectionProbe"/>.</summary>
    [Saved]
    public bool UseReflectionProbes
    {
        get;
        set => Change(ref field, value);
    } = true;

    /// <summary>The index into the <see cref="LightmapTable"/>; −1 if it isn't lightmapped.</summary>
    [Saved, ScriptMember, Overridable(nameof(UpdateSlot))]
    public partial int LightmapIndex { get; set; }

    [Saved, ScriptMember, Overridable(nameof(UpdateSlot))]
    public partial System.Numerics.Vector4 LightmapScaleOffset { get; set; }

    /// <summary>True if any camera drew it in the last frame.</summary>
    [ScriptMember] public bool IsVisible => slot >= 0 && RendererTable.LastVisibleFrame(slot) >= Time.FrameCount - 1;

    internal override bool IsSelfEnabled => enabled;

    /// <inheritdoc cref="HiddenState"/>
    internal Views HiddenFrom => hiddenFrom;

    /// <summary>Draws of one canvas keep this order; 0 elsewhere.</summary>
    internal virtual int Sequence => 0;

    /// <summary>The point by which transparent draws are sorted; the centre of the bounds unless a kind of renderer says otherwise.</summary>
    internal virtual System.Numerics.Vector3 SortPoint(in Bounds bounds) => bounds.Center;

    /// <summary>Computes the world-space bounding box.</summary>
    private protected abstract Bounds WorldBounds();

    /// <summary>Lists the sub-meshes to draw, each with its material.</summary>
    private protected abstract void CollectDraws(List<SubMeshDraw> draws);

    /// <summary>Adds a draw for each sub-mesh, with the material of the same index.</summary>
    private protected void CollectSubMeshes(Mesh mesh, List<SubMeshDraw> draws)
    {
        // Without any materials every sub-mesh gets the default one; otherwise sub-meshes without a material aren't drawn.
        var count = materials.Length == 0 ? mesh.SubMeshCount : Math.Min(mesh.SubMeshCount, materials.Length);
        for (var i = 0; i < count; i++)
        {
            var material = i < materials.Length ? materials[i] : null;
            draws.Add(new SubMeshDraw(mesh, i, material != null ? material : DefaultMaterials.Surface));
        }
    }

    /// <summary>The local-to-world matrix that the sub-meshes are drawn with.</summary>
    private protected virtual ref readonly Matrix4 DrawMatrix => ref Transform.LocalToWorld;

    /// <summary>Call this when the mesh or the materials have changed.</summary>
    private protected void MarkDrawsDirty()
    {
        drawsAreCurrent = false;
        UpdateSlot();
    }

    /// <summary>Writes what has changed into the table. Called before culling.</summary>
    internal void WriteTo(RendererTable.Writer row)
    {
        if (!drawsAreCurrent)
        {
            drawsAreCurrent = true;
            var draws = ListPool<SubMeshDraw>.Take();
            CollectDraws(draws);
            row.SetDraws(draws);
            ListPool<SubMeshDraw>.Return(draws);
        }
        row.Set(this, WorldBounds(), DrawMatrix);
    }

    /// <summary>The layer that cameras test against their culling masks.</summary>
    internal virtual int CullingLayer => GameObject.Layer;

    private protected override void OnMoved() => UpdateSlot();

    private protected override void OnLayerChanged() => UpdateSlot();

    protected override void OnEnable()
    {
        drawsAreCurrent = false;
        slot = RendererTable.Add(this);
    }

    protected override void OnDisable()
    {
        RendererTable.Remove(slot);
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
            RendererTable.MarkDirty(slot);
    }
}
