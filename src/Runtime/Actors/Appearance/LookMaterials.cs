using Brennik;

/// <summary>
/// The looks of a model: post effects, fades, flashes and dissolves write together to stand-ins for its materials. So each can end without
/// taking the others along, and a change of costume or colour in the meantime stays.
/// </summary>
internal sealed class LookMaterials
{
    /// <summary>The looks that are switched on, the newest last, each with the order in which it was.</summary>
    private readonly List<(IMaterialWriter Writer, long Order)> writers = [];

    private readonly Dictionary<Renderer, MaterialLayer> layers = [];

    /// <summary>The materials to which scripts have given a post effect of their own, which covers those that are older.</summary>
    private readonly Dictionary<Material, long> scriptEffects = [];

    private List<ActorRender.RenderItem> items = [];
    private long newestOrder;

    /// <summary>Sets the renderers. Those that are left out lose the looks.</summary>
    public void SetItems(List<ActorRender.RenderItem> newItems)
    {
        Release();
        items = newItems;
        Apply();
    }

    /// <summary>Writes a look over the others, or writes it again.</summary>
    public void Show(IMaterialWriter writer)
    {
        writers.RemoveAll(item => item.Writer == writer);
        writers.Add((writer, ++newestOrder));
        Apply();
        ForEach(writer, static (material, look) => look.Write(material));
    }

    public void Hide(IMaterialWriter writer)
    {
        if (writers.RemoveAll(item => item.Writer == writer) == 0)
            return;
        if (writers.Count == 0)
            Release();
        foreach (var layer in layers.Values)
            layer.Remake();
    }

    /// <summary>Changes a value of all stand-ins.</summary>
    public void ForEach<T>(T value, Action<Material, T> write)
    {
        foreach (var layer in layers.Values)
        {
            foreach (var material in layer.StandIns)
                write(material, value);
        }
    }

    /// <summary>Takes the looks off the renderers.</summary>
    public void Release()
    {
        foreach (var layer in layers.Values)
            layer.Clear();
        layers.Clear();
        scriptEffects.Clear();
        OptimizeShaderKeywordAsset.Switched -= OnScriptEffect;
    }

    private void Apply()
    {
        if (writers.Count == 0)
            return;
        if (layers.Count == 0)
            OptimizeShaderKeywordAsset.Switched += OnScriptEffect;
        foreach (var item in items)
        {
            if (item.renderer == null)
                continue;
            if (!layers.TryGetValue(item.renderer, out var layer))
                layers.Add(item.renderer, layer = new MaterialLayer(StandInFor, MaterialRank.Look));
            layer.Set(item.renderer);
        }
    }

    /// <summary>Materials with filtered shaders have no looks.</summary>
    private Material StandInFor(Material original, int slot)
    {
        if (!MaterialMgr.Instance.MayChange(original))
            return original;
        var standIn = Material.StandInFor(original);
        var scriptEffect = scriptEffects.GetValueOrDefault(original);
        foreach (var (writer, order) in writers)
        {
            if (writer.PostEffect == 0 || order > scriptEffect)
                writer.Write(standIn);
        }
        return standIn;
    }

    /// <summary>A script has switched a post effect of a material itself, or off the one that shows: it covers the looks until the next is shown.</summary>
    private void OnScriptEffect(Material material, int mask, bool isOn)
    {
        var newest = writers.FindLast(static item => item.Writer.PostEffect != 0).Writer;
        if (newest is null || (!isOn && (newest.PostEffect & ~mask) != 0))
            return;
        foreach (var layer in layers.Values)
        {
            if (!layer.Changes(material))
                continue;
            scriptEffects[material] = newestOrder;
            layer.Remake();
        }
    }
}
