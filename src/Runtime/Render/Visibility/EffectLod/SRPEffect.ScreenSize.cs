/*
 * Registers a box per renderer with BoundsCullings and turns the answers into the ScreenSize bit
 * of each part. Once the boxes are marked dirty, TryEnableCulling removes them and registers them
 * anew; TryCalcBounds moves them with the effect, and TryDisableCulling takes them away.
 * cullingIds runs parallel to cullingRendererList, so the index given at registration leads
 * OnCullingInvoke back to the renderer. The int results are costs.
 */
using System.Numerics;
using static SrpEngine.ModulesSetting;

namespace SrpEngine.Modules;

// The screen-size test: each renderer has a box in BoundsCullings.
public sealed partial class SRPEffect
{
    private const int NoSlot = -1;
    private const int BoxCost = 100;
    /// <summary>
    /// Squared, so the threshold is a move of about 0.00001 units; smaller jitter leaves the boxes
    /// alone.
    /// </summary>
    private const float SmallestMoveSquared = 9.9999994e-11f;

    /// <summary>One entry for each renderer; null while the test is off.</summary>
    private List<int>? cullingIds;
    private bool isDirtyCulling;
    private float defaultCullingNear;
    private float defaultCullingSize;
    private Vector3 oldPositionWS;
    private Vector3 oldScaleWS;

    private float Near => cullingNear > 0f ? cullingNear : defaultCullingNear;

    private float SizeThreshold => screenSizeCulling > 0f ? screenSizeCulling : defaultCullingSize;

    /// <summary>Has the boxes registered anew at the next visit.</summary>
    [ScriptMember] public void SetDirtyCulling() => isDirtyCulling = true;

    [ScriptMember]
    public int TryEnableCulling(EffectSetting setting)
    {
        if (!isDirtyCulling)
            return 0;
        isDirtyCulling = false;
        var isAllowed = Allows(CullingFlag.ScreenSize);
        // The old boxes go first, since the list of ids is about to be replaced. Renderers are
        // shown again only if the test ends here; otherwise they keep their last result, which
        // AddBox passes on as the starting state.
        var cost = TryDisableCulling(isResetRender: !isAllowed) + 1;
        if (!isAllowed)
            return cost;
        CalcCullingSetting(setting);
        // AddBox reads parts[index], so each entry needs its part by now.
        TryCreateRenderingFlags();
        cullingIds = ListPool<int>.Get();
        for (var index = 0; index < cullingRendererList.Count; index++)
        {
            // An entry without a renderer still adds NoSlot, which keeps ids and list indexes in
            // step.
            cullingIds.Add(AddBox(index));
            cost += cullingIds[index] != NoSlot ? BoxCost : 1;
        }
        usingCalcRenderingFlag |= CalcRenderingFlag.ScreenSize;
        return cost;
    }

    /// <summary>Updates the boxes if the effect has moved or changed its scale.</summary>
    [ScriptMember]
    public int TryCalcBounds(EffectSetting setting)
    {
        if (cullingIds is null || !Allows(CullingFlag.ScreenSize))
            return 0;
        var (position, scale) = (Transform.Position, Transform.LossyScale);
        if (Vector3.DistanceSquared(position, oldPositionWS) < SmallestMoveSquared && Vector3.DistanceSquared(scale, oldScaleWS) < SmallestMoveSquared)
            return UnchangedCost;
        (oldPositionWS, oldScaleWS) = (position, scale);
        CalcCullingSetting(setting);
        var cost = ChangedCost;
        // Scripts may have changed the list since the boxes were registered, so the shorter length
        // bounds the loop.
        for (var index = 0; index < Math.Min(cullingIds.Count, cullingRendererList.Count); index++)
        {
            if (BoxOf(cullingRendererList[index]) is not { } box)
                continue;
            BoundsCullings.Instance.UpdateCullingBounds(cullingIds[index], box.Center, box.Extents, Near, SizeThreshold);
            cost += BoxCost;
        }
        return cost;
    }

    /// <param name="isResetRender">Shows the renderers again that only this test had hidden.</param>
    [ScriptMember]
    public int TryDisableCulling(bool isResetRender)
    {
        // The test leaves the set in force before the loop, so that UpdateRendererActive already
        // judges without it.
        usingCalcRenderingFlag &= ~CalcRenderingFlag.ScreenSize;
        if (cullingIds is null)
            return 0;
        var cost = 1;
        for (var index = 0; index < cullingIds.Count; index++)
        {
            BoundsCullings.Instance.RemoveCullingBounds(cullingIds[index]);
            if (isResetRender)
                cost += OnCullingInvoke(active: true, index);
        }
        ReleaseList(ref cullingIds);
        return cost;
    }

    /// <summary>Takes the screen-size result of the renderer with the index <paramref name="param"/>.</summary>
    [ScriptMember]
    public int OnCullingInvoke(bool active, int param) =>
        (uint)param < cullingRendererList.Count && cullingRendererList[param].renderer != null ? SetTestResult(param, CalcRenderingFlag.ScreenSize, active) : 1;

    private static Bounds? BoxOf(RenderCullingItem item)
    {
        if (item.renderer == null)
            return null;
        var bounds = item.renderer.Bounds;
        // Anything but a mesh is sized by the item, not by its bounds: size 2 at scale (1, -3, 1)
        // gives (1, 3, 1). Abs keeps a mirrored scale from giving negative extents.
        var extents = item.renderer is MeshRenderer ? bounds.Size : Vector3.Abs(item.renderer.Transform.LossyScale) * (item.size * 0.5f);
        return new Bounds(bounds.Center, extents);
    }

    private int AddBox(int index)
    {
        var item = cullingRendererList[index];
        return BoxOf(item) is { } box
            ? BoundsCullings.Instance.AddCullingBounds(box.Center, box.Extents, Near, SizeThreshold, this, index, (parts[index].Passed & (int)CalcRenderingFlag.ScreenSize) != 0)
            : NoSlot;
    }

    /// <summary>
    /// The first entry whose mask matches the effect wins, so the order in the setting matters.
    /// Without a match both defaults become 0.
    /// </summary>
    private void CalcCullingSetting(EffectSetting setting)
    {
        foreach (var item in setting.cullings)
        {
            if (!Matches(item.assetMask))
                continue;
            (defaultCullingNear, defaultCullingSize) = (item.cullingNear, item.screenSizeCulling);
            return;
        }
        (defaultCullingNear, defaultCullingSize) = (0f, 0f);
    }
}
