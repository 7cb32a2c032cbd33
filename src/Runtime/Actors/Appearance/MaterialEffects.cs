using Brennik;

/// <summary>
/// The effects on a model's materials: post effects, fades, flashes and dissolves are all written to the same variants of the materials. So each
/// can end without taking the others along, and a change of costume or colour in the meantime stays.
/// </summary>
internal sealed class MaterialEffects
{
    /// <summary>The effects that are switched on, the newest last, each with the number of its start.</summary>
    private readonly List<(IMaterialEffect Effect, long Order)> effects = [];

    private readonly Dictionary<Renderer, MaterialLayer> layers = [];

    /// <summary>For renderers with a property block that has a colour, which covers that of the material.</summary>
    private readonly Dictionary<Renderer, PropertyOverride> fadedBlocks = [];

    private readonly PropertyBlock block = new();
    private readonly PropertyBlock fadedBlock = new();

    /// <summary>The materials to which scripts have given a post effect of their own, which covers those that are older.</summary>
    private readonly Dictionary<Material, long> scriptEffects = [];

    /// <summary>The parameters of effects that scripts have changed on a material, each with the number of the newest effect of that time.</summary>
    private readonly Dictionary<(Material Material, int Id), long> scriptValues = [];

    private IEnumerable<Renderer?> renderers = [];
    private long newestOrder;

    /// <summary>The alpha that a fade gives to the colours in the renderers' property blocks; null without one.</summary>
    public float? BlockAlpha
    {
        private get;
        set
        {
            field = value;
            FadeBlocks();
        }
    }

    /// <summary>Sets the renderers. Those that are left out lose the effects.</summary>
    public void SetRenderers(IEnumerable<Renderer?> newRenderers)
    {
        Release();
        renderers = newRenderers;
        Apply();
    }

    /// <summary>Writes an effect over the others, or writes it again.</summary>
    public void Show(IMaterialEffect effect)
    {
        effects.RemoveAll(item => item.Effect == effect);
        effects.Add((effect, ++newestOrder));
        Apply();
        ForEach(effect, static (material, shown) => shown.Write(material));
    }

    public void Hide(IMaterialEffect effect)
    {
        if (effects.RemoveAll(item => item.Effect == effect) == 0)
            return;
        if (effects.Count == 0)
            Release();
        foreach (var layer in layers.Values)
            layer.Remake();
    }

    /// <summary>Changes a value of all variants.</summary>
    public void ForEach<T>(T value, Action<Material, T> write)
    {
        foreach (var layer in layers.Values)
        {
            foreach (var material in layer.StandIns)
                write(material, value);
        }
    }

    /// <summary>Takes the effects off the renderers.</summary>
    public void Release()
    {
        foreach (var layer in layers.Values)
            layer.Clear();
        layers.Clear();
        foreach (var faded in fadedBlocks.Values)
            faded.Clear();
        fadedBlocks.Clear();
        scriptEffects.Clear();
        scriptValues.Clear();
        OptimizeShaderKeywordAsset.Switched -= OnScriptEffect;
    }

    private void Apply()
    {
        if (effects.Count == 0)
            return;
        foreach (var renderer in renderers)
        {
            if (renderer == null)
                continue;
            if (!layers.TryGetValue(renderer, out var layer))
            {
                if (layers.Count == 0)
                    OptimizeShaderKeywordAsset.Switched += OnScriptEffect;
                layers.Add(renderer, layer = new MaterialLayer(StandInFor, MaterialRank.Look, OnScriptValue));
            }
            layer.Set(renderer);
        }
        FadeBlocks();
    }

    private void FadeBlocks()
    {
        if (BlockAlpha is not { } alpha)
        {
            foreach (var faded in fadedBlocks.Values)
                faded.Clear();
            return;
        }
        foreach (var renderer in layers.Keys)
        {
            if (renderer == null)
                continue;
            renderer.GetPropertyBlock(block);
            fadedBlock.Clear();
            Fade(ShaderProperty.MainColor, alpha);
            Fade(ShaderProperty.Color, alpha);
            if (!fadedBlocks.TryGetValue(renderer, out var faded))
            {
                if (fadedBlock.IsEmpty)
                    continue;
                fadedBlocks.Add(renderer, faded = new PropertyOverride());
            }
            faded.Set(renderer, fadedBlock);
        }

        void Fade(int colorId, float alpha)
        {
            if (block.HasProperty(colorId))
                fadedBlock.SetVector(colorId, block.GetVector(colorId) with { W = alpha });
        }
    }

    /// <summary>Materials with filtered shaders have no effects.</summary>
    private Material StandInFor(Material original, int slot)
    {
        if (!MaterialMgr.Instance.MayChange(original))
            return original;
        var standIn = Material.StandInFor(original);
        var scriptEffect = scriptEffects.GetValueOrDefault(original);
        foreach (var (effect, order) in effects)
        {
            if (effect.PostEffect == 0 || order > scriptEffect)
                effect.Write(standIn);
            foreach (var ((material, id), moment) in scriptValues)
            {
                if (material == original && moment >= order && effect.HasParameter(id))
                    standIn.CopyValue(original, id);
            }
        }
        return standIn;
    }

    private void OnScriptValue(Material material, int id)
    {
        if (!effects.Exists(item => item.Effect.HasParameter(id)))
            return;
        scriptValues[(material, id)] = newestOrder;
        ForEach((material, id), static (standIn, written) =>
        {
            if (standIn.Below == written.material)
                standIn.CopyValue(written.material, written.id);
        });
    }

    /// <summary>A script has switched a post effect of a material itself, or off the one that shows: it covers the effects until the next is shown.</summary>
    private void OnScriptEffect(Material material, int mask, bool isOn)
    {
        var newest = effects.FindLast(static item => item.Effect.PostEffect != 0).Effect;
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
