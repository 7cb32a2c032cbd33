using System.Numerics;
using static SrpEngine.ModulesSetting;

namespace SrpEngine.Modules;

/// <summary>
/// Gives distant moving renderers one sorting order for each material name, so that they batch. Near ones keep their authored
/// order, because wrong blending would show there.
/// </summary>
public sealed class DynamicSortingOrders : SteppedModule<DynamicSortingOrders>
{
    private const int SlotsPerFrame = 51;
    private const float UnlistedTypeDistance = 9999999f;

    private readonly Dictionary<Renderer, RendererItem> rendererDic = [];
    private readonly SlotList<RendererItem> rendererList = new();
    private readonly SortingOrderBand<string> band = new(SortingOrderRange.DynamicSortingOrderRange);
    private int updateRendererIndex;

    public void AddRenderer(Renderer? renderer, SortingAssetType assetType)
    {
        if (renderer == null || renderer.SharedMaterial == null || rendererDic.ContainsKey(renderer))
            return;
        var order = band.OrderOf(ObjectNames.Instance.GetObjectName(renderer.SharedMaterial));
        var item = new RendererItem(renderer, order, assetType);
        rendererDic[renderer] = item;
        rendererList.Add(item);
    }

    /// <summary>Forgets a renderer, also a destroyed one.</summary>
    public void RemoveRenderer(Renderer? renderer)
    {
        if (ReferenceEquals(renderer, null) || !rendererDic.Remove(renderer, out var item))
            return;
        rendererList.Remove(item);
        item.order.Clear();
    }

    public override void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep != ProcessStep.CameraRenderBegin || !pipelineContext.isMainCamera)
            return;
        var setting = pipelineContext.modulesSetting.dynamicSortingOrderSetting;
        if (setting.useDynaimcSortingOrder)
            UpdateSortingOrder(pipelineContext);
        else if (setting.isDirty)
            DisableSortingOrder();
        setting.isDirty = false;
    }

    /// <summary>Gives every renderer its authored order back.</summary>
    public void DisableSortingOrder()
    {
        foreach (var item in rendererDic.Values)
            item.order.Clear();
    }

    /// <summary>Switches the next few renderers by their distance.</summary>
    public void UpdateSortingOrder(PipelineContext pipelineContext)
    {
        var thresholds = pipelineContext.modulesSetting.dynamicSortingOrderSetting.sortOptimizes;
        var end = Math.Min(updateRendererIndex + SlotsPerFrame, rendererList.Count);
        for (var index = updateRendererIndex; index < end; index++)
        {
            if (rendererList[index] is not { } item || item.renderer == null || item.renderer.ForceRenderingOff)
                continue;
            var distance = Vector3.Distance(Cameras.cameraCullingPosition, item.renderer.Transform.Position);
            if (distance < ThresholdOf(item.assetType, thresholds))
                item.order.Clear();
            else if (!item.order.IsSet)
                item.order.Set(item.renderer, item.useSortingOrder);
        }
        updateRendererIndex = end < rendererList.Count ? end : 0;
    }

    protected override void OnDispose()
    {
        DisableSortingOrder();
        rendererDic.Clear();
        rendererList.Clear();
        band.Clear();
        updateRendererIndex = 0;
    }

    private static float ThresholdOf(SortingAssetType assetType, List<DynamicSortingOptimizeItem> thresholds)
    {
        foreach (var threshold in thresholds)
        {
            if (threshold.assetType == assetType)
                return threshold.distance;
        }
        return UnlistedTypeDistance;
    }

    private sealed class RendererItem(Renderer renderer, int useSortingOrder, SortingAssetType assetType)
    {
        public readonly Renderer renderer = renderer;
        public readonly Override<Renderer, int> order = new(Renderer.SortingOrderState);
        public readonly int useSortingOrder = useSortingOrder;
        public readonly SortingAssetType assetType = assetType;
    }
}
