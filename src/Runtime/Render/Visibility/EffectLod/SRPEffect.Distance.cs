using System.Numerics;
using static SrpEngine.ModulesSetting;

namespace SrpEngine.Modules;

// The three tests that depend on the camera's distance: a plain limit, the average particle size, and the quality LOD.
public sealed partial class SRPEffect
{
    private float cullingAvageSize;
    private SRPQualityLevel qualityLodLevel = SRPQualityLevel.Perfect;

    [ScriptMember]
    public int UpdateCullingDistance(EffectSetting setting, Vector3 cameraPos)
    {
        if (!Allows(CullingFlag.Distance))
            return 0;
        usingCalcRenderingFlag |= CalcRenderingFlag.Distance;
        var isInRange = DistanceLimit(setting) >= DistanceTo(cameraPos);
        var cost = 0;
        for (var index = 0; index < cullingRendererList.Count; index++)
            cost += SetTestResult(index, CalcRenderingFlag.Distance, isInRange);
        return cost;
    }

    [ScriptMember] public void TryDisableCllingDistance() => EndTest(CalcRenderingFlag.Distance);

    /// <summary>Hides the finest renderers first as the camera recedes, up to those of average size.</summary>
    [ScriptMember]
    public int UpdatePartilceAvageSize(EffectSetting setting, Vector3 cameraPos)
    {
        if (!Allows(CullingFlag.ParticleAvageSize) || cullingAvageSize <= 0f || setting.avageSizeCullingDitance is not [var start, var end, ..])
            return 0;
        usingCalcRenderingFlag |= CalcRenderingFlag.AvageParticleSize;
        var distance = DistanceTo(cameraPos);
        var threshold = cullingAvageSize * (distance < end ? (distance - start) / (end - start) : 1f);
        var cost = 0;
        for (var index = 0; index < cullingRendererList.Count; index++)
            cost += SetTestResult(index, CalcRenderingFlag.AvageParticleSize, distance < start || threshold < cullingRendererList[index].size);
        return cost;
    }

    [ScriptMember] public void TryDisablePartilceAvageSize() => EndTest(CalcRenderingFlag.AvageParticleSize);

    /// <summary>Lowers the level by the first matching item of the settings that the effect is far enough for.</summary>
    [ScriptMember]
    public int UpdateQualityLod(EffectSetting setting, Vector3 cameraPos, SRPQualityLevel level)
    {
        if (!Allows(CullingFlag.QualityLod))
            return 0;
        var distance = DistanceTo(cameraPos);
        foreach (var item in setting.qualityLods)
        {
            if (!Matches(item.assetMask) || distance <= item.distance || item.QualityLevel <= level)
                continue;
            level = item.QualityLevel;
            break;
        }
        if (level == qualityLodLevel)
            return 1;
        qualityLodLevel = level;
        return CalcRenderersQualityActive(level, CalcRenderingFlag.QualityLod) + 1;
    }

    [ScriptMember]
    public void TryDisableQualityLod()
    {
        qualityLodLevel = SRPQualityLevel.Perfect;
        EndTest(CalcRenderingFlag.QualityLod);
    }

    /// <summary>Averages the renderers' sizes, without the very large ones. An effect of few renderers is never thinned out.</summary>
    internal void CalcPartilceAvageSize(EffectSetting setting)
    {
        if ((cullingFlag & CullingFlag.ParticleAvageSize) == 0 || !setting.useAvageSizeCulling || cullingRendererList.Count <= setting.avageSizeCountLimit)
            return;
        var sizes = cullingRendererList.Select(static item => item.size).Where(size => size < setting.avageSizeCalceSizeLimit);
        cullingAvageSize = sizes.DefaultIfEmpty(cullingAvageSize).Average();
    }

    private float DistanceTo(Vector3 cameraPos) => Vector3.Distance(cameraPos, Transform.Position);

    private float DistanceLimit(EffectSetting setting)
    {
        if (cullingDistance > 0f)
            return cullingDistance;
        foreach (var item in setting.cullingDistances)
        {
            if (Matches(item.assetMask))
                return item.distance;
        }
        return cullingDistance;
    }
}
