namespace SrpEngine.Modules;

/// <summary>Gives opaque scene renderers one sorting order for each shader variant, so that those sharing one are drawn in a row.</summary>
public sealed class StaticSortingOrders : SteppedModule<StaticSortingOrders>
{
    private readonly Dictionary<MeshRenderer, RendererItem> rendererDic = [];
    private readonly Dictionary<Material, int> renderStateIdDic = [];
    private readonly SortingOrderBand<int> band = new(SortingOrderRange.staticSortingOrderRange);

    /// <summary>The sorting order of the material's shader and keywords.</summary>
    public int AddMaterial(Material material)
    {
        if (!renderStateIdDic.TryGetValue(material, out var stateId))
            renderStateIdDic[material] = stateId = new MaterialKey(material.Shader, material.EnabledKeywords).GetRenderStateId();
        return band.OrderOf(stateId);
    }

    /// <summary>Forgets the material's cached render state; the state keeps its order.</summary>
    public void RemoveMaterial(Material material) => renderStateIdDic.Remove(material);

    /// <summary>Gives an opaque renderer the order of its material, if static sorting is on.</summary>
    public void AddRenderer(MeshRenderer? renderer)
    {
        var asset = SRPEngine.GetPipelineAsset();
        if (asset == null || !asset.optimizeSetting.sortSettting.useStaticSortingOrder || renderer == null || rendererDic.ContainsKey(renderer))
            return;
        var material = renderer.SharedMaterial;
        if (material == null || material.RenderQueue > RenderQueueRange.Opaque.UpperBound)
            return;
        var order = AddMaterial(material);
        var item = rendererDic[renderer] = new RendererItem(material, order);
        item.Order.Set(renderer, order);
    }

    public void AddRenderers(List<MeshRenderer> renderers) => renderers.ForEach(AddRenderer);

    /// <summary>Forgets a renderer, also a destroyed one. It keeps its current order.</summary>
    public void RemoveRenderer(MeshRenderer? renderer)
    {
        if (ReferenceEquals(renderer, null) || !rendererDic.Remove(renderer, out var item))
            return;
        RemoveMaterial(item.Material);
        item.Order.Leave();
    }

    public void RemoveRenderers(List<MeshRenderer> renderers) => renderers.ForEach(RemoveRenderer);

    public void EnableAllRendererSortingOrder() => Apply(useAllocated: true);

    public void DisableAllRendererSortingOrder() => Apply(useAllocated: false);

    public override void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep != ProcessStep.CameraRenderBegin || !pipelineContext.isMainCamera)
            return;
        var setting = pipelineContext.optimize.sortSettting;
        if (!setting.isDirty)
            return;
        setting.isDirty = false;
        Apply(setting.useStaticSortingOrder);
    }

    protected override void OnDispose()
    {
        DisableAllRendererSortingOrder();
        rendererDic.Clear();
        renderStateIdDic.Clear();
        band.Clear();
    }

    private void Apply(bool useAllocated)
    {
        foreach (var (renderer, item) in rendererDic)
        {
            if (useAllocated)
                item.Order.Set(renderer, item.UsedOrder);
            else
                item.Order.Clear();
        }
    }

    private sealed record RendererItem(Material Material, int UsedOrder)
    {
        public Override<Renderer, int> Order { get; } = new(Renderer.SortingOrderState);
    }

    private readonly record struct MaterialKey(Shader Shader, string[] Keywords)
    {
        /// <summary>A hash that doesn't depend on the order of the keywords.</summary>
        public int GetRenderStateId() => Keywords.Aggregate(Shader.GetHashCode(), static (id, keyword) => id ^ keyword.GetHashCode());
    }
}
