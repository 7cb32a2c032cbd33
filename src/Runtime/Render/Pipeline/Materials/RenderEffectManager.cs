namespace Brennik;

/// <summary>Puts what one kind of <see cref="RenderEffect"/> does into the keywords and values of each renderer.</summary>
public abstract class RenderEffectManager : IDisposable
{
    private readonly LinkedList<RenderEffect> staticEffects = new();
    private readonly LinkedList<RenderEffect> dynamicEffects = new();

    // The effects that apply to each static renderer; valid until a static effect is added or removed.
    private readonly Dictionary<BrennikRenderer, RenderEffect[]> staticCache = [];
    private readonly List<RenderEffect> cacheList = [];
    private readonly LinkedListNode<RenderEffectManager> registerNode;

    protected RenderEffectManager() => registerNode = BrennikRenderer.RegisterEffectManager(this);

    public void Dispose()
    {
        if (registerNode.List is not null)
            BrennikRenderer.UnregisterEffectManager(registerNode);
        GC.SuppressFinalize(this);
    }

    public LinkedListNode<RenderEffect> AddStaticEffect(RenderEffect effect)
    {
        staticCache.Clear();
        return staticEffects.AddLast(effect);
    }

    public LinkedListNode<RenderEffect> AddDynamicEffect(RenderEffect effect) => dynamicEffects.AddLast(effect);

    public void RemoveStaticEffect(LinkedListNode<RenderEffect> node)
    {
        staticCache.Clear();
        staticEffects.Remove(node);
    }

    public void RemoveDynamicEffect(LinkedListNode<RenderEffect> node) => dynamicEffects.Remove(node);

    /// <summary>Removes an effect from the list that it was added to, even if it has become static or dynamic since.</summary>
    internal void RemoveEffect(LinkedListNode<RenderEffect> node)
    {
        if (node.List == staticEffects)
            RemoveStaticEffect(node);
        else if (node.List == dynamicEffects)
            RemoveDynamicEffect(node);
    }

    /// <summary>Lets all effects in range of a renderer change its keywords and values.</summary>
    public void SetupRenderer(BrennikRenderer renderer, ref ShaderKeywords keywords, ref PropertyBlock? propertyBlock)
    {
        SetupRendererStart(renderer, ref keywords, ref propertyBlock);
        if (renderer.IsStatic)
        {
            foreach (var effect in GetStaticEffects(renderer))
                Setup(effect, renderer, ref keywords, ref propertyBlock);
        }
        else
        {
            foreach (var effect in staticEffects)
                Setup(effect, renderer, ref keywords, ref propertyBlock);
        }
        foreach (var effect in dynamicEffects)
            Setup(effect, renderer, ref keywords, ref propertyBlock);
        SetupRendererEnd(renderer, ref keywords, ref propertyBlock);
    }

    internal void Forget(BrennikRenderer renderer) => staticCache.Remove(renderer);

    protected abstract void SetupRendererStart(BrennikRenderer renderer, ref ShaderKeywords keywords, ref PropertyBlock? propertyBlock);

    protected abstract void SetupRendererEffect(BrennikRenderer renderer, RenderEffect effect, ref ShaderKeywords keywords, ref PropertyBlock? propertyBlock);

    protected abstract void SetupRendererEnd(BrennikRenderer renderer, ref ShaderKeywords keywords, ref PropertyBlock? propertyBlock);

    private void Setup(RenderEffect effect, BrennikRenderer renderer, ref ShaderKeywords keywords, ref PropertyBlock? propertyBlock)
    {
        if (effect.IsTakeEffect(renderer))
            SetupRendererEffect(renderer, effect, ref keywords, ref propertyBlock);
    }

    private RenderEffect[] GetStaticEffects(BrennikRenderer renderer)
    {
        if (staticCache.TryGetValue(renderer, out var known))
            return known;
        foreach (var effect in staticEffects)
        {
            if (effect.IsTakeEffect(renderer))
                cacheList.Add(effect);
        }
        staticCache[renderer] = known = [.. cacheList];
        cacheList.Clear();
        return known;
    }
}
