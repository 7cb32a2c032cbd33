namespace Engine;

/// <summary>One sub-mesh of a renderer with one pass of its material, queued for sorting and submission.</summary>
internal struct DrawItem
{
    public int Slot;
    public SubMeshDraw Draw;
    public MaterialState Material;
    public ShaderPass Pass;
    public PropertySheet? Block;
    public InstancedLayout Layout;

    /// <summary>The depth pre-pass has left it out.</summary>
    public bool LacksDepth;
}
