namespace Brennik;

/// <summary>
/// Gives the renderer on its object variants of its materials, chosen by keywords and a render queue. Materials shared with others are
/// never changed for the sake of one renderer.
/// </summary>
[ScriptType]
public sealed class BrennikRenderer : Behaviour
{
    private static readonly LinkedList<RenderEffectManager> effectManagers = new();

    private ShaderKeywords keywords;
    private LinkedListNode<BrennikRenderer>? customCullNode;
    private PropertyBlock? propertyBlock;
    private Material?[] appliedMaterials = [];
    private Renderer? engineRenderer;

    /// <summary>Hides it from a camera that sees none of its custom bounds.</summary>
    internal Override<Renderer, Views> Culled { get; } = new(Renderer.HiddenState);

    /// <summary>One for each sub-mesh; null leaves the renderer as it is.</summary>
    [Saved("materials"), ScriptMember]
    public Material?[]? Materials { get; set; }

    /// <summary>The render queue of all sub-meshes; −1 keeps the materials' own.</summary>
    [Saved("renderQueue"), ScriptMember]
    public int RenderQueue { get; set; } = -1;

    /// <summary>Set if it never moves, so the static effects that apply to it can be cached.</summary>
    [Saved("isStatic"), ScriptMember]
    public bool IsStatic { get; set; }

    /// <summary>See <see cref="SetCustomBounds"/>.</summary>
    [ScriptMember]
    public Bounds[]? CustomBounds { get; private set; }

    [ScriptMember]
    public Renderer? EngineRenderer => engineRenderer = engineRenderer.OrNull() ?? GetComponent<Renderer>();

    /// <summary>Values for this renderer alone.</summary>
    [ScriptMember]
    public PropertyBlock PropertyBlock => propertyBlock ??= new PropertyBlock();

    /// <summary>Sets these values no longer. The renderer keeps them until it gets others.</summary>
    [ScriptMember]
    public void ClearPropertyBlock() => propertyBlock = null;

    /// <summary>Enables a keyword from the next frame on.</summary>
    [ScriptMember]
    public void SetKeyword(int keyword) => keywords.SetKeyword(keyword);

    [ScriptMember]
    public void UnsetKeyword(int keyword) => keywords.UnsetKeyword(keyword);

    /// <summary>Has cameras with a <see cref="CullingCamera"/> draw the renderer only if they see one of these boxes.</summary>
    [ScriptMember]
    public void SetCustomBounds(Bounds[] bounds)
    {
        CustomBounds = bounds;
        RegisterForCulling();
    }

    [ScriptMember]
    public void ClearCustomBounds()
    {
        CustomBounds = null;
        UnregisterFromCulling();
    }

    [ScriptMember]
    public RenderEffect[] FindAllEffect() => [];

    // Only editors have default materials to offer.
    [ScriptMember]
    public void SetDefaultMaterial()
    {
    }

    [ScriptMember]
    public void AddDefaultMaterial()
    {
    }

    public static LinkedListNode<RenderEffectManager> RegisterEffectManager(RenderEffectManager manager) => effectManagers.AddLast(manager);

    public static void UnregisterEffectManager(LinkedListNode<RenderEffectManager> node) => effectManagers.Remove(node);

    protected override void OnCreate() => Apply();

    protected override void OnEnable()
    {
        if (CustomBounds is not null)
            RegisterForCulling();
    }

    protected override void OnDisable() => UnregisterFromCulling();

    protected override void OnDestroy()
    {
        foreach (var manager in effectManagers)
            manager.Forget(this);
    }

    protected override void OnWillRender() => Apply();

    private void Apply()
    {
        if (Materials is null || EngineRenderer is not { } target || target == null)
            return;
        var wanted = keywords;
        foreach (var manager in effectManagers)
            manager.SetupRenderer(this, ref wanted, ref propertyBlock);
        target.SharedMaterials = (RenderQueue != -1 || !wanted.IsEmpty ? FindVariants(Materials, wanted) : Materials)!;
        if (propertyBlock is not null)
            target.SetPropertyBlock(propertyBlock);
    }

    private Material?[] FindVariants(Material?[] materials, ShaderKeywords wanted)
    {
        if (appliedMaterials.Length != materials.Length)
            appliedMaterials = new Material?[materials.Length];
        for (var i = 0; i < materials.Length; i++)
            appliedMaterials[i] = materials[i] is { } origin && origin != null ? RendererMaterialCache.Instance.GetMaterial(origin, RenderQueue, wanted) : null;
        return appliedMaterials;
    }

    private void RegisterForCulling() => customCullNode ??= CullingManager.Instance.RegisterRenderer(this);

    private void UnregisterFromCulling()
    {
        if (customCullNode is not { } node)
            return;
        customCullNode = null;
        CullingManager.Instance.UnregisterRenderer(node);
    }
}
