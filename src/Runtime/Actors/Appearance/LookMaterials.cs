using Brennik;

/// <summary>
/// Variants of a model's materials, which lie over whatever its renderers have. Post effects, fades, flashes and dissolves write to them
/// together, so each can end without taking the others along, and a change of costume or colour in the meantime stays.
/// </summary>
internal sealed class LookMaterials
{
    /// <summary>Those that are switched on, the newest last.</summary>
    private readonly List<IMaterialWriter> writers = [];

    private readonly Dictionary<Renderer, Layer> layers = [];
    private List<ActorRender.RenderItem> items = [];
    private bool isListening;

    /// <summary>The variants of all renderers. Materials with filtered shaders have none.</summary>
    public List<Material> Materials { get; } = [];

    /// <summary>Sets the renderers. Those that are left out lose the look.</summary>
    public void SetItems(List<ActorRender.RenderItem> newItems)
    {
        Release();
        items = newItems;
        Follow();
    }

    /// <summary>Writes a look over the others, or writes it again.</summary>
    public void Show(IMaterialWriter writer)
    {
        writers.Remove(writer);
        writers.Add(writer);
        if (Follow())
            return;
        foreach (var material in Materials)
            writer.Write(material);
    }

    public void Hide(IMaterialWriter writer)
    {
        if (!writers.Remove(writer))
            return;
        Release();
        Follow();
    }

    /// <summary>Takes over changes of the materials below. Returns whether there were any, after which all looks have been written.</summary>
    public bool Follow()
    {
        if (writers.Count == 0)
            return false;
        var hasChanged = false;
        foreach (var item in items)
            hasChanged |= item.renderer != null && Follow(item.renderer);
        if (!hasChanged)
            return false;
        if (!isListening)
        {
            isListening = true;
            MaterialMgr.Instance.Replaced += OnReplaced;
        }
        Materials.Clear();
        foreach (var layer in layers.Values)
            Materials.AddRange(layer.Variants);
        return true;
    }

    /// <summary>Takes the variants off the renderers.</summary>
    public void Release()
    {
        foreach (var layer in layers.Values)
        {
            layer.Hold.Clear();
            layer.DestroyVariants();
        }
        layers.Clear();
        Materials.Clear();
        if (isListening)
            MaterialMgr.Instance.Replaced -= OnReplaced;
        isListening = false;
    }

    /// <summary>The frame that is drawn next mustn't show the old materials on a new part.</summary>
    private void OnReplaced(Renderer renderer)
    {
        if (layers.ContainsKey(renderer))
            Follow();
    }

    private bool Follow(Renderer renderer)
    {
        var parents = Renderer.MaterialsState.OwnValue(renderer);
        if (!layers.TryGetValue(renderer, out var layer))
            layers.Add(renderer, layer = new Layer());
        else if (ReferenceEquals(layer.Parents, parents) && layer.Hold.IsSet)
            return false;
        layer.DestroyVariants();
        layer.Parents = parents;
        var shown = new Material[parents.Length];
        for (var slot = 0; slot < shown.Length; slot++)
        {
            shown[slot] = parents[slot];
            if (!MaterialMgr.Instance.MayChange(parents[slot]))
                continue;
            shown[slot] = Material.DerivedFrom(parents[slot]);
            layer.Variants.Add(shown[slot]);
            foreach (var writer in writers)
                writer.Write(shown[slot]);
        }
        layer.Hold.Set(renderer, shown);
        return true;
    }

    /// <summary>What lies over the materials of one renderer.</summary>
    private sealed class Layer
    {
        public readonly Override<Renderer, Material[]> Hold = new(Renderer.MaterialsState);
        public readonly List<Material> Variants = [];
        public Material[]? Parents;

        public void DestroyVariants()
        {
            foreach (var variant in Variants)
                EngineObject.Destroy(variant);
            Variants.Clear();
        }
    }
}
