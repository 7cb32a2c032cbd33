using System.Numerics;
using static SrpEngine.ModulesSetting;

namespace SrpEngine.Modules;

/// <summary>Walks all <see cref="SRPEffect"/>s under a per-frame budget and runs the tests that the pipeline's settings switch on.</summary>
public sealed class Effects : SteppedModule<Effects>
{
    private readonly SlotList<SRPEffect> effectList = new();
    private readonly HashSet<SRPEffect> softParticleEffect = [];
    private readonly Dictionary<string, int> offsetOrderDic = [];
    private int curOrderOffset = SortingOrderRange.EffectSortingOrderRange.Low;
    private int cullingUpdateOffset;

    /// <summary>Asks for a depth texture while a soft-particle effect is enabled.</summary>
    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => softParticleEffect.Count > 0 ? AttributeFlag.DepthMap : AttributeFlag.None;

    public void AddEffect(SRPEffect effect) => effectList.Add(effect);

    public void RemoveEffect(SRPEffect effect) => effectList.Remove(effect);

    public void OnEffectEnable(SRPEffect effect)
    {
        if (effect.Matches((int)AssetMaskFlag.SoftParticle))
            softParticleEffect.Add(effect);
    }

    public void OnEffectDisable(SRPEffect effect) => softParticleEffect.Remove(effect);

    /// <summary>Hides all effects of some categories, or shows them again.</summary>
    public void SetForceRendereringOff(bool forceRendereringOff, AssetMaskFlag assetMaskFlag)
    {
        foreach (var effect in effectList.Members())
        {
            if (effect.Matches((int)assetMaskFlag))
                effect.SetForceRendereringOff(forceRendereringOff);
        }
    }

    /// <summary>Gives an effect the sorting offset of its prefab, so that the instances of one prefab batch layer by layer.</summary>
    public void TryUpateRendererOrder(SRPEffect effect)
    {
        var pipeline = SRPEngine.GetPipelineAsset();
        if (pipeline == null || !pipeline.modulesSetting.effect.useOrder)
            return;
        var key = effect.prefabName;
        if (string.IsNullOrEmpty(key))
        {
            key = effect.Name;
            Log.Warning("特效的prefabName 是空 请检查一下" + key);
        }
        offsetOrderDic.TryAdd(key, curOrderOffset);
        curOrderOffset += effect.UpdateRendererOrder(offsetOrderDic[key]);
        if (curOrderOffset >= SortingOrderRange.EffectSortingOrderRange.High)
            curOrderOffset = SortingOrderRange.EffectSortingOrderRange.Low;
    }

    public override void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep == ProcessStep.CameraRenderBegin && pipelineContext.isMainCamera)
            UpdateCulling(pipelineContext);
    }

    protected override void OnDispose()
    {
        offsetOrderDic.Clear();
        curOrderOffset = SortingOrderRange.EffectSortingOrderRange.Low;
        cullingUpdateOffset = 0;
    }

    /// <returns>The cost.</returns>
    private static int Update(SRPEffect effect, EffectSetting setting, Vector3 cameraPos, SRPQualityLevel level)
    {
        effect.ForgetRemoved();
        var cost = effect.SetQualityLevel(level);
        if (setting.useCulling)
            cost += effect.TryCalcBounds(setting) + effect.TryEnableCulling(setting);
        if (setting.useDistanceCulling)
            cost += effect.UpdateCullingDistance(setting, cameraPos);
        if (setting.useAvageSizeCulling)
            cost += effect.UpdatePartilceAvageSize(setting, cameraPos);
        if (setting.useQualityLod)
            cost += effect.UpdateQualityLod(setting, cameraPos, level);
        return cost;
    }

    private void UpdateCulling(PipelineContext context)
    {
        var setting = context.modulesSetting.effect;
        if (setting.isDirty)
            ApplySetting(setting);
        var level = SRPQualityUtility.EffectLevel(context.quality);
        var budget = setting.budgetPerFrame;
        while (cullingUpdateOffset < effectList.Count)
        {
            if (effectList[cullingUpdateOffset++] is not { } effect)
                continue;
            budget -= Update(effect, setting, Cameras.cameraCullingPosition, level);
            if (budget <= 0)
                break;
        }
        if (cullingUpdateOffset >= effectList.Count)
            cullingUpdateOffset = 0;
    }

    private void ApplySetting(EffectSetting setting)
    {
        setting.isDirty = false;
        cullingUpdateOffset = 0;
        foreach (var effect in effectList.Members())
        {
            effect.SetDirtyCulling();
            if (!setting.useDistanceCulling)
                effect.TryDisableCllingDistance();
            if (setting.useAvageSizeCulling)
                effect.CalcPartilceAvageSize(setting);
            else
                effect.TryDisablePartilceAvageSize();
            if (!setting.useCulling)
                effect.TryDisableCulling(isResetRender: true);
            if (!setting.useQualityLod)
                effect.TryDisableQualityLod();
        }
    }
}
