namespace Engine;

/// <summary>One recorded command. Each kind uses the fields that it needs.</summary>
internal struct Command
{
    public CommandKind Kind;
    public bool Flag1, Flag2;

    /// <summary>Property id, keyword id, pass or mip level.</summary>
    public int Id;

    /// <summary>Sub-mesh, kernel or filter mode.</summary>
    public int Part;

    /// <summary>The first of the command's matrices, vectors or copies, and how many it has; or a byte offset.</summary>
    public int First, Count;

    public TargetId Target, Source;
    public PropertyValue Value;
    public RenderTextureDescriptor Descriptor;
    public Texture? Texture;
    public Mesh? Mesh;
    public MaterialState? Material;
    public ComputeShader? Compute;
    public PropertySheet? Block;
    public GraphicsBuffer? Buffer;
    public Action<ReadbackResult>? Callback;
    public string? Label;
}
